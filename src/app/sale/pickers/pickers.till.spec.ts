/*
 * Checks that choosing a size and colour gives the variant's own price as a number, or null when
 * it has none, with a list whose last row is taken at once.
 */
import type { ListRow } from '../../components/lists/rows/list-item';
import { ListsService } from '../../components/lists/lists.service';
import type { ProductInfo } from '../../core/records/product.model';
import { SalePickersService } from './sale-pickers.service';
import { tillsBesideSimulator } from '../../../../simulator/tills/till.ts';

const tills = tillsBesideSimulator();

it.each<[string, object, number | null]>([
  ['its own price', { unit_price_tax_inc: 12 }, 12],
  ['one in thousands, where money has no cents', { unit_price_tax_inc: '1.650 $' }, 1650],
  ['none, so that the product keeps its price', {}, null],
])('gives a size and colour %s', async (_what, itsPrice, price) => {
  // Without decimals the dot in '1.650 $' separates thousands, so the price is read as 1650 and
  // not 1.65.
  tills.control.change({ config: { currency__num_decimals: 0, currency__num_decimals_stk: 0 } });
  // An operator who takes the last row.
  const pick = async ({ items }: { items: ListRow[] }) => ({ _item: items.at(-1) });
  // The picker puts a heading before the rows, so the last item is the one variant, not the
  // heading.
  const till = await tills.counter([{ provide: ListsService, useValue: { pick } }]);
  const info = { colors: [{ value: 1, size: 4, _size: 'M', color: 7, _color: 'Azul', ...itsPrice }] };
  const chosen = till
    .get(SalePickersService)
    .pickerSizesColors(info as unknown as ProductInfo, 'unit_price_tax_inc');
  expect(await chosen).toMatchObject({ size_id: 4, price });
});
