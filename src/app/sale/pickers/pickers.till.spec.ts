import type { ListRow } from '../../components/lists/rows/list-item';
import { ListsService } from '../../components/lists/lists.service';
import type { ProductInfo } from '../../core/records/product.model';
import { SalePickersService } from './sale-pickers.service';
import { tillsBesideSimulator } from '../../../../simulator/tills/till.ts';

const tills = tillsBesideSimulator();

it('gives a size and colour without a price of its own none, so that the product keeps its price', async () => {
  // An operator who takes the last row.
  const pick = async ({ items }: { items: ListRow[] }) => ({ _item: items.at(-1) });
  const till = await tills.counter([{ provide: ListsService, useValue: { pick } }]);
  const variants = [
    { value: 1, size: 4, _size: 'M', color: 7, _color: 'Azul', unit_price_tax_inc: 12 },
    { value: 2, size: 5, _size: 'L', color: 7, _color: 'Azul' },
  ];
  const choose = (colors: object[]) =>
    till
      .get(SalePickersService)
      .pickerSizesColors({ colors } as unknown as ProductInfo, 'unit_price_tax_inc');
  expect(await choose(variants.slice(0, 1))).toMatchObject({ size_id: 4, price: 12 });
  expect(await choose(variants)).toMatchObject({ size_id: 5, price: null });
});
