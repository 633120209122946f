import { Cancelled } from '../core/cancelled';
import { type Till, tillsBesideSimulator } from '../../../simulator/tills/till.ts';
import { CustomersService } from './customers/customers.service';
import { FamiliesService } from './families/families.service';
import { ProductImagesService } from './products/product-images.service';
import { ProductRecordsService } from './products/product-records.service';
import { TerminalFavouritesService } from './products/terminal-favourites.service';
import { SalesmenService } from './salesmen/salesmen.service';

const tills = tillsBesideSimulator();
const products = (till: Till) => till.get(ProductRecordsService);
const families = (till: Till) => till.get(FamiliesService);
const customers = (till: Till) => till.get(CustomersService);
const salesmen = (till: Till) => till.get(SalesmenService);

it.each<[right: string, deed: string, work: (till: Till) => Promise<unknown>]>([
  ['products:add', 'criar Novos Produtos', (till) => products(till).showAddProductModal()],
  ['products:delete', 'apagar Produtos', (till) => products(till).confirmDeleteProduct(1)],
  ['products:change', 'alterar Produtos', (till) => products(till).confirmDisableProduct(1)],
  [
    'products:change',
    'alterar Produtos',
    (till) => till.get(ProductImagesService).openProductImageOptions(9001),
  ],
  ['families:add', 'criar Novas Famílias', (till) => families(till).showAddFamilyModal()],
  ['families:delete', 'apagar Famílias', (till) => families(till).confirmDeleteFamily(1)],
  ['sub_families:add', 'criar Novas Sub-Famílias', (till) => families(till).showAddSubFamilyModal()],
  ['sub_families:delete', 'apagar Sub-Famílias', (till) => families(till).confirmDeleteSubFamily(1)],
  ['customers:add', 'criar Novos Clientes', (till) => customers(till).showAddCustomerModal()],
  ['customers:delete', 'apagar Clientes', (till) => customers(till).confirmDeleteCustomer(2)],
  ['salesmen:add', 'criar Novos Vendedores', (till) => salesmen(till).showAddSalesmanModal()],
  ['salesmen:delete', 'apagar Vendedores', (till) => salesmen(till).askDeleteSalesman(1)],
  [
    'terminals:change',
    'alterar os Favoritos deste Terminal',
    (till) => till.get(TerminalFavouritesService).addTerminalFavourite('NEW'),
  ],
])('without "%s" somebody reads that he may not: %s', async (right, deed, work) => {
  tills.control.change({ withoutRights: [right] });
  const till = await tills.counter();
  const before = tills.control.requests().length;
  const done = work(till);
  await vi.waitFor(() => expect(till.alert).toBe(`Não tem Permissões para ${deed}!`));
  till.answer();
  await expect(done).rejects.toBeInstanceOf(Cancelled);
  expect(tills.control.requests()).toHaveLength(before);
});
