// The computers of the shop: what their printers, drawers, displays and scales do, and the sales that they share.
import { element, order, time } from './service.js';

const MOODS = {
  awake: 'Agente ligado',
  slow: 'Agente lento (2 s)',
  silent: 'Agente não responde',
  refusing: 'Agente recusa tudo',
  off: 'Agente desligado',
};

export function withChildren(made, ...children) {
  made.append(...children);
  return made;
}

export function key(text, press, className = '') {
  const made = element('button', text, className);
  made.onclick = press;
  return made;
}

export function choice(options, chosen, label, choose) {
  const made = element('select');
  made.ariaLabel = label;
  for (const [value, text] of Object.entries(options))
    made.add(new Option(text, value, false, value === chosen));
  made.onchange = () => choose(made.value);
  return made;
}

function printedSpan({ text, bold, wide, tall }) {
  const made = element('span', text);
  made.style.fontWeight = bold ? 700 : 400;
  if (wide || tall) made.style.transform = `scale(${wide ? 2 : 1}, ${tall ? 2 : 1})`;
  // The letters are stretched, so the room that they take has to be told.
  if (wide) made.style.marginInlineEnd = `${text.length}ch`;
  return made;
}

function drawnCode({ text, dots }) {
  const made = element('canvas', '', 'drawn');
  made.title = text;
  made.width = made.height = dots.length;
  const picture = made.getContext('2d');
  dots.forEach((row, y) => [...row].forEach((dot, x) => dot === '#' && picture.fillRect(x, y, 1, 1)));
  return made;
}

function paperLine(line) {
  if (line.is === 'cut') return element('hr');
  if (line.is === 'code') return drawnCode(line);
  if (line.is === 'image' && line.text.startsWith('data:'))
    return Object.assign(element('img'), { src: line.text, alt: 'Código QR' });
  if (line.is !== 'text') return element('div', line.text, 'code');
  const isTall = line.spans.some(({ tall }) => tall);
  return withChildren(
    element('div', '', `${line.align} ${isTall ? 'tall' : ''}`),
    ...line.spans.map(printedSpan),
  );
}

/** The newest on top. */
export const papers = (printed) =>
  withChildren(
    element('div', '', 'papers'),
    ...printed
      .toReversed()
      .map(({ at, lines }) =>
        withChildren(element('div', '', 'paper'), element('time', time(at)), ...lines.map(paperLine)),
      ),
  );

const powerKey = (isOff, [on, off], press) => key(isOff ? off : on, press, isOff ? 'danger' : '');

function printerCard({ name, isOff, papers: printed, pulses, isDrawerOpen }, position) {
  const drawer = `Gaveta ${isDrawerOpen ? 'aberta: fechar' : 'fechada'} (${pulses} ${pulses === 1 ? 'impulso' : 'impulsos'})`;
  return withChildren(
    element('div', '', 'printer'),
    element('h3', name),
    withChildren(
      element('div', '', 'keys'),
      powerKey(isOff, ['Ligada: desligar', 'Desligada: ligar'], () =>
        order('switchPrinter', [name, isOff, position]),
      ),
      key(drawer, () => order('closeDrawer', [name, position]), isDrawerOpen ? 'main' : ''),
    ),
    papers(printed),
  );
}

function list(title, empty, rows) {
  const made = element('ol');
  made.dataset.empty = empty;
  made.append(
    ...rows.map(([first, text, last]) =>
      withChildren(element('li'), element('time', first), element('b', text), element('span', last)),
    ),
  );
  return withChildren(element('div'), element('h3', title), made);
}

/** The screen's markup holds names from outside: a frame without scripts shows it as the agent would. */
function digitalScreen({ items = [], total = '', totalExtra, received, change }) {
  const plain = (text) => element('i', text ?? '').innerHTML;
  const rows = items.map(
    (item) =>
      `<tr><td>${plain(item.base_qty)}</td><td>${item.description}${item.extras ?? ''}</td><td>${plain(item.line_total_value)}</td></tr>`,
  );
  const paid = received ? `<p>Recebido ${plain(received)} · Troco ${plain(change)}</p>` : '';
  const made = element('iframe');
  made.sandbox = '';
  made.title = 'Ecrã do cliente';
  made.srcdoc = `<style>body{font:15px sans-serif}table{width:100%}td{vertical-align:top}td:last-child{text-align:right}.d-flex{display:flex}.text-danger{color:#b01e2c}</style>
    <table>${rows.join('')}</table>${totalExtra ? `${plain(totalExtra.title)} ${totalExtra.value}` : ''}<h1>${plain(total)}</h1>${paid}`;
  return made;
}

function customerDisplay({ poleDisplay, digitalDisplay, isDisplayOff }, position) {
  return withChildren(
    element('div'),
    element('h3', 'Display de Cliente'),
    powerKey(isDisplayOff, ['Display ligado: desligar', 'Display desligado: ligar'], () =>
      order('switchDisplay', [isDisplayOff, position]),
    ),
    ...(poleDisplay ? [element('pre', poleDisplay.join('\n'), 'pole')] : []),
    ...(digitalDisplay ? [digitalScreen(digitalDisplay)] : []),
  );
}

function scale({ weight, isScaleOff }, position) {
  const made = element('input');
  Object.assign(made, { type: 'range', min: 0, max: 5, step: 0.005, value: weight, ariaLabel: 'Peso' });
  made.onchange = () => order('weigh', [Number(made.value), position]);
  return withChildren(
    element('div'),
    element('h3', `Balança: ${weight.toLocaleString('pt', { minimumFractionDigits: 3 })} kg`),
    powerKey(isScaleOff, ['Balança ligada: desligar', 'Balança desligada: ligar'], () =>
      order('switchScale', [isScaleOff, position]),
    ),
    made,
  );
}

const money = (value) => (value ?? 0).toLocaleString('pt', { minimumFractionDigits: 2 });

function stationCard(station, position) {
  const { name, address, mood, printers, sales, log } = station;
  const sharedSales = [
    list(
      'Vendas partilhadas',
      'Nenhuma venda aberta.',
      sales.map((sale) => [
        `#${sale.number}`,
        sale.is_locked ? `Em uso: ${sale.updated_terminal_name}` : 'Livre',
        money(sale.total_amount),
      ]),
    ),
    list(
      'Registo das vendas',
      'Nada aconteceu.',
      log
        .toReversed()
        .map((event) => [
          time(event.at),
          `#${event.number} ${event.action}`,
          [event.terminal, money(event.total)].filter(Boolean).join(' · '),
        ]),
    ),
  ];
  return withChildren(
    element('section', '', 'station'),
    element('h2', `${name} · ${position === 0 ? 'Posto Principal' : 'Posto Secundário'} · ${address}`),
    choice(MOODS, mood, `Agente de ${name}`, (chosen) => order('setMood', [chosen, position])),
    withChildren(
      element('div', '', 'printers'),
      ...(printers.length
        ? printers.map((printer) => printerCard(printer, position))
        : [element('p', 'As impressoras aparecem com o primeiro trabalho.')]),
    ),
    withChildren(
      element('div', '', 'devices'),
      customerDisplay(station, position),
      scale(station, position),
      ...(position === 0 ? sharedSales : []),
    ),
  );
}

let shown = [];
async function refresh() {
  const stations = await (await fetch('/desk/stations')).json();
  const root = document.getElementById('postos');
  stations.forEach((station, position) => {
    const text = JSON.stringify(station);
    if (text === shown[position]) return;
    shown[position] = text;
    const [card, former] = [stationCard(station, position), root.children[position]];
    if (former) former.replaceWith(card);
    else root.append(card);
  });
}

const keepFresh = () =>
  refresh()
    .catch(() => undefined)
    .finally(() => setTimeout(keepFresh, 500));
keepFresh();
