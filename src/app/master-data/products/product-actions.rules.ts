/*
 * Decides which actions a product offers, from the product's state and the rights passed in. It
 * reads no service, so the caller has to work out the rights first. The result keeps the order of
 * the table below.
 */
import { offered } from '../../components/menus/menu.rules';
import type { SelectOption } from '../../components/pickers/select-option';
import { ProductType } from '../../core/enums';
import type { Product } from '../../core/records/product.model';

/**
 * These values are also the keys of the handler table in the actions service, so a new one needs a
 * handler there before the code compiles.
 */
export type ProductAction =
  | 'view-product'
  | 'view-prices'
  | 'view-stocks'
  | 'edit-menu'
  | 'edit-photo-image'
  | 'remove-favourite'
  | 'add-favourite'
  | 'delete-product'
  | 'disable-product'
  | 'obsolete-product';

export interface ProductRights {
  canChange: boolean;
  canDelete: boolean;
  canViewPrices: boolean;
  canViewStocks: boolean;
  canChangeTerminal: boolean;
  isFavourite: boolean;
}

/** What somebody with these rights may do with a product. */
export function productActions(product: Product, may: ProductRights): SelectOption<ProductAction>[] {
  // Needs both the operator's right and the product's own permission to be deleted; a missing flag
  // counts as no.
  const deletes = may.canDelete && !!product.can_delete;
  // Only looked at when deleting isn't on offer, so the two never appear together. With
  // can_disable false the product can still be made obsolete, unless it is so already: can_disable
  // false and is_obsolete true offers neither.
  const disables = !deletes && may.canChange && (!!product.can_disable || !product.is_obsolete);
  return offered<SelectOption<ProductAction>>([
    { when: may.canChange, value: 'view-product', text: 'Editar Produto', icon: 'create-outline' },
    { when: may.canViewPrices, value: 'view-prices', text: 'Linhas de Preços', icon: 'pricetag-outline' },
    {
      when: !!product.do_stock_management && may.canViewStocks,
      value: 'view-stocks',
      text: 'Stocks',
      icon: 'cube-outline',
    },
    {
      when: product.product_type === ProductType.menu,
      value: 'edit-menu',
      text: 'Editar Menu',
      icon: 'list-outline',
    },
    { when: may.canChange, value: 'edit-photo-image', text: 'Editar Imagem', icon: 'image-outline' },
    {
      when: may.canChangeTerminal && may.isFavourite,
      value: 'remove-favourite',
      text: 'Remover dos Favoritos',
      icon: 'star-outline',
      iconColor: 'danger',
    },
    {
      when: may.canChangeTerminal && !may.isFavourite,
      value: 'add-favourite',
      text: 'Adicionar aos Favoritos',
      icon: 'star-outline',
      iconColor: 'warning',
    },
    {
      when: deletes,
      value: 'delete-product',
      text: 'Apagar Produto',
      icon: 'trash-outline',
      color: 'danger',
    },
    {
      when: disables,
      value: product.can_disable ? 'disable-product' : 'obsolete-product',
      text: 'Desactivar Produto',
      icon: 'ban-outline',
      color: 'danger',
    },
  ]).map((action) => ({ ...action, size: 4 }));
}
