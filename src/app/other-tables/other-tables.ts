/*
 * Builds the typed list of extra tables that a menu can offer, each entry joining a table class to
 * its id, texts, icon and a condition on the rights. `entry` checks the class against its own row
 * type and then widens that type to `object`, so that tables of different rows fit in one array.
 */
import type { Type } from '@angular/core';
import type { SectionItem } from '../components/section/section.rules';
import { CustomersTable } from './customers-table';
import { FamiliesTable } from './families-table';
import type { OtherTable } from './other-table';
import { ProductsTable } from './products-table';

/** An entry of the menu, and the table behind it, which gets back the rows that it has given. */
const entry = <Row extends object>(
  table: Type<OtherTable<Row>>,
  item: SectionItem & { id: string },
): typeof item & { table: Type<OtherTable<object>> } => ({
  ...item,
  table: table as Type<unknown> as Type<OtherTable<object>>,
});

export const OTHER_TABLES = [
  entry(CustomersTable, {
    id: 'customers',
    title: 'Clientes',
    icon: 'people-outline',
    // A function, so the right is asked when `when` is called, not when this list is loaded.
    when: ({ rights }) => rights.hasPermissionCustomers(),
  }),
  entry(ProductsTable, {
    id: 'products',
    title: 'Produtos',
    icon: 'cube-outline',
    when: ({ rights }) => rights.hasPermissionProducts(),
  }),
  entry(FamiliesTable, {
    id: 'families',
    title: 'Famílias e Sub-Famílias',
    icon: 'folder-outline',
    when: ({ rights }) => rights.hasPermissionFamilies(),
  }),
];
