// The devices that take money: what the customer does at them, how they fail, and what became of the money.
import { element, order, time } from './service.js';
import { choice, key, withChildren } from './stations.js';

const CARD_ENDS = {
  paid: 'Cartão aceite',
  'to-sign': 'Aceite, com assinatura',
  'wrong-pin': 'PIN errado',
  refused: 'Recusado',
  'out-of-context': 'Fora de contexto',
  'half-done': 'Cobrado, não concluído (97)',
  'lost-charged': 'Cobrado, sem resultado (98)',
  'lost-uncharged': 'Não cobrado, sem resultado (98)',
  'not-printed': 'Cobrado, sem talão (99)',
};
const CARD_CONDITIONS = {
  ready: 'Pronto',
  busy: 'Ocupado com outra operação',
  unplugged: 'Sem ligação ao terminal',
  unregistered: 'Sem identificação',
};
const MACHINE_CONDITIONS = {
  ready: 'Pronta',
  busy: 'Ocupada com outra operação',
  jammed: 'Encravada',
  open: 'Porta aberta',
  off: 'Desligada',
};
const MACHINE_STATES = { 2: 'A receber', 4: 'Concluída', 5: 'Cancelada', 6: 'Falhou' };

export const money = (cents) => (cents / 100).toLocaleString('pt-PT', { style: 'currency', currency: 'EUR' });
const piece = (cents) => (cents < 100 ? `${cents} cênt.` : `${cents / 100} €`);

/** What may happen to the connection, whatever the device does; `path` is the request that takes the money. */
const connectionKeys = (all, path) =>
  withChildren(
    element('div', '', 'keys'),
    key('Perder o próximo pedido', () => order('dropNextAnswer', [path, 'before'])),
    key('Perder a próxima resposta', () => order('dropNextAnswer', [path, 'after'])),
    key('Responder devagar (2 s)', () => order('delay', [all, 2000])),
    key('Não responder', () => order('silence', [all])),
  );

/** Says whether the café has the device: the key that changes nothing is dead. */
export function equipmentKeys(device, installed) {
  const isThere = installed.includes(device);
  const put = key('Instalar no Café', () => order('equip', [device]));
  const take = key('Retirar do Café', () => order('equip', [device, false]));
  put.disabled = isThere;
  take.disabled = !isThere;
  return withChildren(
    element('div', '', 'keys'),
    element('span', isThere ? '✓ Instalado no Café' : 'Não instalado', 'wide'),
    put,
    take,
  );
}

export const book = (movements) => {
  const made = element('ol');
  made.dataset.empty = 'Nenhum dinheiro recebido.';
  made.append(
    ...movements
      .toReversed()
      .map(({ at, operation, cents }) =>
        withChildren(
          element('li'),
          element('time', time(at)),
          element('b', `Operação ${operation}`),
          element('span', money(cents)),
        ),
      ),
  );
  const balance = movements.reduce((sum, { cents }) => sum + cents, 0);
  return withChildren(element('div'), element('h3', `Registo: ${money(balance)}`), made);
};

function cardTerminal({ name, condition, isOpen, payment, readyCard, movements }, position) {
  const waits = payment?.isCardIn ? 'Introduza o PIN' : 'Apresente o cartão';
  const idle = isOpen ? 'Período aberto' : 'Período fechado';
  const card = readyCard ? `\nFica para o próximo pagamento: ${CARD_ENDS[readyCard]}` : '';
  return withChildren(
    element('section', '', 'payment'),
    element('h2', `Terminal de Pagamento · ${name}`),
    choice(CARD_CONDITIONS, condition, `Terminal de ${name}`, (chosen) =>
      order('setCardTerminal', [chosen, position]),
    ),
    element('output', (payment ? `${money(payment.cents)}\n${waits}` : idle) + card),
    withChildren(
      element('div', '', 'keys'),
      key('Introduzir cartão', () => order('insertCard', [position])),
      ...Object.entries(CARD_ENDS).map(([end, text]) =>
        key(text, () => order('presentCard', [end, position]), end === 'paid' ? 'main' : ''),
      ),
    ),
    element('h3', 'Ligação'),
    connectionKeys('agent/ingenico', 'agent/ingenico/purchase'),
    book(movements),
  );
}

function cashMachine({ condition, operation, movements, pieces }) {
  const state = operation
    ? `Operação ${operation.operation_id}: ${MACHINE_STATES[operation.state]}\n${money(operation.amount)} · Recebido ${money(operation.total_in)} · Devolvido ${money(operation.total_out)}`
    : 'Sem operações';
  return withChildren(
    element('section', '', 'payment'),
    element('h2', 'Máquina de Pagamentos'),
    choice(MACHINE_CONDITIONS, condition, 'Máquina de pagamentos', (chosen) =>
      order('setCashMachine', [chosen]),
    ),
    element('output', state),
    withChildren(
      element('div', '', 'keys pieces'),
      ...pieces.map((cents) => key(piece(cents), () => order('insertCash', [cents]))),
    ),
    element('h3', 'Ligação'),
    connectionKeys('cash-machine/', 'cash-machine/operation'),
    book(movements),
  );
}

function installation(installed) {
  return withChildren(
    element('section', '', 'payment'),
    element('h2', 'Equipamento do Café'),
    element('p', 'O POS lê o equipamento ao iniciar: recarregue-o depois de uma mudança.'),
    element('h3', 'Terminal de pagamento'),
    equipmentKeys('card-terminal', installed),
    element('h3', 'Máquina de pagamentos'),
    equipmentKeys('cash-machine', installed),
    element('h3', 'Ligações'),
    key('Restabelecer tudo', () => order('restore'), 'main'),
  );
}

let shown = '';
async function refresh() {
  const text = await (await fetch('/desk/payments')).text();
  if (text === shown) return;
  shown = text;
  const state = JSON.parse(text);
  document
    .getElementById('pagamentos')
    .replaceChildren(
      ...state.cardTerminals.map(cardTerminal),
      cashMachine(state.cashMachine),
      installation(state.installed),
    );
}

const keepFresh = () =>
  refresh()
    .catch(() => undefined)
    .finally(() => setTimeout(keepFresh, 500));
keepFresh();
