/*
 * Checks that opening the cash drawer from the tables' keys is recorded under the salesman even
 * while a print job is running.
 */
import { TablesAction } from '../../core/enums/tables';
import { DevicesService } from '../../devices/devices.service';
import { tillsBesideSimulator } from '../../../../simulator/tills/till.ts';
import { TablesConfiguration } from './tables-configuration';
import { TablesLoader } from './tables-loader';
import { TablesState } from './tables-state';
import { ZoneActions } from './zone-actions';

const tills = tillsBesideSimulator();

it('writes down who opens the drawer beside the tables, though a receipt still prints', async () => {
  tills.control.change({ company: 'FAROIS', config: { pos_save_salesman_actions: true } });
  const till = await tills.reception([TablesState, TablesLoader, TablesConfiguration, ZoneActions]);
  tills.control.keepShopPace();
  // Left running on purpose, so the drawer is asked for in the middle of it; it is awaited at the
  // end so that nothing outlives the test.
  const printed = till.get(DevicesService).print('Total', { noCashDrawer: true });
  await till.get(ZoneActions).run(TablesAction.open_cash_drawer);
  expect(tills.control.station().syncData.records).toMatchObject([{ type: 'salesman_open_cash_drawer' }]);
  await printed;
});
