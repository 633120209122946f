import { section } from '../components/section/section';
import { OtherTablesPosDetailsPage } from './other-tables-pos-details.page';

export const otherTablesRoutes = section({
  name: 'other-tables',
  title: 'Outras Tabelas',
  page: OtherTablesPosDetailsPage,
  start: ['customers'],
  menu: [
    {
      id: 'customers',
      title: 'Clientes',
      icon: 'people-outline',
      when: ({ rights }) => rights.hasPermissionCustomers(),
    },
    {
      id: 'products',
      title: 'Produtos',
      icon: 'cube-outline',
      when: ({ rights }) => rights.hasPermissionProducts(),
    },
    {
      id: 'families',
      title: 'Famílias e Sub-Famílias',
      icon: 'folder-outline',
      when: ({ rights }) => rights.hasPermissionFamilies(),
    },
  ],
});
