/*
 * Supplies the customers table to the page that shows one table at a time: the list's headings and
 * keys, the endpoint its rows come from, and the work behind each touch. No rows are kept here and
 * there is no `load`; the list asks the endpoint itself and turns each customer into a row through
 * `customerRow`. A touched row comes back to `open`, which leaves the choice between changing and
 * deleting to `KeptRecordService` and the work itself to `CustomersService`.
 */
import { computed, inject, Injectable } from '@angular/core';
import type { ListOptions } from '../components/lists/list-options';
import type { ListItemEvent } from '../components/lists/rows/list-item';
import { ApiRoutesService } from '../core/api-routes/api-routes.service';
import { RendersService } from '../core/formats/renders.service';
import type { CustomerRow } from '../core/records/customer.model';
import { PermissionsService } from '../core/rights/permissions.service';
import { CUSTOMERS_ORDER, customerRow } from '../master-data/customers/customer-rows.rules';
import { CustomersService } from '../master-data/customers/customers.service';
import { SaleCustomersService } from '../payment/customers/sale-customers.service';
import { KeptRecordService } from './kept-record.service';
import { newKeys } from './new-keys.rules';
import type { OtherTable } from './other-table';

@Injectable({ providedIn: 'root' })
export class CustomersTable implements OtherTable<CustomerRow> {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly customers = inject(CustomersService);
  private readonly kept = inject(KeptRecordService);
  private readonly permissions = inject(PermissionsService);
  private readonly renders = inject(RendersService);
  private readonly saleCustomers = inject(SaleCustomersService);

  readonly records = 'customers';
  /**
   * The id must equal the one given to `newKeys` in `view`, since the page finds the work by the
   * id of the touched key.
   */
  readonly newOnes = { 'add-customer': () => this.saleCustomers.newCustomer() };

  readonly view = computed<ListOptions<CustomerRow>>(() => ({
    title: 'Lista de Clientes',
    searchPlaceholder: 'Pesquise por Nome, Código, NIF, ...',
    actions: newKeys({
      id: 'add-customer',
      title: 'Novo Cliente',
      when: this.permissions.hasPermissionNewCustomer(),
    }),
    endpoint: {
      url: this.apiRoutes.getCustomersUrl(),
      // The arrow keeps `renderFormatCurrency` bound to its service; handed over bare, it would
      // lose its `this`.
      row: (customer) => customerRow(customer, (amount) => this.renders.renderFormatCurrency(amount)),
      orderBy: [CUSTOMERS_ORDER],
      orderDirection: 'asc',
      groupBy: true,
      groupByLetter: true,
    },
  }));

  /**
   * Rights are asked for at the touch, not when the row was drawn.
   */
  open({ _item: { id } }: ListItemEvent<CustomerRow>): Promise<unknown> {
    return this.kept.open({
      name: 'Cliente',
      mayChange: this.permissions.hasPermissionChangeCustomer(),
      mayDelete: this.permissions.hasPermissionDeleteCustomer(),
      // Wrapped in functions, so that neither dialog opens before the operator has chosen.
      change: () => this.customers.showUpdateCustomerModal(id),
      delete: () => this.customers.confirmDeleteCustomer(id),
    });
  }
}
