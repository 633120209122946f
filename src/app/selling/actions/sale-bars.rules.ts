/*
 * Works out which keys stand in the header, the footer and the payment area of the sale page, from
 * plain facts and without side effects. The entry function picks a branch by layout and by
 * internal consumption; the branches other than checkout choose ids and take the look of each from
 * one table built out of the facts, changing it where their layout differs. Checkout writes its
 * own looks. Names that come from data are shortened first and escaped afterwards.
 */
import type { ActionButton } from '../../components/actions/action-button';
import { DocumentNature } from '../../core/enums';
import { html } from '../../core/formats/markup.rules';
import type { PosSale } from '../../core/records/sale.model';
import type { Settings } from '../../core/session/settings';
import { customerKind, type CustomerKind, customerText } from '../../sale/document/customer-kind.rules';
import type { SaleLayout } from '../opening/sale-page-state';
import type { SaleActionId } from './sale-actions';

/**
 * Only the settings read here, so a plain object will do in place of the whole settings.
 */
type BarSettings = Pick<
  Settings,
  | 'finalCustomerId'
  | 'finalFiscalNumber'
  | 'terminalPosUseLiteVersion'
  | 'isPosBillingSystemTables'
  | 'posAllowEmitTableConsultation'
  | 'terminalPosUseLayoutOrders'
  | 'terminalPosAllowQuickFinalizeAskConfirmation'
>;

/** What the keys of the sale page depend on. */
export interface ActionFacts {
  settings: BarSettings;
  /**
   * Null while no sale is open: the pay keys are then faded and the names fall back to a question.
   */
  sale: PosSale | null;
  layout: SaleLayout;
  billingName: string;
  /**
   * Empty when there is no last sale; the keys then show two dashes.
   */
  lastSaleAmount: string;
  /** Phones get the keys to pay only. */
  isPhone: boolean;
  /**
   * Brings the keys for ordering, and goes before the lite version and the tables when the footer
   * is chosen.
   */
  usesOrders: boolean;
  /**
   * Changes only the text and icon of one key: "Limpar" while orders wait, "Anular" otherwise.
   */
  hasPendingOrders: boolean;
  /**
   * Without it the normal, simple and waiter layouts lose their pay keys. Checkout and internal
   * consumption do not look at it.
   */
  takesPayments: boolean;
  /**
   * Changes the text of the pay key, not whether it is there.
   */
  asksPayment: boolean;
  /**
   * Read by the normal layout only, where it adds a second key to pay.
   */
  canAutoFinalize: boolean;
}

export type SaleKey = ActionButton<SaleActionId>;

/** What stands where is up to each layout. */
interface SaleBars {
  header: SaleKey[];
  footer: SaleKey[];
  /** The way to pay, which every layout keeps in sight; the simple one has it in its header. */
  payments: SaleKey[];
}

/** The keys around a sale. */
export function saleBars(facts: ActionFacts): SaleBars {
  // The order of the checks matters. A waiter keeps his own keys even for internal consumption,
  // while every other layout, checkout included, gives its usual keys up for it.
  const { layout, sale } = facts;
  const key = keyOf(facts);
  if (layout === 'waiter') return { header: [], footer: waiterKeys(facts, key), payments: [] };
  if (sale?.is_internal_consumption) {
    // No customer, no subtotal and no order keys here, only the one that closes the sale. In the
    // simple layout it takes size 12, or 6 when the layout setting for orders is on.
    const finalize = key('finalize-sale');
    return layout === 'simple'
      ? {
          header: [{ ...finalize, size: facts.settings.terminalPosUseLayoutOrders ? 6 : 12 }],
          footer: [],
          payments: [],
        }
      : { header: [key('select-billing')], footer: [], payments: [finalize] };
  }
  if (layout === 'simple') return { header: simpleBar(facts, key), footer: [], payments: [] };
  // Gets no lookup, because its texts, icons and sizes differ from the shared ones.
  if (layout === 'checkout') return checkoutBars(facts);
  return normalBars(facts, key);
}

/**
 * Without the id: a layout may change how a key looks, not which action it asks for.
 */
type KeyLook = Omit<ActionButton, 'id'>;
type KeyOf = (id: KnownKey, change?: KeyLook) => SaleKey;

function normalBars(facts: ActionFacts, key: KeyOf): SaleBars {
  // One key takes size 12; with the quick one beside it, both have size 6 and medium letters. When
  // no payments are taken the list is empty, on a phone too, which then has no keys at all.
  const payments = facts.takesPayments
    ? [
        key('finalize-sale', {
          // Two keys side by side leave no room for large letters.
          ...(facts.canAutoFinalize ? { size: 6, font: 'medium' } : { size: 12 }),
        }),
        ...(facts.canAutoFinalize ? [key('finalize-sale-with-cash', { font: 'medium' })] : []),
      ]
    : [];
  if (facts.isPhone) return { header: [], footer: [], payments };
  return {
    header: facts.settings.terminalPosUseLiteVersion
      ? [key('select-billing-1'), key('select-billing-2')]
      : [key('select-billing')],
    footer: counterKeys(facts).map((id) => key(id, { size: 6 })),
    payments,
  };
}

/**
 * With ordering there is no pay key among these, even for a waiter who takes payments: he finds
 * "Pagar" in the menu of his header. Without ordering, the pay key is the only one that can stand
 * here.
 */
function waiterKeys({ usesOrders, takesPayments }: ActionFacts, key: KeyOf): SaleKey[] {
  if (!usesOrders) return takesPayments ? [key('finalize-sale')] : [];
  // Laid over the shared look, which has these keys at the bottom.
  const look = { bottom: false, main: true };
  return [key('cancel-order-details', look), key('order-details', { ...look, color: 'primary' })];
}

/**
 * The first match wins: a till that uses orders gets the order keys even in the lite version.
 * These four replace the customer and cancel keys, so the footer never has more than four.
 */
function counterKeys(facts: ActionFacts): KnownKey[] {
  if (facts.usesOrders)
    return ['open-last-sale', 'emit-table-consult', 'cancel-order-details', 'order-details'];
  if (facts.settings.terminalPosUseLiteVersion) return ['open-party-actions', 'cancel-sale'];
  // Declared constant so that the ids keep their literal types and fit the list of known keys.
  const first = facts.settings.isPosBillingSystemTables
    ? (['open-last-sale', 'emit-table-consult'] as const)
    : (['open-other-actions', 'open-last-sale'] as const);
  return [...first, 'open-party-actions', 'cancel-sale'];
}

function simpleBar(facts: ActionFacts, key: KeyOf): SaleKey[] {
  // Decides two things together: whether the subtotal key is there, and whether the customer key
  // shrinks from 12 to 6 to make room for it.
  const offersSubtotal =
    facts.settings.isPosBillingSystemTables || facts.settings.posAllowEmitTableConsultation;
  // Takes back what the shared look sets for keys at the bottom, since these stand in the header.
  const plain = { color: 'tertiary', carets: false, bottom: false, secondary: false };
  const half = { ...plain, size: 6 };
  // The undefined icon color is deliberate in its effect: spread over the shared look, it replaces
  // the color there, whereas leaving it out would keep it. The tertiary color of the customer key
  // likewise wins over the one for a noted customer.
  return [
    ...(facts.settings.terminalPosUseLayoutOrders
      ? []
      : [key('open-sale-actions', { ...half, iconColor: undefined }), key('consult-sales', half)]),
    key('open-party-actions', { ...plain, size: offersSubtotal ? 6 : 12 }),
    ...(offersSubtotal
      ? [key('emit-table-consult', { ...half, color: hasConsults(facts.sale) ? 'warning' : 'tertiary' })]
      : []),
    ...(facts.takesPayments ? [key('finalize-sale')] : []),
  ];
}

function checkoutBars({ sale, lastSaleAmount, asksPayment }: ActionFacts): SaleBars {
  // The change is spread last, so a single key can replace any default, as the one for a new sale
  // does with its icon color.
  const topKey = (id: SaleActionId, text: string, icon: string, change: KeyLook = {}): SaleKey => ({
    id,
    text,
    icon,
    size: 6,
    color: 'light',
    iconColor: 'primary',
    secondary: true,
    bottom: true,
    ...change,
  });
  const bottomKey = (id: SaleActionId, text: string, icon: string, change: KeyLook = {}): SaleKey => ({
    id,
    text,
    icon,
    size: 12,
    color: 'tertiary',
    ...change,
  });
  // An amount of "7,35 €" gives the caption "[Total: 7,35 €]". The pay key is faded while there is
  // no sale or the sale has no lines.
  return {
    header: [
      topKey('select-billing', 'Nova Venda', 'add-outline', { iconColor: 'success' }),
      topKey('sync-all', 'Sincronizar', 'refresh-outline'),
      topKey('consult-sales', 'Vendas', 'documents-outline'),
      topKey('current-till', 'Caixa', 'file-tray-full-outline'),
      topKey('open-last-sale', 'Última', 'arrow-undo-outline', {
        caption: `[Total: ${lastSaleAmount || '--'}]`,
      }),
      topKey('emit-credit-note', 'Devoluções', 'swap-horizontal-outline'),
      topKey('open-cash-drawer', 'Gaveta', 'file-tray-full-outline'),
      topKey('open-other-actions', 'Funções', 'ellipsis-horizontal-outline'),
    ],
    footer: [
      bottomKey('search-code', 'Código', 'keypad-outline'),
      bottomKey('search-touch', 'Pesquisar', 'apps-outline'),
      bottomKey('open-party-actions', 'Cliente', 'person-circle-outline'),
      bottomKey('change-fiscal-number-checkout', 'NIF', 'keypad-outline'),
      bottomKey('cancel-sale', 'Cancelar', 'trash-outline', { iconColor: 'danger' }),
    ],
    payments: [
      bottomKey('finalize-sale', asksPayment ? 'Pagar' : 'Finalizar', 'cash-outline', {
        color: 'primary',
        huge: true,
        font: 'large',
        faded: !sale?.details.length,
      }),
    ],
  };
}

/**
 * The ids that have a shared look. The table below is a record over them, so a new id here does
 * not compile until it has a look there. Ids that only checkout uses stay out.
 */
type KnownKey =
  | 'select-billing'
  | 'select-billing-1'
  | 'select-billing-2'
  | 'open-last-sale'
  | 'consult-sales'
  | 'open-sale-actions'
  | 'open-other-actions'
  | 'emit-table-consult'
  | 'open-party-actions'
  | 'cancel-sale'
  | 'order-details'
  | 'cancel-order-details'
  | 'finalize-sale'
  | 'finalize-sale-with-cash';

/**
 * Builds all looks at once, before a layout is chosen. Each of them must therefore cope with a
 * null sale, also those that the layout will not ask for.
 */
function keyOf(facts: ActionFacts): KeyOf {
  const { sale, lastSaleAmount, hasPendingOrders } = facts;
  const last = lastSaleAmount || '--';
  // Marks the key of the sale that is open: with sale number 2, "Venda 2" is primary and "Venda 1"
  // gets no color. Spreading false adds nothing.
  const lite = (number: number) => ({
    text: `Venda ${number}`,
    size: 6,
    carets: true,
    ...(sale?.number === number && { color: 'primary' }),
  });
  // Faded covers both no sale and a sale without lines. It is a matter of looks: the key keeps its
  // id and can still ask for its action.
  const pay = {
    size: 12,
    color: 'primary',
    main: true,
    font: 'large',
    iconColor: 'success',
    faded: !sale?.details.length,
  };
  const bottom = { size: 6, bottom: true };
  // Texts that come from data go through the html tag, which escapes them; the fixed ones need no
  // escaping.
  const keys: Record<KnownKey, KeyLook> = {
    'select-billing': { text: html`${facts.billingName}`, size: 12, carets: true },
    'select-billing-1': lite(1),
    'select-billing-2': lite(2),
    'open-last-sale': {
      ...bottom,
      text: 'Última',
      icon: 'arrow-undo-outline',
      iconColor: 'info',
      caption: last,
    },
    'consult-sales': { ...bottom, text: 'Vendas', icon: 'documents-outline', caption: `[Última: ${last}]` },
    'open-sale-actions': {
      ...bottom,
      text: html`${shortDocumentName(facts)}`,
      icon: 'document-text-outline',
      iconColor: 'warning',
    },
    'open-other-actions': { ...bottom, text: 'Funções', icon: 'menu-outline' },
    'emit-table-consult': {
      ...bottom,
      text: 'SubTotal',
      icon: 'print-outline',
      ...(hasConsults(sale) ? { color: 'warning' } : { color: 'tertiary', iconColor: 'warning' }),
    },
    'open-party-actions': {
      ...bottom,
      text: html`${shortCustomerText(facts)}`,
      icon: 'person-circle-outline',
      ...(isNoted(customerKind(sale, facts.settings)) && { color: 'secondary' }),
    },
    'cancel-sale': { ...bottom, text: 'Cancelar', icon: 'trash-outline', iconColor: 'danger' },
    'order-details': {
      ...bottom,
      text: 'Pedir',
      icon: 'checkmark-done-outline',
      iconColor: 'success',
      font: 'large',
    },
    'cancel-order-details': {
      ...bottom,
      text: hasPendingOrders ? 'Limpar' : 'Anular',
      icon: hasPendingOrders ? 'trash-outline' : 'close-circle-outline',
      iconColor: 'danger',
      font: 'large',
    },
    'finalize-sale': { ...pay, text: facts.asksPayment ? 'Pagar' : 'Finalizar', icon: 'cash-outline' },
    'finalize-sale-with-cash': {
      ...pay,
      size: 6,
      text: facts.settings.terminalPosAllowQuickFinalizeAskConfirmation ? 'Pagar Rápido' : 'Pagar Dinheiro',
      icon: 'play-forward-outline',
    },
  };
  // Later wins: the change of the layout replaces the shared look field by field. Each call makes
  // a new object, so changing one key leaves the others alone.
  return (id, change) => ({ id, ...keys[id], ...change });
}

/**
 * No sale, no list and an empty list all count as none.
 */
const hasConsults = (sale: PosSale | null) => Boolean(sale?.table_consults?.length);

/** Who is served next would get this customer's name or number on his document. */
const isNoted = (customer: CustomerKind) => customer === 'named' || customer === 'final-with-number';

const LONGEST_NAME = 30;

/**
 * The cut is made on the raw text, and the caller escapes the result; the other way round, an
 * escaped ampersand could be cut in half. A text of exactly 30 characters stays whole, one of 31
 * ends up with 33, dots included.
 */
function shortCustomerText(facts: ActionFacts): string {
  const text = customerText(facts.sale, facts.settings, 'Cons. Final');
  return text.length > LONGEST_NAME ? `${text.slice(0, LONGEST_NAME)}...` : text;
}

/**
 * A nature that is not listed goes by the name on the sale itself.
 */
const SHORT_NAMES: Partial<Record<DocumentNature, string>> = {
  [DocumentNature.simplified_invoice]: 'Fact Simpl.',
  [DocumentNature.invoice_receipt]: 'Fact Rec.',
  [DocumentNature.work_sheet]: 'Folha Obra',
  [DocumentNature.transport_guide]: 'Guia Trans.',
};

function shortDocumentName({ sale, layout }: ActionFacts): string {
  if (!sale) return layout === 'checkout' || layout === 'simple' ? 'Natureza ?' : 'Venda ?';
  // The empty text is the last resort, for a sale without a document name.
  return SHORT_NAMES[sale.document_nature] ?? sale.document_name ?? '';
}
