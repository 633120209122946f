import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { isCancelled } from '../../core/cancelled';
import { DocumentNature, SaleDocumentKind } from '../../core/enums';
import type { DocumentHeader } from '../../core/records/document.model';
import type { ProductInfo } from '../../core/records/product.model';
import type { PosSale } from '../../core/records/sale.model';
import { UserRecordStore } from '../../core/session/user-record.store';
import { SaleActionsService } from '../../sale/actions/sale-actions.service';
import { SaleLaundriesService } from '../../sale/delivery/sale-laundries.service';
import { SaleReservationsService } from '../../sale/delivery/sale-reservations.service';
import { SaleTransportService } from '../../sale/delivery/sale-transport.service';
import { SalePickersService } from '../../sale/pickers/sale-pickers.service';
import { SaleCancellationService } from '../../sale/actions/sale-cancellation.service';
import { SalePromptsService } from '../../sale/sale-prompts.service';
import { SalePrintsService } from '../../sale/printing/sale-prints.service';

/** Offline sales live on the screen alone: nothing is left in the store. */
const sale: PosSale = {
  guid: 'showcase',
  number: 7,
  created: '2025-03-14T10:00:00.000Z',
  document_nature: DocumentNature.invoice,
  is_offline: true,
  is_locked: false,
  is_valued: true,
  is_tax_included: true,
  party_id: 1,
  party_name: 'Consumidor Final',
  salesman: 2,
  price_line: 1,
  global_discount1: 10,
  details: [],
  payments: [],
  total_amount: 0,
  total_due_amount: 0,
  amount_cash_change: 0,
};
/**
 * The address ends in .test, a domain reserved for testing, so a message sent to it reaches
 * nobody.
 */
const document: DocumentHeader = {
  document_key: 'FR A/12',
  document_name: 'Factura-Recibo',
  document_nature: DocumentNature.invoice_receipt,
  number_of_prints: 1,
  send_to_email_address_1: 'geral@silva.test',
};
/**
 * One product serves the three pickers of lots, serial numbers and sizes. The second lot and the
 * second size come without stock and price, to show a choice for which these are unknown. The
 * angle brackets in a lot's name show whether it is written as text or taken for markup.
 */
const product: ProductInfo = {
  lots: [{ value: 'L-2025/03', stock: 12, unit_price_tax_inc: 3.5 }, { value: 'L-2025/04 <novo>' }],
  serials: [{ value: '1', text: 'SN 0098 1234', stock: 1, unit_price_tax_inc: 249 }],
  colors: [
    { value: '1', size: 1, _size: 'M', color: 1, _color: 'Azul', stock: 3, unit_price_tax_inc: 19.9 },
    { value: '2', size: 2, _size: 'XL', color: 1, _color: 'Azul' },
  ],
};
/**
 * Values and codes count from 1, so the first salesman becomes value 1 with code '1'. The
 * permissions are built from a list of names, each with a fresh object of its own: 'invoices'
 * turns into invoices: { can_view: true, can_add: true }. A dialog that asks for a further right
 * needs its name added to that list.
 */
const record = {
  salesmen: ['Ana Martins', 'Rui Silva <Lda>', 'Maria da Conceição Vasconcelos'].map((text, index) => ({
    value: index + 1,
    code: String(index + 1),
    text,
  })),
  price_lines: [
    { value: 1, text: 'Normal' },
    { value: 2, text: 'Esplanada' },
  ],
  countries: [
    { id: 1, code: 'PT', country_name: 'Portugal' },
    { id: 2, code: 'ES', country_name: 'Espanha' },
  ],
  default_warehouse_id: 1,
  default_warehouse: 'Armazém Central',
  config_system__final_customer_id: 1,
  config_system__hanger_description: 'Nº do Cabide',
  config_system__use_product_reservations: true,
  config_system__use_pos_shipment_guides: true,
  permissions: Object.fromEntries(
    [
      'invoices',
      'pos_create_invoices',
      'invoice_receipts',
      'simplified_invoices',
      'purchase_orders',
      'internal_documents',
      'transport_guides',
      'pos_change_global_discount',
      'allow_change_global_discount',
      'pos_can_cancel_current_sale',
    ].map((key) => [key, { can_view: true, can_add: true }]),
  ),
};

/** The questions about a whole sale. */
@Component({
  selector: 'app-section-sale-actions',
  template: `
    <div class="row">
      @for (example of examples; track example.name) {
        <button type="button" class="tk-key" (click)="ask(example.open)">{{ example.name }}</button>
      }
    </div>
    <output aria-label="Resultado">{{ result() }}</output>
  `,
  styles: `
    .row {
      display: flex;
      flex-wrap: wrap;
      gap: 8px;
    }
    output {
      display: block;
      min-height: 24px;
      padding: 8px 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SaleActionsSection {
  private readonly actions = inject(SaleActionsService);
  private readonly cancellation = inject(SaleCancellationService);
  private readonly laundries = inject(SaleLaundriesService);
  private readonly pickers = inject(SalePickersService);
  private readonly prints = inject(SalePrintsService);
  private readonly prompts = inject(SalePromptsService);
  private readonly reservations = inject(SaleReservationsService);
  private readonly store = inject(UserRecordStore);
  private readonly transport = inject(SaleTransportService);

  protected readonly result = signal('');
  /**
   * The calls are wrapped in functions, so no dialog opens before its key is pressed. The names
   * are the keys by which the template tracks the buttons and have to stay unique.
   */
  protected readonly examples: { name: string; open: () => Promise<unknown> }[] = [
    { name: 'Salesman', open: () => this.actions.selectSalesmanModal(sale) },
    { name: 'Discount', open: () => this.actions.setGlobalDiscountModal(sale) },
    { name: 'Price line', open: () => this.actions.selectPriceLineModal(sale) },
    { name: 'Document', open: () => this.actions.selectDocumentNatureModal(sale) },
    { name: 'Texts', open: () => this.actions.setHeaderTextModal(sale) },
    { name: 'Take-away', open: () => this.actions.setTakeAwayModal(sale) },
    { name: 'Tip', open: () => this.prompts.askAmountTipModal(2, 5) },
    { name: 'Cancel', open: () => this.cancellation.confirmCancelTable(sale) },
    { name: 'Reservation', open: () => this.reservations.askReservationData(sale) },
    { name: 'Delivery date', open: () => this.reservations.askRequiredDeliveryDate(sale) },
    { name: 'Transport', open: () => this.transport.openTransportModal(sale) },
    { name: 'Hanger', open: () => this.laundries.askLaundryHangerDescription('12') },
    { name: 'Laundry', open: () => this.laundries.askLaundryDetails(sale) },
    { name: 'Lot', open: () => this.pickers.pickerLots(product, 'unit_price_tax_inc') },
    { name: 'Serial number', open: () => this.pickers.pickerSerialNumbers(product, 'unit_price_tax_inc') },
    { name: 'Size and colour', open: () => this.pickers.pickerSizesColors(product, 'unit_price_tax_inc') },
    { name: 'Copies', open: () => this.prints.openPrintSaleModal(document, this.prints.getPrintData()) },
    {
      name: 'E-mail',
      // The print data is fetched anew at each press, not once when the section is created.
      open: () => this.prints.openEmailSaleModal(SaleDocumentKind.pos, document, this.prints.getPrintData()),
    },
  ];

  protected async ask(open: () => Promise<unknown>): Promise<void> {
    // Merged at every press and before the dialog opens, because other sections write to the same
    // store; the lock screen examples, for one, put in their own salesmen.
    this.store.merge(record);
    try {
      // JSON.stringify gives undefined for a dialog that resolves with nothing, and that shows as
      // 'done'. An answer of null is shown as 'null'.
      this.result.set(JSON.stringify(await open()) ?? 'done');
    } catch (error) {
      // Closing a dialog without an answer is an ordinary result here. Other errors go on to the
      // caller, and the output keeps its previous text.
      if (!isCancelled(error)) throw error;
      this.result.set('cancelled');
    }
  }
}
