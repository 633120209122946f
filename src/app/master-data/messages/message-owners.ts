import type { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import type { MessageOwner } from '../../core/records/order-message.model';
import type { PermissionsService } from '../../core/rights/permissions.service';
import type { ChangedRecords } from '../../core/session/record-changes.service';

interface Owner {
  /** "do Produto", "ao Produto", "a Produto": as the dialogs name it in full … */
  of: string;
  to: string;
  linkedTo: string;
  /** … and in short, where it stands beside its own messages. */
  ofIt: string;
  toIt: string;
  it: string;
  /** Key of its requests: `getProductMessages`. */
  requests: 'Product' | 'Family' | 'SubFamily' | 'OrderGroup';
  changes: ChangedRecords;
  mayChange: (permissions: PermissionsService) => boolean;
}

/** What messages to the kitchen can be linked to. */
export const MESSAGE_OWNERS: Record<MessageOwner, Owner> = {
  product: {
    of: 'do Produto',
    to: 'ao Produto',
    linkedTo: 'a Produto',
    ofIt: 'do Produto',
    toIt: 'ao Produto',
    it: 'O Produto',
    requests: 'Product',
    changes: 'products',
    mayChange: (permissions) => permissions.hasPermissionChangeProduct(),
  },
  family: {
    of: 'da Família de Produtos',
    to: 'à Família de Produtos',
    linkedTo: 'a Família de Produtos',
    ofIt: 'da Família',
    toIt: 'à Família',
    it: 'A Família',
    requests: 'Family',
    changes: 'families',
    mayChange: (permissions) => permissions.hasPermissionChangeFamily(),
  },
  sub_family: {
    of: 'da Sub-Família de Produtos',
    to: 'à Sub-Família de Produtos',
    linkedTo: 'a Sub-Família de Produtos',
    ofIt: 'da Sub-Família',
    toIt: 'à Sub-Família',
    it: 'A Sub-Família',
    requests: 'SubFamily',
    changes: 'families',
    mayChange: (permissions) => permissions.hasPermissionChangeSubFamily(),
  },
  order_group: {
    of: 'do Grupo de Pedidos',
    to: 'ao Grupo de Pedidos',
    linkedTo: 'a Grupo de Pedidos',
    ofIt: 'do Grupo de Pedidos',
    toIt: 'ao Grupo',
    it: 'O Grupo de Pedidos',
    requests: 'OrderGroup',
    changes: 'kitchen',
    mayChange: () => true,
  },
};

/** The four requests that each of them has. */
export const messageRequests = (api: ApiRoutesService, { requests }: Pick<Owner, 'requests'>) => ({
  list: api[`get${requests}Messages`],
  prepare: api[`getAdd${requests}Message`],
  link: api[`add${requests}Message`],
  unlink: api[`delete${requests}Message`],
});
