/*
 * Feeds lines of the agents' log to the row rules and compares what an operator would read. One
 * helper builds a sale line with its fields in their real positions, another turns lines into rows
 * with a simple amount format, and a third flattens rows to plain text, marking headings with "#".
 */
import { stripHtmlTags } from '../../core/formats/markup.rules';
import { dayOfLog, logRows } from './log-rows.rules';

/**
 * The empty fields matter, since entryOf reads by position: the last name is field 13, the place
 * before it field 11.
 */
const sale = (time: string, action: string, key = '(4)') =>
  `2025-03-31 ${time};sale;${action};${key};;;2;3;12.5;true;Rita;Esplanada;;Rita Sousa`;
const rows = (...lines: string[]) => logRows(lines.join('\n'), (amount) => `${amount} €`);
const read = (...lines: string[]) =>
  rows(...lines).map(({ type, title, subTitle }) =>
    type === 'header' ? `# ${title}, ${subTitle}` : stripHtmlTags(title),
  );

it('tells who did what at which table', () => {
  // Row 0 is the heading of the table, so the event itself is row 1.
  expect(rows(sale('13:05:00', 'remove_detail'))[1]).toMatchObject({
    title: expect.stringMatching(
      /^Apagou Linha <b>Mesa #4<\/b> .*às 13:05:00.* por <b>Rita Sousa, Esplanada<\/b>$/,
    ),
    subTitle: 'Mesa: Bloqueada | Vendedor: Rita | Linhas: 2 | Qtd: 3 | Total: 12.5 €',
    badge: 'Apaga Linha',
    badgeColor: 'danger',
    icon: 'close-outline',
  });
  expect(rows(sale('13:05:00', 'set_party'))[1]).toMatchObject({
    title: expect.stringMatching(/^SET_PARTY <b>/),
    badge: 'set_party',
    badgeColor: 'primary',
  });
});

it('has a heading wherever another table begins, and shows an event once that was written twice', () => {
  // The order at the start belongs to no table and gets no heading. The last sale between two
  // events of table 4 does not end that table either, so "release" follows without a second
  // heading. The empty last line adds nothing.
  expect(
    read(
      '2025-03-31 12:59:00;last_order;;17',
      sale('13:00:00', 'new'),
      sale('13:00:00', 'new'),
      '2025-03-31 13:00:30;last_sale;;99',
      sale('13:01:00', 'release'),
      sale('13:02:00', 'acquire', '5'),
      '',
    ),
  ).toEqual([
    'Pedido de Cozinha Pedido #17 às 12:59:00',
    '# Mesa #4, Iniciou às 13:00:00',
    'Abriu Mesa #4 às 13:00:00 por Rita Sousa, Esplanada',
    'Actualizou Última Venda ID: #99 às 13:00:30',
    'Saiu da Mesa #4 às 13:01:00 por Rita Sousa, Esplanada',
    '# Mesa #5, Iniciou às 13:02:00',
    'Entrou na Mesa #5 às 13:02:00 por Rita Sousa, Esplanada',
  ]);
});

it('shows what names and keys hold as text, never as markup', () => {
  const line = sale('<i>1', '<b>x', '<img src=x>').replaceAll('Rita', '<b>Rita</b>');
  const markup = JSON.stringify(rows(line).map(({ title, subTitle }) => [title, subTitle]));
  // The rows have bold tags of their own, so the pattern looks just for those that came in with
  // the data. It ignores case because an unknown action is shown in capitals.
  expect(markup).not.toMatch(/<img|<i>|<b>(Rita|x)/i);
});

it('survives lines that are none', () => {
  // The first two lines have neither a known type nor a time and vanish. The third has an unknown
  // type but a time, which is enough for a row.
  expect(read('nonsense', ';;;;', '2025-03-31 10:00:00;door;open')).toEqual([' às 10:00:00']);
});

it.each([
  ['20250331.csv', '2025-03-31'],
  ['readme.txt', null],
  ['2025033.csv', null],
])('reads the day of a file from its name: %s', (file, day) => {
  expect(dayOfLog(file)).toBe(day);
});
