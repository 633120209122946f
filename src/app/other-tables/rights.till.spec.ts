/*
 * Checks at simulated tills that operators who lack a right are not offered the matching action,
 * or are refused when they try it. `offers` pairs each action's id with the right it depends on
 * and gets a function that reads the ids from a till; `refuses` pairs a right with the message
 * expected.
 */
import { choicesOf, tillsWithoutRights } from '../../../simulator/tills/rights.ts';
import type { Till } from '../../../simulator/tills/till.ts';
import { CustomersTable } from './customers-table';
import { FamilyProductsService } from './family-products.service';
import { ProductsTable } from './products-table';

const { offers, refuses } = tillsWithoutRights();

/**
 * Reads the ids from `view()` itself, so no list has to be drawn.
 */
const newOnes = (table: typeof CustomersTable | typeof ProductsTable) => (till: Till) =>
  till
    .get<CustomersTable | ProductsTable>(table)
    .view()
    .actions!.map(({ id }) => id);
offers('customers', { 'add-customer': 'hasPermissionNewCustomer' }, newOnes(CustomersTable));
offers('products', { 'add-product': 'hasPermissionNewProduct' }, newOnes(ProductsTable));
offers(
  'customer',
  { change: 'hasPermissionChangeCustomer', delete: 'hasPermissionDeleteCustomer' },
  choicesOf((till) => till.get(CustomersTable).open({ item: 2, _item: { id: 2, customer_name: '' } })),
);

/**
 * Enough of a record for both moves, which differ just in `kind`.
 */
const record = { id: 1, description: '' };
refuses('hasPermissionChangeFamily', 'Não tem Permissões para alterar Famílias!', (till) =>
  till.get(FamilyProductsService).move({ kind: 'family', record }),
);
refuses('hasPermissionChangeSubFamily', 'Não tem Permissões para alterar Sub-Famílias!', (till) =>
  till.get(FamilyProductsService).move({ kind: 'sub_family', record }),
);
