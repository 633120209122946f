/*
 * Checks who may be chosen, which periods are offered and how the totals are laid out, for
 * different combinations of rights. The cases spread one full set of rights and switch single ones
 * off.
 */
import { EVERYBODY, periodChoices, salesmanChoices, summaryTiles } from './internal-consumptions.rules';

const all = { own: true, others: true, recent: true, history: true };

it.each([
  ['both', all, [1, 2, EVERYBODY]],
  ['only his own', { ...all, others: false }, [1]],
  ["only the others'", { ...all, own: false }, [2, EVERYBODY]],
])('lets somebody who may see %s consumptions choose among them', (_which, rights, expected) => {
  // Ana, with id 1, is the active salesman, so `own` decides on her and `others` on Rui and on the
  // entry for everybody.
  const salesmen = [
    { value: 1, text: 'Ana' },
    { value: 2, text: 'Rui' },
  ];
  expect(salesmanChoices(salesmen, 1, rights).map(({ value }) => value)).toEqual(expected);
});

// The full set gives 2 recent and 4 history periods. The third case is empty although both kinds
// of period are allowed, because the right to the others' consumptions is missing.
it.each([
  [true, all, 6],
  [true, { ...all, history: false }, 2],
  [false, { ...all, others: false }, 0],
  [true, { ...all, recent: false, history: false }, 0],
])('offers periods for own consumptions (%s) with %o', (isOwn, rights, count) => {
  expect(periodChoices(isOwn, rights)).toHaveLength(count);
});

it('lists totals by name, and none where nothing was consumed', () => {
  const of = (salesman_name: string, total_amount: number) => ({
    salesman_name,
    total_amount,
    document_date: '',
  });
  const consumed = { salesmen: [of('Rui', 0), of('Ana', 3)], total_amount: 3, details: [] };
  // Each tag becomes a blank, so the break and the opening span leave two between name and amount.
  const texts = summaryTiles(consumed, true, (amount) => `${amount} €`).map(({ text }) =>
    text!.replace(/<.*?>/g, ' ').trim(),
  );
  expect(texts).toEqual([
    'Totais por Vendedor',
    'Ana  3 €',
    'Rui  --',
    'Totais  3 €',
    'Ver Detalhes',
    'Ver Lista Detalhada',
  ]);
});
