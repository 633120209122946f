// What the agents keep for the cloud service, the numbers of the offline documents, and the log of the shared sales.
import { element, order } from './service.js';
import { key, withChildren } from './stations.js';

const ABILITIES = {
  useSync: 'Sincroniza',
  useSyncServerDate: 'Dá a hora',
  useSyncServerMultiOffline: 'Grava venda e número juntos',
  useBranding: 'Guarda a imagem da empresa',
};
const LOSSES = {
  'agent/offline_sales/add': 'Perder resposta ao gravar venda',
  'agent/document_number': 'Perder resposta da numeração',
  'agent/generate_sha1': 'Perder resposta da assinatura',
};
const BUSY_DAY = 50_000;

const keys = (...made) => withChildren(element('div', '', 'keys'), ...made);

function records(title, rows) {
  const made = element('ol');
  made.dataset.empty = 'Vazia.';
  made.append(...rows);
  return withChildren(element('div'), element('h3', title), made);
}

const lockKey = ({ guid, is_locked }, position) =>
  key(
    is_locked ? 'Em uso: libertar' : 'Livre: bloquear',
    () => order('lockRecord', [guid, !is_locked, position]),
    is_locked ? 'danger' : '',
  );

const record = (position, textOf) => (kept) =>
  withChildren(
    element('li'),
    withChildren(
      element('b', textOf(kept)),
      element('small', kept.synced ? 'Sincronizado' : 'Por sincronizar', kept.synced ? 'good' : 'refused'),
    ),
    lockKey(kept, position),
  );

const number = (position) => (kept) =>
  withChildren(
    element('li'),
    withChildren(
      element('b', `${kept.document_code} ${kept.serie_code}/${kept.last_number}`),
      element('small', kept.last_document_date ?? 'Sem documentos'),
    ),
    lockKey(kept, position),
    key(
      kept.is_corrupted ? 'Corrompida: reparar' : 'Corromper',
      () => order('corruptNumbers', [kept.guid, !kept.is_corrupted, position]),
      kept.is_corrupted ? 'danger' : '',
    ),
  );

function agent(station, position) {
  const { name, offline, minutesAhead, abilities, numbers, offlineSales, syncData, logs } = station;
  const clock = minutesAhead ? `Relógio ${minutesAhead > 0 ? '+' : ''}${minutesAhead} min` : 'Relógio certo';
  const setClock = (minutes) => order('setAgentClock', [minutes, position]);
  return withChildren(
    element('section', '', 'payment'),
    element('h2', `Agente de ${name}`),
    element('output', `Modo offline ${offline === 'on' ? 'ligado' : 'desligado'}\n${clock}`),
    keys(
      ...Object.entries(ABILITIES).map(([ability, text]) =>
        key(
          `${text}: ${abilities[ability] ? 'sim' : 'não'}`,
          () => order('setAbilities', [{ [ability]: !abilities[ability] }, position]),
          abilities[ability] ? '' : 'danger',
        ),
      ),
      key('Atrasar 30 minutos', () => setClock(minutesAhead - 30)),
      key('Acertar relógio', () => setClock(0)),
    ),
    records('Numeração offline', numbers.map(number(position))),
    records('Vendas offline', offlineSales.map(record(position, ({ doc_key }) => doc_key))),
    records('Acções dos vendedores e mesas', syncData.map(record(position, ({ value6 }) => value6))),
    element('h3', `Registo de actividade: ${logs.length ? logs.join(', ') : 'só o de hoje'}`),
    key(`Juntar um dia com ${BUSY_DAY.toLocaleString('pt')} linhas`, () => {
      const yesterday = new Date(Date.now() - 86_400_000).toISOString().slice(0, 10);
      return order('fillLog', [yesterday.replaceAll('-', ''), BUSY_DAY, position]);
    }),
  );
}

const connection = () =>
  withChildren(
    element('section', '', 'payment'),
    element('h2', 'Ligação aos Agentes'),
    keys(
      ...Object.entries(LOSSES).map(([path, text]) => key(text, () => order('dropNextAnswer', [path]))),
      key('Restabelecer tudo', () => order('restore'), 'main'),
    ),
  );

let shown = '';
async function refresh() {
  const text = await (await fetch('/desk/databases')).text();
  if (text === shown) return;
  shown = text;
  document.getElementById('dados').replaceChildren(...JSON.parse(text).map(agent), connection());
}

const keepFresh = () =>
  refresh()
    .catch(() => undefined)
    .finally(() => setTimeout(keepFresh, 500));
keepFresh();
