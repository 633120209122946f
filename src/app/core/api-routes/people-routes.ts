/*
 * Builds the requests for customers, salesmen and internal consumptions on the given `cloud`, most
 * with a typed reply. A customer or salesman is edited in two steps over one path: a get fetches
 * the `ServerForm`, then a post sends the values. The customer list is handed out as an address
 * for the caller to load, whereas the salesmen are fetched directly.
 */
import type { Country, Customer, NifInfo } from '../records/customer.model';
import type { InternalConsumptions, Salesman } from '../records/salesman.model';
import type { ServerForm } from '../records/server-form.model';
import { DateRange } from '../enums';
import { CloudRequests, type Id, path, type QueryValues, type Values } from './cloud-requests';
import { disabled } from './disabled';

/** Customers and salesmen. */
export const peopleRoutes = (cloud: CloudRequests) => ({
  /** A list of `CustomerRow`. */
  getCustomersUrl: (search = '', limit = 0, offset = 0) =>
    cloud.url('customers', { search: search || null, limit: limit || null, offset: offset || null }),
  getAddCustomer: (prefill?: QueryValues) => cloud.get<ServerForm>('customer/new', prefill),
  addCustomer: (values: Values) => cloud.post<Customer>('customer/new', values),
  getUpdateCustomer: (id: Id) => cloud.get<ServerForm>(path`customer/${id}/update`),
  updateCustomer: (id: Id, values: Values) => cloud.post<Customer>(path`customer/${id}/update`, values),
  deleteCustomer: (id: Id) => cloud.post(path`customer/${id}/delete`),
  // The number travels in the query, and the reply wraps its data in `nif_info`, which the caller
  // has to unwrap.
  getNIFData: (fiscalNumber: string) =>
    cloud.get<{ nif_info: NifInfo }>('get-nif-data', { fiscal_number: fiscalNumber }),
  // Asked before a list that is there without the cloud service too.
  getLastCustomersId: () => cloud.get<{ id: number }>('get-last-customer', {}, { quiet: true }),
  getCountries: () => cloud.get<Country[]>('countries'),

  getSalesmen: () => cloud.get<{ results: Salesman[] }>('salesmen'),
  getAddSalesman: (prefill?: QueryValues) => cloud.get<ServerForm>('salesman/new', prefill),
  addSalesman: (values: Values) => cloud.post<Salesman>('salesman/new', values),
  getUpdateSalesman: (id: Id) => cloud.get<ServerForm>(path`salesman/${id}/update`),
  updateSalesman: (id: Id, values: Values) => cloud.post<Salesman>(path`salesman/${id}/update`, values),
  updateSalesmanPosPin: (id: Id, pin: string) =>
    cloud.post(path`salesman/${id}/update_pos_pin`, { pos_pin: pin }),
  // Both cases post to the same path; the body makes the difference. `reason` counts only when
  // `disable` is true, otherwise an empty object is sent.
  deleteSalesman: (id: Id, disable = false, reason = '') =>
    cloud.post(path`salesman/${id}/delete`, disable ? disabled(reason) : {}),

  // Hands `values` over unchanged, so an empty `salesman_id` is not turned into null here as empty
  // values are in `getCustomersUrl`.
  getInternalConsumptions: (values: {
    include_details: boolean;
    salesman_id?: Id | null;
    date_range: DateRange;
  }) => cloud.get<InternalConsumptions>('salesman/internal_consumption', values),
  // Expects the id of the consumption's document; the salesman does not appear in the path.
  deleteInternalConsumption: (documentId: Id) =>
    cloud.post(path`salesman/internal_consumption/${documentId}/delete`),
});
