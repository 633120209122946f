import { inject, Injectable } from '@angular/core';
import { ListsService } from '../../components/lists/lists.service';
import { SelectorsService } from '../../components/pickers/selectors.service';
import type { RecordKind } from '../../components/records/record-kind';
import { RecordsService } from '../../components/records/records.service';
import { isCancelled } from '../../core/cancelled';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import type { Id } from '../../core/api-routes/cloud-requests';
import { html } from '../../core/formats/markup.rules';
import { RendersService } from '../../core/formats/renders.service';
import { failureText } from '../../core/http/failure.rules';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { Product } from '../../core/records/product.model';
import { PermissionsService } from '../../core/rights/permissions.service';
import { RecordChanges } from '../../core/session/record-changes.service';
import { Settings } from '../../core/session/settings';
import { isSameId } from '../../core/utils/values.rules';
import { type ProductAction, productActions } from './product-actions.rules';
import {
  productChanges,
  type ProductFormSettings,
  productSections,
  productTabs,
  SHOW_MESSAGES,
} from './product-form.rules';
import { ProductMessagesService } from './product-messages.service';

const DISABLING = 'Desactivar Produto';

/** Makes, changes and deletes products. */
@Injectable({ providedIn: 'root' })
export class ProductRecordsService {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly changes = inject(RecordChanges);
  private readonly lists = inject(ListsService);
  private readonly loaders = inject(LoadersService);
  private readonly messages = inject(ProductMessagesService);
  private readonly permissions = inject(PermissionsService);
  private readonly records = inject(RecordsService);
  private readonly renders = inject(RendersService);
  private readonly selectors = inject(SelectorsService);
  private readonly settings = inject(Settings);

  /** Asks what to do with a product; the caller does it. */
  async openProductActions(product: Product): Promise<ProductAction> {
    const { permissions, settings } = this;
    const actions = productActions(product, {
      canChange: permissions.hasPermissionChangeProduct(),
      canDelete: permissions.hasPermissionDeleteProduct(),
      canViewPrices: permissions.hasPermissionProductPrices(),
      canViewStocks: settings.useStockManagement && permissions.hasPermissionProductStocks(),
      canChangeTerminal: permissions.hasPermissionChangeTerminal(),
      isFavourite: settings.terminalMobileFavourites.includes(product.code),
    });
    if (actions.length) return this.selectors.openSelectOptionModal(actions);
    return this.loaders.refuse(
      'Não tem Permissões de Acesso ao Produto!',
      'O seu nível de acesso não lhe permite aceder às opções de configuração do produto seleccionado.<br><br>' +
        'Por favor contacte o seu administrador para mais informação.',
    );
  }

  showAddProductModal(code?: string | null, family?: Id | null, subFamily?: Id | null): Promise<Product> {
    return this.records.create(this.product(), { code, family, sub_family: family ? subFamily : null });
  }

  showUpdateProductModal(id: Id, tab?: 'tab-taxes'): Promise<Product> {
    return this.records.edit(this.product(), id, tab);
  }

  async showProductStocks({ id, code, short_description }: Product): Promise<void> {
    const wait = this.loaders.presentLoadingMessage('Stocks por Armazém');
    try {
      const { product, physical_qty = 0, warehouses } = await this.apiRoutes.getProductStock(id);
      const quantity = (value = 0) => this.renders.renderFormatQuantity(value);
      this.lists.open({
        title: 'Stocks por Armazém',
        subTitle: html`${product}`,
        hideSearch: true,
        tappable: false,
        items: [
          {
            type: 'header',
            title: 'Stock Global',
            subTitle: quantity(physical_qty),
            subTitleColor: physical_qty <= 0 ? 'danger' : 'secondary',
          },
          ...warehouses.map((warehouse) => ({
            title: html`${warehouse.description}`,
            subTitle: `Em Stock ${quantity(warehouse.physical_qty)}`,
            value: `Encomendada ${quantity(warehouse.cust_ordered_qty)}`,
            active: isSameId(warehouse.id, this.settings.defaultWarehouseId),
          })),
        ],
      });
    } catch (error) {
      const reason = html`${code}: ${short_description} - ${failureText(error)}`;
      this.loaders.handleLoadingMessageError('Carregar Stocks', isCancelled(error) ? error : reason);
    } finally {
      wait.hide();
    }
  }

  /** A product that has been sold can't be deleted: then it may be taken out of use instead. */
  confirmDeleteProduct(id: Id): Promise<true> {
    return this.records.remove(this.product(), id);
  }

  confirmDisableProduct(id: Id, obsolete = false): Promise<true> {
    const { apiRoutes, settings } = this;
    const text = obsolete
      ? '<b>O Produto não pode actualmente ser desactivado por ainda ter existência em stock</b><br><br>' +
        (settings.posHideObsoleteProducts
          ? 'Em vez disso, o produto será marcado como obsoleto e excluída a sua utilização em POS.'
          : 'Em vez disso, o produto será marcado como obsoleto e a sua utilização em documentos ficará limitada apenas a Documentos de Venda.')
      : 'Ao confirmar, o produto será descativado e não poderá mais ser usado em documentos.';
    return this.records.change(this.product(), id, {
      ask: { title: 'Confirma desactivação do Produto?', text },
      action: DISABLING,
      send: obsolete
        ? () => apiRoutes.updateProduct(id, { is_obsolete: true })
        : () => apiRoutes.deleteProduct(id, true),
    });
  }

  private product(): RecordKind<Product> {
    const { apiRoutes } = this;
    const use = this.formSettings();
    return {
      tabs: productTabs(use),
      focusField: 'description',
      sections: (instance) => productSections(instance, use),
      watched: (isNew) => productChanges(use, isNew),
      create: {
        title: 'Novo Produto',
        preparing: 'Preparar Ficha de Produto',
        saving: 'Criar Novo Produto',
        get: apiRoutes.getAddProduct,
        post: apiRoutes.addProduct,
      },
      edit: {
        title: 'Editar Produto',
        preparing: 'Preparar Ficha de Produto',
        saving: 'Actualizar Produto',
        get: apiRoutes.getUpdateProduct,
        post: apiRoutes.updateProduct,
      },
      leadsTo: { field: SHOW_MESSAGES, open: (id) => this.messages.selectProductMessage(id) },
      remove: {
        ask: {
          title: 'Confirma Remover o Produto?',
          text:
            'Ao confirmar, o produto será eliminado e não poderá ser recuperado. ' +
            'Caso já tenha criado movimentos ou vendas com este produto, será dado um erro na operação.',
        },
        action: 'Apagar Produto',
        send: (id) => apiRoutes.deleteProduct(id),
        otherwise: {
          ask: {
            title: 'Não foi possível apagar o produto',
            text:
              'Não foi possível apagar o produto, contudo poderá desactivá-lo.<br>' +
              'Desactivar o produto fará com que este não seja mostrado nem possa ser usado em vendas.<br><br>' +
              'Se o produto movimentar stock, certifique-se que o stock do produto está a zero antes de o desactivar!',
          },
          action: DISABLING,
          send: (id) => apiRoutes.deleteProduct(id, true),
        },
      },
      tells: (id) => this.changes.tell('products', id),
    };
  }

  private formSettings(): ProductFormSettings {
    const { settings } = this;
    return {
      sendsOrders: settings.isPosBillingSystemTables && settings.posUseOrders,
      useStockManagement: settings.useStockManagement,
      useTickets: settings.useTickets,
      useSecondaryVatTax: settings.useSecondaryVatTax,
      useLongDescription: settings.useLongDescription,
      isVatExempt: settings.isVatExempt,
      priceLines: settings.priceLines,
    };
  }
}
