import { DocumentNature } from '../../core/enums';
import type { Rights } from '../../core/rights/rights.rules';
import type { PosSale } from '../../core/records/sale.model';
import type { SettingsValues } from '../../core/session/settings-table.rules';
import { isSameId } from '../../core/utils/values.rules';
import type { FinalCustomer } from '../document/customer-kind.rules';
import { canFinalizeWithFinalCustomer, withDocumentInfo } from '../document/document-nature.rules';
import type { SaleSettings } from '../sale-settings.model';
import { withTransport } from '../delivery/transport.rules';

/** An internal document that keeps goods for a customer. */
export const RESERVATION = 'reservation';
type DocumentChoice = DocumentNature | typeof RESERVATION;

interface Facts {
  can: Rights;
  settings: Pick<
    SettingsValues,
    | 'terminalPosLayoutModeIsRestaurant'
    | 'useLaundryOptions'
    | 'useWorkSheetForLaundry'
    | 'useProductReservations'
    | 'usePosShipmentGuides'
  >;
  /** The sale is being paid: only documents that take money at once, or a term, are left. */
  isPaying: boolean;
}

interface Entry {
  value: DocumentChoice;
  text: string;
  icon?: string;
  when: (facts: Facts) => boolean;
}

const CHOICES: readonly Entry[] = [
  { value: DocumentNature.invoice, text: 'Factura', when: ({ can }) => can.hasPermissionNewInvoice() },
  {
    value: DocumentNature.invoice_receipt,
    text: 'Factura-Recibo',
    when: ({ can }) => can.hasPermissionNewInvoiceReceipt(),
  },
  {
    value: DocumentNature.simplified_invoice,
    text: 'Factura Simplificada',
    when: ({ can }) => can.hasPermissionNewSimplifiedInvoice(),
  },
  {
    value: DocumentNature.purchase_order,
    text: 'Encomenda',
    when: (facts) => takesOrders(facts) && facts.can.hasPermissionAddPurchaseOrder(),
  },
  {
    value: DocumentNature.work_sheet,
    text: 'Folha de Obra',
    when: (facts) =>
      takesOrders(facts) &&
      facts.settings.useLaundryOptions &&
      facts.settings.useWorkSheetForLaundry &&
      facts.can.hasPermissionAddWorkSheet(),
  },
  {
    value: RESERVATION,
    text: 'Reserva',
    when: (facts) =>
      takesOrders(facts) &&
      facts.settings.useProductReservations &&
      facts.can.hasPermissionNewInternalDocuments(),
  },
  {
    value: DocumentNature.transport_guide,
    text: 'Guia de Transporte',
    icon: 'car-outline',
    when: ({ isPaying, settings, can }) =>
      !isPaying && settings.usePosShipmentGuides && can.hasPermissionNewTransportGuide(),
  },
];

const takesOrders = ({ isPaying, settings }: Facts) =>
  !isPaying && !settings.terminalPosLayoutModeIsRestaurant;

/** What this operator may turn a sale into. */
export function documentChoices(facts: Facts) {
  return CHOICES.filter(({ when }) => when(facts)).map(({ value, text, icon = 'document-text-outline' }) => ({
    value,
    text,
    icon,
  }));
}

/** Null for what the staff consumes: no choice leads there. */
export function chosenDocument(sale: PosSale): DocumentChoice | null {
  if (sale.is_reservation) return RESERVATION;
  return sale.is_internal_consumption ? null : sale.document_nature;
}

/** The sale as another document, with what follows: prices, customer, transport. */
export function withChosenDocument(
  sale: PosSale,
  choice: DocumentChoice,
  settings: SaleSettings & { finalFiscalNumber: string },
): PosSale {
  const isReservation = choice === RESERVATION;
  const nature = isReservation ? DocumentNature.internal_document : choice;
  const chosen = withDocumentInfo(
    {
      ...sale,
      is_reservation: isReservation,
      is_internal_consumption: false,
      is_valued: !isReservation && nature !== DocumentNature.transport_guide,
    },
    settings,
    { nature },
  );
  return withTransport(withCustomerFor(chosen, settings), false);
}

/** Some documents name a customer; the others take the final consumer where there is none. */
function withCustomerFor(sale: PosSale, { finalCustomerId, finalFiscalNumber }: FinalCustomer): PosSale {
  if (sale.party_id && !isSameId(sale.party_id, finalCustomerId)) return sale;
  if (!canFinalizeWithFinalCustomer(sale))
    return { ...sale, party_id: null, party_fiscal_number: '', party_name: '' };
  return {
    ...sale,
    party_id: finalCustomerId,
    party_fiscal_number: sale.party_fiscal_number || finalFiscalNumber,
    // A reservation may have said who he is, and no invoice may name somebody without his number.
    party_name: 'Consumidor Final',
  };
}
