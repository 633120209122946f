// What phones and tablets reach by themselves: Bluetooth printers, and the payment network's application.
import { element, order } from './service.js';
import { book, equipmentKeys, money } from './payments.js';
import { choice, key, papers, withChildren } from './stations.js';

const KINDS = { 'low-energy': 'Bluetooth LE', serial: 'Emparelhada' };
const TABLET_PRINTER = {
  ready: 'Pronta',
  'no-paper': 'Sem papel',
  jammed: 'Papel preso',
  absent: 'Não existe neste tablet',
};
const PAYMENT_ENDS = {
  paid: 'Aceite',
  declined: 'Rejeitado',
  cancelled: 'Cancelado pelo cliente',
  'too-late': 'Tempo esgotado',
  'broken-charged': 'Cobrado, sem comunicação',
  'broken-uncharged': 'Não cobrado, sem comunicação',
  'silent-charged': 'Cobrado, fechar sem resposta',
};

const bluetoothPrinter = ({ name, kind, isOff, isSlow, papers: printed }) =>
  withChildren(
    element('section', '', 'printer'),
    element('h2', `${name} · ${KINDS[kind]}`),
    withChildren(
      element('div', '', 'keys'),
      key(
        isOff ? 'Desligada: ligar' : 'Ligada: desligar',
        () => order('switchMobilePrinter', [name, isOff]),
        isOff ? 'danger' : '',
      ),
      key(isSlow ? 'Lenta: acelerar' : 'Rápida: atrasar', () => order('slowMobilePrinter', [name, !isSlow])),
    ),
    papers(printed),
  );

const tabletPrinter = ({ condition, papers: printed }) =>
  withChildren(
    element('section', '', 'printer'),
    element('h2', 'Impressora do Tablet de Pagamentos'),
    choice(TABLET_PRINTER, condition, 'Impressora do tablet', (chosen) =>
      order('setTabletPrinter', [chosen]),
    ),
    papers(printed),
  );

function paymentApplication({ payment, movements }) {
  const other = element('input');
  Object.assign(other, {
    type: 'number',
    min: 0.01,
    step: 0.01,
    placeholder: 'Outro valor',
    ariaLabel: 'Outro valor',
  });
  return withChildren(
    element('section', '', 'payment'),
    element('h2', 'Aplicação da Rede de Pagamentos'),
    element('output', payment ? `${money(payment.cents)}\n${payment.reference}` : 'Sem pagamentos em curso'),
    withChildren(
      element('div', '', 'keys'),
      ...Object.entries(PAYMENT_ENDS).map(([end, text]) =>
        key(text, () => order('endNetworkPayment', [end]), end === 'paid' ? 'main' : ''),
      ),
      other,
      key('Aceite, com outro valor', () =>
        order('endNetworkPayment', ['paid', Math.round(Number(other.value) * 100)]),
      ),
    ),
    book(movements),
  );
}

function installation({ isBluetoothOn, installed }) {
  const open = element('a', 'Abrir o POS como tablet');
  Object.assign(open, { href: '/?device=tablet', target: '_blank' });
  return withChildren(
    element('section', '', 'payment'),
    element('h2', 'Equipamento do Café'),
    open,
    key(isBluetoothOn ? 'Bluetooth ligado: desligar' : 'Bluetooth desligado: ligar', () =>
      order('switchBluetooth', [!isBluetoothOn]),
    ),
    element('h3', 'Impressora Bluetooth LE'),
    equipmentKeys('low-energy-printer', installed),
    element('h3', 'Impressora emparelhada'),
    equipmentKeys('paired-printer', installed),
    element('h3', 'Rede de pagamentos'),
    equipmentKeys('payment-network', installed),
  );
}

let shown = '';
async function refresh() {
  const text = await (await fetch('/desk/mobile')).text();
  if (text === shown) return;
  shown = text;
  const state = JSON.parse(text);
  document
    .getElementById('moveis')
    .replaceChildren(
      installation(state),
      paymentApplication(state.paymentApplication),
      ...state.printers.map(bluetoothPrinter),
      tabletPrinter(state.tabletPrinter),
    );
}

const keepFresh = () =>
  refresh()
    .catch(() => undefined)
    .finally(() => setTimeout(keepFresh, 500));
keepFresh();
