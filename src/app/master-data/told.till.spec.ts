/*
 * Deletes a record through each listed service and checks that whoever subscribed to that kind in
 * `RecordChanges` hears of it. The subscription is made before the deletion starts, and the
 * deletion goes on only once its alert is answered.
 */
import { type Till, tillsBesideSimulator } from '../../../simulator/tills/till.ts';
import { type ChangedRecords, RecordChanges } from '../core/session/record-changes.service';
import { CustomersService } from './customers/customers.service';
import { FamiliesService } from './families/families.service';
import { ProductRecordsService } from './products/product-records.service';
import { SalesmenService } from './salesmen/salesmen.service';
import { TicketRecordsService } from './tickets/ticket-records.service';

const tills = tillsBesideSimulator();

// Families and subfamilies have paths of their own but tell the same kind, so 'families' stands
// here twice.
it.each<[ChangedRecords, path: string, remove: (till: Till) => Promise<true>]>([
  ['customers', 'customer/', (till) => till.get(CustomersService).confirmDeleteCustomer(1)],
  ['products', 'product/', (till) => till.get(ProductRecordsService).confirmDeleteProduct(1)],
  ['families', 'family/', (till) => till.get(FamiliesService).confirmDeleteFamily(1)],
  ['families', 'sub_family/', (till) => till.get(FamiliesService).confirmDeleteSubFamily(1)],
  ['salesmen', 'salesman/', (till) => till.get(SalesmenService).askDeleteSalesman(1)],
  ['tickets', 'tickets/', (till) => till.get(TicketRecordsService).askDeleteTicketUser('9001')],
])('whoever shows %s hears when one is deleted by %s', async (kind, path, remove) => {
  const till = await tills.counter();
  // With status 200 the prepared answer is a success, so the outcome doesn't depend on whether the
  // record may be deleted.
  tills.control.refuse(path, 200, {});
  const heard = vi.fn();
  till.get(RecordChanges).of(kind).subscribe(heard);
  const removed = remove(till);
  // The question has to be open before it can be answered.
  await vi.waitFor(() => expect(till.alert).toBeTruthy());
  till.answer();
  await removed;
  await vi.waitFor(() => expect(heard).toHaveBeenCalledOnce());
});
