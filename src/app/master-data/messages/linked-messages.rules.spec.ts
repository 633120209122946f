/*
 * Checks how a linked message reads in its owner's list and whether it can be taken away there.
 * The owner is a product throughout, so links applied to a family, or to nothing known, count as
 * inherited.
 */
import { listedUnder } from '../../components/records/record-kind';
import type { LinkedOrderMessage } from '../../core/records/order-message.model';
import { linkedMessageRow } from './linked-messages.rules';

const cheese = { code: 'QUEIJO', use_custom_price: true, unit_price_tax_inc: 0.5 };

// In the first case the options win over the product: its price isn't mentioned, even though the
// list of options is empty.
it.each<[Partial<LinkedOrderMessage>, string, boolean]>([
  [{ applied_to: 'product', has_option: true, options: [], product: cheese }, '0 Opções', true],
  [
    { applied_to: 'product', product: cheese, required: true },
    'Produto: QUEIJO a 0.5 €, Preenchimento Obrigatório',
    true,
  ],
  [{ applied_to: 'family' }, 'Herdado da Família', false],
  [{}, 'Herdado de Desconhecido', false],
])('a linked message %o reads "%s", own: %s', (message, subTitle, isOwn) => {
  const row = linkedMessageRow(
    { id: 1, description: 'Extra', ...message },
    'product',
    (price) => `${price} €`,
  );
  expect([row.subTitle, row.delete ?? false]).toEqual([subTitle, isOwn]);
});

it('what a product inherits stays in its list', () => {
  const links: LinkedOrderMessage[] = [
    { id: 1, description: 'Gelo', applied_to: 'product' },
    { id: 2, description: 'Limão', applied_to: 'family' },
  ];
  // The first row isn't a message, so it is skipped before comparing.
  const rows = listedUnder({}, '', links, (link) => linkedMessageRow(link, 'product', String));
  expect(rows.slice(1).map((row) => row.delete)).toEqual([true, false]);
});
