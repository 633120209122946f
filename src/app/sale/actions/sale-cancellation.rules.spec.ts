/*
 * Checks who may cancel which sale, taking one or two settings at a time away from an operator who
 * may do everything, and what the last question says about a partial payment.
 */
import { aLine, aTableSale } from '../../../testing/a-sale';
import { cancelTexts, refusalToDelete } from './sale-cancellation.rules';

const everything = {
  word: 'Mesa',
  mayCancel: true,
  mayDeleteBeforeSubtotal: true,
  mayDeleteAfterSubtotal: true,
  posAllowEmitTableConsultation: true,
};
const open = aTableSale({ details: [aLine()] });
/**
 * Its line is marked as having been on a bill, so the right to delete after the subtotal decides;
 * `open` depends on the right before it.
 */
const shown = aTableSale({ details: [aLine({ in_table_consults: true })], table_consults: [1] });
const part = { ...open, is_partial: true };

it.each([
  ['who may do everything', shown, {}, undefined],
  ['without the right to cancel', open, { mayCancel: false }, 'Não tem Permissão para Cancelar Mesa!'],
  ['without the right to open lines', open, { mayDeleteBeforeSubtotal: false }, 'Não pode Apagar Esta Mesa!'],
  [
    'where no bills are shown before payment',
    open,
    { mayDeleteBeforeSubtotal: false, posAllowEmitTableConsultation: false },
    undefined,
  ],
  [
    'without the right to lines on a bill',
    shown,
    { mayDeleteAfterSubtotal: false },
    'Não pode Apagar Esta Mesa!',
  ],
  ['who gives up a partial payment', part, { mayDeleteBeforeSubtotal: false }, undefined],
])('answers an operator %s', (_who, sale, rights, title) => {
  // No refusal gives null, which the optional access turns into the `undefined` that the table
  // expects.
  expect(refusalToDelete(sale, { ...everything, ...rights })?.title).toBe(title);
});

it('says what becomes of a partial payment', () => {
  const { action, text } = cancelTexts(part, { onlyLines: false, word: 'Mesa' });
  expect([action, text]).toEqual([
    'Cancelar Pagamento',
    'Ao confirmar, todos os items do Pagamento serão repostos na mesa.',
  ]);
});
