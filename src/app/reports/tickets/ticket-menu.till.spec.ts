/*
 * Runs the receipt menu against a simulated till, once per layout, and posts a request with fresh
 * parameters for every offered report that has no action of its own. The test passes when the
 * number of offered entries is right and none of the posts rejects.
 */
import { tillsBesideSimulator } from '../../../../simulator/tills/till';
import { MenusService } from '../../components/menus/menus.service';
import { offeredItems } from '../../components/section/section.rules';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import { PosLayoutMode } from '../../core/enums';
import { Settings } from '../../core/session/settings';
import { TICKET_MENU } from './ticket-menu';
import { freshParameters } from './ticket-parameters.rules';

const tills = tillsBesideSimulator();

it.each([
  ['a shop', PosLayoutMode.touch, 17],
  ['a restaurant', PosLayoutMode.restaurant, 27],
])('has the cloud service make every report that it offers to %s', async (_where, pos_layout_mode, count) => {
  tills.control.change({
    company: 'FAROIS',
    config: { day_print_rest_stats: true },
    terminal: { pos_layout_mode },
  });
  const till = await tills.reception();
  const { context } = till.get(MenusService);
  // Headers carry no id and drop out here. A shop keeps 2 till summaries and 15 reports, 17 in
  // all; a restaurant adds 2 summaries and 8 reports, which makes 27.
  const offered = offeredItems(TICKET_MENU, context, undefined).filter(({ id }) => id);
  expect(offered).toHaveLength(count);
  for (const { id } of offered.filter(({ act }) => !act))
    await till
      .get(ApiRoutesService)
      .postReportTicket(freshParameters(id!, till.get(Settings).todayStr), true);
});
