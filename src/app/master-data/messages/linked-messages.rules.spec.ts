import type { LinkedOrderMessage } from '../../core/records/order-message.model';
import { linkedMessageRow } from './linked-messages.rules';

const cheese = { code: 'QUEIJO', use_custom_price: true, unit_price_tax_inc: 0.5 };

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
