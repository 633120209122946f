/*
 * Closes the day in the cloud service's tables while a till is running, and checks that the till
 * then refuses to make an offline document and stores none.
 */
import { DocumentNature } from '../core/enums/documents';
import { ExpiredSessionService } from '../core/session/expired-session.service';
import { aLine, aPayment, aSale } from '../../testing/a-sale';
import { tillsBesideSimulator } from '../../../simulator/tills/till.ts';
import { SaleOfflineService } from './sale-offline.service';

const tills = tillsBesideSimulator();

it('makes no document in a day that another computer has closed, however busy the cloud service is', async () => {
  tills.control.sellOffline();
  const till = await tills.reception();
  const explained = vi.spyOn(till.get(ExpiredSessionService), 'explain').mockResolvedValue(false);
  // Changed behind the till's back, after it has started, as another computer would do it.
  for (const session of tills.control.world.company('FAROIS')!.sessions) session.isOpen = false;
  tills.control.keepShopPace();
  const sale = aSale({
    document_nature: DocumentNature.simplified_invoice,
    details: [aLine({ code: 'CAFE', line_unit_value: 0.8 })],
    payments: [aPayment({ amount_received_currency: 0.8 })],
  });
  const offline = till.get(SaleOfflineService);
  // Makes sure that the sale would really go the offline way; otherwise the rejection below would
  // say little.
  expect(await offline.takesOver(sale)).toBe(true);
  await expect(offline.generateOfflineSale(sale)).rejects.toThrow();
  expect(explained).toHaveBeenCalled();
  // Nothing half made may stay with the agent.
  expect(tills.control.station().offlineSales.records).toEqual([]);
});
