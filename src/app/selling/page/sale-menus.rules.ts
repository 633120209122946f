/*
 * Decides which entries the menus of a sale and of its customer offer, from plain facts and
 * without side effects. Each menu is a list of pairs, a condition and an option, which `offered`
 * reduces to the options whose condition holds, in the order written. The questions about the
 * customer go to the shared customer rules, so the label in one menu and the choices in the other
 * rest on the same distinctions. An option carries the id of an action as its value; carrying it
 * out is up to the caller.
 */
import type { SelectOption } from '../../components/pickers/select-option';
import { html } from '../../core/formats/markup.rules';
import type { SaleActionId } from './sale-action-ids';
import {
  type CustomerFacts,
  customerName,
  hasCustomer,
  isFinalWithNumber,
  isOtherCustomer,
} from './sale-customer.rules';

type MenuOption = SelectOption<SaleActionId>;

interface MenuFacts extends CustomerFacts {
  /**
   * Changes the wording of the cancel entry, "Mesa" or "Venda", and not whether it is offered.
   */
  isBillingTables: boolean;
  canChangeGlobalDiscount: boolean;
}

/** What can be changed of the sale as a whole. */
export function saleMenu(facts: MenuFacts): MenuOption[] {
  const { sale } = facts;
  // Past this line `sale` is known to exist, which the entries below rely on when they read its
  // fields.
  if (!sale || sale.is_internal_consumption) return [];
  return offered([
    [true, { text: html`${sale.document_name}`, icon: 'document-text-outline', value: 'change-document' }],
    [
      true,
      {
        text: html`${customerName(facts, 'Consumidor Final')}`,
        icon: 'person-circle-outline',
        value: 'open-party-actions',
        ...(!hasCustomer(facts) && { color: 'danger' }),
      },
    ],
    [
      sale.is_valued && facts.canChangeGlobalDiscount,
      {
        text: `Desconto: ${sale._global_discount1 ?? 0}%`,
        icon: 'trending-down-outline',
        value: 'change-global-discount1',
      },
    ],
    [
      sale.is_valued,
      { text: html`${sale._price_line}`, icon: 'pricetag-outline', value: 'change-price-line' },
    ],
    [true, { text: 'Outras Informações', icon: 'information-circle-outline', value: 'change-header-text' }],
    [
      sale.is_transport_document,
      { text: 'Dados de Transporte', icon: 'car-outline', value: 'change-transport-data' },
    ],
    [
      true,
      {
        text: `Cancelar ${facts.isBillingTables ? 'Mesa' : 'Venda'}`,
        icon: 'trash-outline',
        color: 'danger',
        value: 'cancel-sale',
      },
    ],
  ]).map((option) => ({ ...option, size: 4 }));
}

/** What can be done about the customer of the sale. */
export function partyMenu(
  facts: CustomerFacts & { canAddCustomer: boolean; canEditCustomer: boolean },
): MenuOption[] {
  if (!facts.sale) return [];
  // False for the final consumer and also for a sale without any customer: with `party_id` 0 the
  // menu offers "Indicar NIF" but neither "Editar Cliente" nor "Limpar Cliente".
  const isOther = isOtherCustomer(facts);
  return offered([
    [true, { text: 'Lista de Clientes', icon: 'people-outline', value: 'change-customer' }],
    [!isOther, { text: 'Indicar NIF', icon: 'keypad-outline', value: 'change-fiscal-number' }],
    [facts.canAddCustomer, { text: 'Novo Cliente', icon: 'person-add-outline', value: 'add-customer' }],
    [
      facts.canEditCustomer && isOther,
      { text: 'Editar Cliente', icon: 'person-outline', color: 'secondary', value: 'edit-customer' },
    ],
    [
      isOther,
      {
        text: 'Limpar Cliente',
        icon: 'close-circle-outline',
        color: 'danger',
        size: 12,
        value: 'delete-customer',
      },
    ],
    [
      isFinalWithNumber(facts),
      { text: 'Limpar NIF', icon: 'close-outline', color: 'danger', size: 12, value: 'delete-fiscal-number' },
    ],
  ]);
}

/**
 * A flag that is undefined drops its option just as false does. Pairs of true, undefined and true
 * with options A, B and C give A and C.
 */
const offered = (options: [isOffered: boolean | undefined, MenuOption][]): MenuOption[] =>
  options.filter(([isOffered]) => isOffered).map(([, option]) => option);
