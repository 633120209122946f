/*
 * Lists what the menus for the sale, its customer and the waiter's header offer. Each function
 * works out the kind of customer from the sale and the settings, writes every possible option with
 * its condition and lets the shared helper keep those that apply, in the order written. The
 * options carry only the id of an action; nothing is run or changed here.
 */
import { offered } from '../../components/menus/menu.rules';
import type { SelectOption } from '../../components/pickers/select-option';
import { html } from '../../core/formats/markup.rules';
import type { PosSale } from '../../core/records/sale.model';
import type { Settings } from '../../core/session/settings';
import { customerKind, customerText, type FinalCustomer } from '../../sale/document/customer-kind.rules';
import type { SaleLayout } from '../opening/sale-page-state';
import type { SaleActionId } from './sale-actions';

type MenuOption = SelectOption<SaleActionId>;

interface CustomerFacts {
  settings: FinalCustomer;
  sale: PosSale | null;
}

/**
 * Narrows the settings of its parent: this menu also has to know whether the till works with
 * tables, to name what is cancelled.
 */
interface MenuFacts extends CustomerFacts {
  settings: FinalCustomer & Pick<Settings, 'isPosBillingSystemTables'>;
  canChangeGlobalDiscount: boolean;
}

/** What can be changed of the sale as a whole. */
export function saleMenu(facts: MenuFacts): MenuOption[] {
  const { sale } = facts;
  // Internal consumption has no document, customer or price to change, so its menu is empty, as it
  // is without a sale.
  if (!sale || sale.is_internal_consumption) return [];
  // A missing discount reads "Desconto: 0%", one of 5 reads "Desconto: 5%". Discount and price
  // line need a valued sale, and the discount the right to give it as well. The size is the same
  // for all, so it is added once at the end.
  return offered<MenuOption>([
    {
      when: true,
      text: html`${sale.document_name}`,
      icon: 'document-text-outline',
      value: 'change-document',
    },
    {
      when: true,
      text: html`${customerText(sale, facts.settings)}`,
      icon: 'person-circle-outline',
      value: 'open-party-actions',
      ...(customerKind(sale, facts.settings) === 'missing' && { color: 'danger' }),
    },
    {
      when: sale.is_valued && facts.canChangeGlobalDiscount,
      text: `Desconto: ${sale._global_discount1 ?? 0}%`,
      icon: 'trending-down-outline',
      value: 'change-global-discount1',
    },
    {
      when: sale.is_valued,
      text: html`${sale._price_line}`,
      icon: 'pricetag-outline',
      value: 'change-price-line',
    },
    {
      when: true,
      text: 'Outras Informações',
      icon: 'information-circle-outline',
      value: 'change-header-text',
    },
    {
      when: sale.is_transport_document,
      text: 'Dados de Transporte',
      icon: 'car-outline',
      value: 'change-transport-data',
    },
    {
      when: true,
      text: `Cancelar ${facts.settings.isPosBillingSystemTables ? 'Mesa' : 'Venda'}`,
      icon: 'trash-outline',
      color: 'danger',
      value: 'cancel-sale',
    },
  ]).map((option) => ({ ...option, size: 4 }));
}

/** What can be done about the customer of the sale. */
export function partyMenu(
  facts: CustomerFacts & { layout: SaleLayout; canAddCustomer: boolean; canEditCustomer: boolean },
): MenuOption[] {
  if (!facts.sale) return [];
  // Everything below hangs on this kind; the rights and the layout only narrow it further.
  const kind = customerKind(facts.sale, facts.settings);
  const isNamed = kind === 'named';
  // A waiter only takes numbers down.
  const hasCustomers = facts.layout !== 'waiter';
  // Asking for a number and clearing a customer exclude each other, as a named customer has to be
  // cleared before another number can be typed. For a final customer with a number, and both
  // rights, this leaves the list, the number, the new customer and "Limpar NIF".
  return offered<MenuOption>([
    { when: hasCustomers, text: 'Lista de Clientes', icon: 'people-outline', value: 'change-customer' },
    { when: !isNamed, text: 'Indicar NIF', icon: 'keypad-outline', value: 'change-fiscal-number' },
    {
      when: hasCustomers && facts.canAddCustomer,
      text: 'Novo Cliente',
      icon: 'person-add-outline',
      value: 'add-customer',
    },
    {
      when: hasCustomers && facts.canEditCustomer && isNamed,
      text: 'Editar Cliente',
      icon: 'person-outline',
      color: 'secondary',
      value: 'edit-customer',
    },
    {
      when: hasCustomers && isNamed,
      text: 'Limpar Cliente',
      icon: 'close-circle-outline',
      color: 'danger',
      size: 12,
      value: 'delete-customer',
    },
    {
      when: kind === 'final-with-number',
      text: 'Limpar NIF',
      icon: 'close-outline',
      color: 'danger',
      size: 12,
      value: 'delete-fiscal-number',
    },
  ]);
}

/** In the header of a waiter's screen, which has no cards for it. */
export function waiterMenu(facts: CustomerFacts & { takesPayments: boolean }): MenuOption[] {
  // Unlike the other menus this one does not stop at a null sale, so each read of the sale has to
  // allow for it.
  const { sale } = facts;
  const kind = customerKind(sale, facts.settings);
  // Made ahead for the two kinds that show it; the others have a question instead.
  const number = html`NIF: ${sale?.party_fiscal_number}`;
  // The text is looked up by kind, so a new kind has to get its text here before this compiles.
  // For a named customer the number is shown but disabled. "Limpar NIF" is offered for him too,
  // whereas the customer menu gives him "Limpar Cliente".
  return offered<MenuOption>([
    { when: kind === 'named', type: 'header', text: html`${sale?.party_name}` },
    {
      when: true,
      text: { missing: 'Cliente ?', final: 'Indicar NIF ?', 'final-with-number': number, named: number }[
        kind
      ],
      icon: 'keypad-outline',
      value: 'change-fiscal-number',
      disabled: kind === 'named',
      ...(kind === 'missing' && { color: 'danger' }),
    },
    {
      when: kind === 'named' || kind === 'final-with-number',
      text: 'Limpar NIF',
      icon: 'close-outline',
      color: 'danger',
      value: 'delete-fiscal-number',
    },
    { when: facts.takesPayments, text: 'Pagar', icon: 'cash-outline', value: 'finalize-sale' },
  ]);
}
