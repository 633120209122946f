/*
 * Builds the facts of a sale by hand, runs the rule functions for keys and menus on them and
 * compares the texts or values that come out. One shared set of facts stands for an ordinary
 * counter, and each case lays its own change over a copy, so the cases neither touch the shared
 * facts nor depend on their order. The key cases look at the footer and the payments, the menu
 * cases at the values of the options.
 */
import type { ActionButton } from '../../components/actions/action-button';
import { DocumentNature } from '../../core/enums';
import { aSale, aTableSale } from '../../../testing/a-sale';
import { type ActionFacts, saleBars } from './sale-bars.rules';
import { partyMenu, saleMenu } from './sale-menus.rules';

/**
 * Every switch is off, so a case turns on just what it is about.
 */
const settings = {
  finalCustomerId: 1,
  finalFiscalNumber: '999999990',
  terminalPosUseLiteVersion: false,
  isPosBillingSystemTables: false,
  posAllowEmitTableConsultation: false,
  terminalPosUseLayoutOrders: false,
  terminalPosAllowQuickFinalizeAskConfirmation: false,
};
/**
 * With payments taken and no quick way to pay, these facts give a single pay key.
 */
const facts: ActionFacts = {
  settings,
  layout: 'normal',
  sale: aSale(),
  billingName: 'Venda #1',
  lastSaleAmount: '7,35 €',
  isPhone: false,
  usesOrders: false,
  hasPendingOrders: false,
  takesPayments: true,
  asksPayment: true,
  canAutoFinalize: false,
};
const texts = (keys: readonly ActionButton[]) => keys.map(({ text }) => text);

describe('the keys below a sale', () => {
  // A change may name a fact or a setting; both kinds sit in one flat object to keep the table
  // short.
  it.each<[string, Partial<ActionFacts & typeof settings>, string[]]>([
    ['at a counter', {}, ['Funções', 'Última', 'Cons. Final', 'Cancelar', 'Pagar']],
    [
      'with a quick way to pay',
      { canAutoFinalize: true },
      ['Funções', 'Última', 'Cons. Final', 'Cancelar', 'Pagar', 'Pagar Dinheiro'],
    ],
    ['in the lite version', { terminalPosUseLiteVersion: true }, ['Cons. Final', 'Cancelar', 'Pagar']],
    [
      'at tables',
      { isPosBillingSystemTables: true },
      ['Última', 'SubTotal', 'Cons. Final', 'Cancelar', 'Pagar'],
    ],
    [
      'with a kitchen that waits',
      { isPosBillingSystemTables: true, usesOrders: true, hasPendingOrders: true },
      ['Última', 'SubTotal', 'Limpar', 'Pedir', 'Pagar'],
    ],
    [
      'with a kitchen that has it all',
      { usesOrders: true },
      ['Última', 'SubTotal', 'Anular', 'Pedir', 'Pagar'],
    ],
    [
      'for waiters who take no money',
      { usesOrders: true, takesPayments: false },
      ['Última', 'SubTotal', 'Anular', 'Pedir'],
    ],
    ['on a phone', { isPhone: true }, ['Pagar']],
    ['for a document that is paid later', { isPhone: true, asksPayment: false }, ['Finalizar']],
    ['for what the staff consumes', { sale: aTableSale({ is_internal_consumption: true }) }, ['Pagar']],
  ])('%s', (_title, change, expected) => {
    // The change is spread twice, once over the facts and once over the settings; a name that does
    // not belong in one of them is simply not read there. The settings come last, so the complete
    // set stays in place.
    const { footer, payments } = saleBars({ ...facts, ...change, settings: { ...settings, ...change } });
    // The order counts. The header is left out, which is why the two sale keys of the lite version
    // are not in its list.
    expect(texts([...footer, ...payments])).toEqual(expected);
  });

  // The ampersand comes out escaped, once. A name of 31 letters is cut to 30 and gets three dots.
  it.each([
    [{ party_id: null }, 'Cliente ?'],
    [{ party_fiscal_number: '123456789' }, 'NIF: 123456789'],
    [{ party_id: 7, party_name: 'Silva & Filhos' }, 'Silva &amp; Filhos'],
    [{ party_id: 7, party_name: 'x'.repeat(31) }, `${'x'.repeat(30)}...`],
  ])('name the customer of %j', (change, expected) => {
    expect(texts(saleBars({ ...facts, sale: aSale(change) }).footer)).toContain(expected);
  });
});

it('offers a discount only to whoever may give one', () => {
  const sale = aSale({ document_nature: DocumentNature.simplified_invoice, _global_discount1: '5' });
  // Same sale both times, so only the right to give a discount can make the difference.
  const menu = (canChangeGlobalDiscount: boolean) =>
    saleMenu({ ...facts, sale, canChangeGlobalDiscount }).map(({ value }) => value);
  expect(menu(true)).toContain('change-global-discount1');
  expect(menu(false)).not.toContain('change-global-discount1');
});

it.each([
  [{}, ['change-customer', 'change-fiscal-number', 'add-customer']],
  [{ party_id: 7 }, ['change-customer', 'add-customer', 'edit-customer', 'delete-customer']],
  [
    { party_fiscal_number: '123456789' },
    ['change-customer', 'change-fiscal-number', 'add-customer', 'delete-fiscal-number'],
  ],
])('the customer menu of %j', (change, expected) => {
  // Both rights are given and the layout is the normal one, so the kind of customer alone decides
  // what is offered, and in which order.
  const menu = partyMenu({ ...facts, sale: aSale(change), canAddCustomer: true, canEditCustomer: true });
  expect(menu.map(({ value }) => value)).toEqual(expected);
});
