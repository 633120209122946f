/*
 * Maps the id of a touched row to the work it starts, with one table for the row itself and
 * another for its side action. Most entries give the payment desk a callback that receives the
 * sale. Callbacks for `change` work on that sale through the customer, action or transport
 * service, while callbacks for `save` first ask the operator and then return a function that lays
 * the answer over the newest sale. Values the customer sent along, held in the
 * `digital_table_consult_` fields, have rows of their own. Errors are not caught here, so a
 * rejected promise reaches whoever awaits `run` or `runSide`.
 */
import { inject, Injectable } from '@angular/core';
import { SaleAction } from '../../core/enums';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { Country } from '../../core/records/customer.model';
import type { PosSale } from '../../core/records/sale.model';
import { PermissionsService } from '../../core/rights/permissions.service';
import { Settings } from '../../core/session/settings';
import { findByField } from '../../core/utils/values.rules';
import { validateFiscalNumber } from '../../master-data/customers/tax-number.rules';
import { SaleActionsService } from '../../sale/actions/sale-actions.service';
import { SaleReservationsService } from '../../sale/delivery/sale-reservations.service';
import { SaleTransportService } from '../../sale/delivery/sale-transport.service';
import { SalePromptsService } from '../../sale/sale-prompts.service';
import { SaleCustomersService } from '../customers/sale-customers.service';
import { isForFinalCustomer } from '../payments.rules';
import { PaymentDesk } from './payment-desk';

/**
 * The check and the alert in `changeCopies` both use this number, so the limit and the text about
 * it stay the same.
 */
const MOST_COPIES = 4;

/** What happens when a row beside the payments is touched. */
@Injectable()
export class SaleSectionActions {
  private readonly actions = inject(SaleActionsService);
  private readonly settings = inject(Settings);
  private readonly customers = inject(SaleCustomersService);
  private readonly desk = inject(PaymentDesk);
  private readonly permissions = inject(PermissionsService);
  private readonly loaders = inject(LoadersService);
  private readonly prompts = inject(SalePromptsService);
  private readonly reservations = inject(SaleReservationsService);
  private readonly transport = inject(SaleTransportService);

  /**
   * An id without an entry does nothing: the optional call gives undefined and the promise
   * resolves. The record's type promises a function for every string, so the compiler won't point
   * out a mistyped id.
   */
  async run(id: string): Promise<void> {
    await this.touches[id]?.();
  }

  async runSide(id: string): Promise<void> {
    await this.sides[id]?.();
  }

  private readonly touches: Record<string, () => Promise<unknown>> = {
    'change-nature': () => this.desk.change((sale) => this.actions.selectDocumentNatureModal(sale, true)),
    'change-salesman': () => this.desk.change((sale) => this.actions.selectSalesmanModal(sale)),
    'change-header-text': () => this.desk.change((sale) => this.actions.setHeaderTextModal(sale)),
    'change-transport-data': () => this.desk.change((sale) => this.transport.openTransportModal(sale)),
    'change-customer': () =>
      this.desk.change((sale) =>
        this.isFinal(sale) || !this.permissions.hasPermissionChangeCustomer()
          ? this.customers.selectCustomerModal(sale)
          : this.customers.editCustomerModal(sale),
      ),
    'change-fiscal-number': () => this.takeNumber(),
    customer_payment_method: () => this.takeRequestedPayment(),
    customer_id: () =>
      this.desk.change(async (sale) => {
        // The sale holds just the id. The customer comes from the settings, and when none is found
        // there the sale is left as it is.
        const customer = this.settings.getCustomer(sale.digital_table_consult_customer_id);
        if (customer) await this.customers.updateCustomer(sale, customer);
      }),
    customer_nif: () => this.takeRequestedNumber(),
    'change-print-copies': () => this.changeCopies(),
    'change-number-of-seats': () =>
      this.desk.save(async (sale) => {
        // The answer is laid over `newest`, not over the `sale` read before the prompt opened, so
        // the number of seats is the one field replaced and the others keep their newest values.
        const seats = await this.prompts.askNumberOfSeatsModal(sale.table_number_of_seats);
        return (newest) => ({ ...newest, table_number_of_seats: seats });
      }, SaleAction.set_table_number_of_seats),
    'add-amount-tip': () => this.desk.editTip(),
    'edit-reservation-data': () =>
      this.desk.save(async (sale) => {
        const data = await this.reservations.askReservationData(sale);
        return (newest) => ({ ...newest, ...data });
      }, SaleAction.set_reservation_data),
    'edit-required-delivery-date': () =>
      this.desk.save(async (sale) => {
        const date = await this.reservations.askRequiredDeliveryDate(sale);
        return (newest) => ({ ...newest, required_delivery_date: date });
      }, SaleAction.set_delivery_date),
  };

  /**
   * An id may stand in both tables with different work: for a final customer, 'change-customer'
   * adds one here, otherwise it clears the one on the sale.
   */
  private readonly sides: Record<string, () => Promise<unknown>> = {
    'change-customer': () =>
      this.desk.change((sale) =>
        this.isFinal(sale) ? this.customers.addCustomerModal(sale) : this.customers.clearCustomer(sale),
      ),
    'change-fiscal-number': () =>
      this.desk.change((sale) => this.customers.confirmDeleteFiscalNumber(sale, true)),
    customer_nif: () =>
      this.desk.change((sale) => {
        // May be null when the sale's fiscal country is not in the settings; the form then starts
        // without a country and with the kind 'others'. An empty name is left out altogether,
        // because spreading an empty text adds no key.
        const country = this.requestedCountry(sale);
        const { digital_table_consult_customer_name: name } = sale;
        return this.customers.addCustomerModal(sale, {
          fiscalNumber: sale.digital_table_consult_customer_nif,
          data: { country: country?.id, ...(name && { customer_name: name }) },
          kind: this.settings.isPortugal(country) ? 'pt' : 'others',
        });
      }),
  };

  private async takeRequestedPayment(): Promise<void> {
    const method = this.desk.sale()?.digital_table_consult_payment_method;
    if (!method) return;
    await this.desk.addPayment(method, true);
  }

  /**
   * Without a number or a known country this ends silently. A Portuguese number goes on to
   * `takeNumber`; one from another country is checked against that country's code, and an invalid
   * one brings up the alert.
   */
  private async takeRequestedNumber(): Promise<void> {
    const sale = this.desk.sale();
    const number = sale?.digital_table_consult_customer_nif;
    const country = sale && this.requestedCountry(sale);
    if (!number || !country) return;
    const isPortugal = this.settings.isPortugal(country);
    if (isPortugal) await this.takeNumber(number);
    else if (!validateFiscalNumber(number, country.code)) {
      await this.loaders.showAlert('NIF Inválido', 'Por favor insira um Nº de Contribuinte válido.');
    }
  }

  /** Whoever pays right after his number is typed has it on the document. */
  private async takeNumber(number?: string): Promise<void> {
    const { desk } = this;
    // Must be awaited before the customers service is called: when it gives false, the number is
    // not asked for or taken.
    if (!(await desk.isItsTurn())) return;
    // `desk.sale` is passed uncalled, so the service can read the sale at the moment it needs it.
    // Without a `number`, as from the 'change-fiscal-number' row, it gets undefined.
    await this.customers.takeFiscalNumber(
      { sale: desk.sale, change: (action) => desk.change(action, true) },
      number,
    );
  }

  private requestedCountry(sale: PosSale): Country | null {
    return findByField(this.settings.countries, 'id', sale.digital_table_consult_customer_fiscal_country);
  }

  private isFinal(sale: PosSale): boolean {
    return isForFinalCustomer(sale, this.settings);
  }

  private async changeCopies(): Promise<void> {
    // The prompt for seats serves here under another title. Missing or zero copies start it at 1.
    const copies = await this.prompts.askNumberOfSeatsModal(
      this.desk.options().print_copies || 1,
      'Nº de Vias',
    );
    // With 4 the copies are stored, with 5 the options stay untouched and the alert opens. The
    // options are a signal, so they get a new object: changing the old one in place would notify
    // nobody.
    if (copies <= MOST_COPIES) this.desk.options.update((options) => ({ ...options, print_copies: copies }));
    else {
      await this.loaders.showAlert(
        'Nº Inválido',
        `Por favor insira um Nº Inteiro compreendido entre 1 e ${MOST_COPIES}`,
      );
    }
  }
}
