/*
 * Checks on simulated tills what operators may see and do in master data when they lack a
 * permission. `offers` ties entries of a form, list or dialog to the permission that each one
 * depends on, while `refuses` ties a permission to a message and to the call that must bring it
 * up. The helpers in between start such a call and reduce what it opens to plain ids or texts,
 * partly by spying on the service that would show it.
 */
import type { Till } from '../../../simulator/tills/till.ts';
import { choicesOf, tillsWithoutRights } from '../../../simulator/tills/rights.ts';
import { FormsService } from '../components/forms/forms.service';
import { ListsService } from '../components/lists/lists.service';
import { Cancelled, dropCancelled } from '../core/cancelled';
import type { DialogHandle } from '../core/overlays/dialogs.service';
import { LibraryService } from '../sale/library/library.service';
import { TouchMasterDataService } from '../sale-view/product-grid/touch-master-data.service';
import { CustomersService } from './customers/customers.service';
import { FamiliesService } from './families/families.service';
import { MenuEditorService } from './products/menu-editor.service';
import { ProductActionsService } from './products/product-actions.service';
import { ProductImagesService } from './products/product-images.service';
import { ProductRecordsService } from './products/product-records.service';
import { TerminalFavouritesService } from './products/terminal-favourites.service';
import { SalesmenService } from './salesmen/salesmen.service';

/**
 * `TouchMasterDataService` is provided here because `hold` asks the till for it.
 */
const { tills, offers, refuses } = tillsWithoutRights({ providers: [TouchMasterDataService] });
/**
 * These four fetch the service from the till they are given, so a test can't end up with the
 * service of another till.
 */
const products = (till: Till) => till.get(ProductRecordsService);
const families = (till: Till) => till.get(FamiliesService);
const customers = (till: Till) => till.get(CustomersService);
const salesmen = (till: Till) => till.get(SalesmenService);

offers(
  'product',
  { 'view-prices': 'hasPermissionProductPrices', 'view-stocks': 'hasPermissionProductStocks' },
  choicesOf((till) => {
    const { products } = tills.control.world.company('MARE')!.tables;
    // The product has to manage stock, as 'view-stocks' is one of the two entries under test.
    const { id } = products.find(({ do_stock_management }) => do_stock_management)!;
    return till.get(ProductActionsService).openProductActions({ id, short_description: '' });
  }),
);

/** The fields of the form that opens, as far as they can be changed. */
const changeable = (work: (till: Till) => Promise<unknown>) => async (till: Till) => {
  // No form comes up: the spy notes what it was to show and rejects as if the operator had
  // cancelled, which the next line absorbs.
  const open = vi.spyOn(till.get(FormsService), 'open').mockRejectedValue(new Cancelled());
  await work(till).catch(dropCancelled);
  // Needs the form to have been asked for. If the work stops earlier, `lastCall` is undefined and
  // the test fails here.
  const fields = open.mock.lastCall![0].fields.flatMap((section) => section.fields);
  return fields.filter(({ readonly }) => !readonly).map(({ id }) => id);
};
// Without the right the form is still expected to open, but with the name not open to change. One
// field stands for the rest of the form.
offers(
  'a customer',
  { customer_name: 'hasPermissionChangeCustomer' },
  changeable((till) => customers(till).showUpdateCustomerModal(2)),
);
// The right to change prices is a separate one; this looks at the description alone.
offers(
  'a product',
  { description: 'hasPermissionChangeProduct' },
  changeable((till) => products(till).showUpdateProductModal(1)),
);
offers(
  'a salesman',
  { salesman_name: 'hasPermissionChangeSalesman' },
  changeable((till) => salesmen(till).showUpdateSalesmanModal(1)),
);
// The levels of a menu have no right of their own: adding and deleting them both come under
// changing the product.
offers(
  'a menu',
  { 'Adicionar Nível de Menu': 'hasPermissionChangeProduct', delete: 'hasPermissionChangeProduct' },
  async (till) => {
    const { products } = tills.control.world.company('MARE')!.tables;
    // Takes a product that has at least one level, since deletion shows on the rows and an empty
    // menu has none to show it.
    const menu = products.find(({ menu_levels }) => menu_levels.length)!;
    // `closed` is resolved from the start, so code that waits for the list to close goes on at
    // once.
    const list = { closed: Promise.resolve() } as unknown as DialogHandle;
    const open = vi.spyOn(till.get(ListsService), 'open').mockReturnValue(list);
    await till.get(MenuEditorService).selectMenuLevels(menu.id);
    const { extraButton, items } = open.mock.lastCall![0];
    // Answers in the words of the keys above: the text of the button, and 'delete' if at least one
    // row can be deleted. What isn't offered comes out as undefined or false.
    return [extraButton?.text, items?.some((level) => level.delete) && 'delete'];
  },
);

/**
 * `lacking('apagar Produtos')` gives 'Não tem Permissões para apagar Produtos!'. The last two
 * refusals have a wording of their own and don't use it.
 */
const lacking = (deed: string) => `Não tem Permissões para ${deed}!`;
refuses('hasPermissionNewProduct', lacking('criar Novos Produtos'), (till) =>
  products(till).showAddProductModal(),
);
refuses('hasPermissionDeleteProduct', lacking('apagar Produtos'), (till) =>
  products(till).confirmDeleteProduct(1),
);
// Disabling asks for the right to change, not for the right to delete, because
// `confirmDisableProduct` goes through `change`.
refuses('hasPermissionChangeProduct', lacking('alterar Produtos'), (till) =>
  products(till).confirmDisableProduct(1),
);
// The product's image comes under the same right as its other data.
refuses('hasPermissionChangeProduct', lacking('alterar Produtos'), (till) =>
  till.get(ProductImagesService).openProductImageOptions(9001),
);
refuses('hasPermissionNewFamily', lacking('criar Novas Famílias'), (till) =>
  families(till).showAddFamilyModal(),
);
refuses('hasPermissionDeleteFamily', lacking('apagar Famílias'), (till) =>
  families(till).confirmDeleteFamily(1),
);
// Sub-families have rights apart from those of families, so each deed is checked for both.
refuses('hasPermissionNewSubFamily', lacking('criar Novas Sub-Famílias'), (till) =>
  families(till).showAddSubFamilyModal(),
);
refuses('hasPermissionDeleteSubFamily', lacking('apagar Sub-Famílias'), (till) =>
  families(till).confirmDeleteSubFamily(1),
);
// The code must not be a favourite yet: one that is there already returns before the right is
// checked, and no refusal would come.
refuses('hasPermissionChangeTerminal', lacking('alterar os Favoritos deste Terminal'), (till) =>
  till.get(TerminalFavouritesService).addTerminalFavourite('NEW'),
);
refuses('hasPermissionNewCustomer', lacking('criar Novos Clientes'), (till) =>
  customers(till).showAddCustomerModal(),
);
refuses('hasPermissionDeleteCustomer', lacking('apagar Clientes'), (till) =>
  customers(till).confirmDeleteCustomer(2),
);
refuses('hasPermissionNewSalesman', lacking('criar Novos Vendedores'), (till) =>
  salesmen(till).showAddSalesmanModal(),
);
// `askDeleteSalesman` first checks for the last salesman, with another message. This refusal is
// reached only while that check lets salesman 1 pass.
refuses('hasPermissionDeleteSalesman', lacking('apagar Vendedores'), (till) =>
  salesmen(till).askDeleteSalesman(1),
);

/** A finger is held on the first family that has sub-families, or on the last of those. */
function hold(till: Till, area: 'families' | 'sub-families'): Promise<unknown> {
  // Looks for two or more entries in `sub_families`; a tab with just one is passed over.
  const tab = till
    .get(LibraryService)
    .familiesTabs()
    .find(({ sub_families }) => sub_families.length > 1)!;
  // For a family this is the value of the tab itself, for a sub-family that of the last entry in
  // the same tab.
  const id = area === 'families' ? tab.value : tab.sub_families.at(-1)!.value;
  return till.get(TouchMasterDataService).change({ area, id: String(id) }, { tab, subFamily: null });
}
refuses('hasPermissionChangeFamily', 'Não tem Permissões de Acesso a Famílias!', (till) =>
  hold(till, 'families'),
);
refuses('hasPermissionChangeSubFamily', 'Não tem Permissões de Acesso a Sub-Famílias!', (till) =>
  hold(till, 'sub-families'),
);
