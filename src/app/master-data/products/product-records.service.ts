import { inject, Injectable } from '@angular/core';
import { FormsService } from '../../components/forms/forms.service';
import { ListsService } from '../../components/lists/lists.service';
import { SelectorsService } from '../../components/pickers/selectors.service';
import { isCancelled } from '../../core/cancelled';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import type { Id, Values } from '../../core/api-routes/cloud-requests';
import { HandlersService } from '../../core/events/handlers.service';
import { html } from '../../core/formats/markup.rules';
import { RendersService } from '../../core/formats/renders.service';
import { failureText, isRefused } from '../../core/http/failure.rules';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { Product } from '../../core/records/product.model';
import type { ServerForm } from '../../core/records/server-form.model';
import { PermissionsService } from '../../core/rights/permissions.service';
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

/**
 * Makes, changes and deletes products. Every change is told on `productsSubject`, with the product's id or, when it
 * has gone, without.
 */
@Injectable({ providedIn: 'root' })
export class ProductRecordsService {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly forms = inject(FormsService);
  private readonly handlers = inject(HandlersService);
  private readonly lists = inject(ListsService);
  private readonly loaders = inject(LoadersService);
  private readonly messages = inject(ProductMessagesService);
  private readonly permissions = inject(PermissionsService);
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
    return this.openForm(null, {
      get: () => this.apiRoutes.getAddProduct({ code, family, sub_family: family ? subFamily : null }),
      post: (values) => this.apiRoutes.addProduct(values),
    });
  }

  showUpdateProductModal(id: Id, tab?: 'tab-taxes'): Promise<Product> {
    return this.openForm(
      id,
      {
        get: () => this.apiRoutes.getUpdateProduct(id),
        post: (values) => this.apiRoutes.updateProduct(id, values),
      },
      tab,
    );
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
  async confirmDeleteProduct(id: Id): Promise<void> {
    const isSure = await this.loaders.confirmActionAlert(
      'Confirma Remover o Produto?',
      'Ao confirmar, o produto será eliminado e não poderá ser recuperado. ' +
        'Caso já tenha criado movimentos ou vendas com este produto, será dado um erro na operação.',
    );
    if (!isSure) return;
    try {
      await this.loaders.showWhile('A Apagar Produto...<br>Por Favor Aguarde', () =>
        this.apiRoutes.deleteProduct(id),
      );
    } catch (error) {
      if (!isRefused(error)) return this.loaders.handleLoadingMessageError('Apagar Produto', error);
      const disables = await this.loaders.confirmActionAlert(
        'Não foi possível apagar o produto',
        'Não foi possível apagar o produto, contudo poderá desactivá-lo.<br>' +
          'Desactivar o produto fará com que este não seja mostrado nem possa ser usado em vendas.<br><br>' +
          'Se o produto movimentar stock, certifique-se que o stock do produto está a zero antes de o desactivar!',
      );
      if (disables) await this.disable(() => this.apiRoutes.deleteProduct(id, true));
      return;
    }
    this.handlers.productsSubject.next(null);
  }

  async confirmDisableProduct(id: Id, obsolete = false): Promise<void> {
    const isSure = await this.loaders.confirmActionAlert(
      'Confirma desactivação do Produto?',
      obsolete
        ? '<b>O Produto não pode actualmente ser desactivado por ainda ter existência em stock</b><br><br>' +
            (this.settings.posHideObsoleteProducts
              ? 'Em vez disso, o produto será marcado como obsoleto e excluída a sua utilização em POS.'
              : 'Em vez disso, o produto será marcado como obsoleto e a sua utilização em documentos ficará limitada apenas a Documentos de Venda.')
        : 'Ao confirmar, o produto será descativado e não poderá mais ser usado em documentos.',
    );
    if (!isSure) return;
    await this.disable(() =>
      obsolete
        ? this.apiRoutes.updateProduct(id, { is_obsolete: true })
        : this.apiRoutes.deleteProduct(id, true),
    );
  }

  private async disable(request: () => Promise<unknown>): Promise<void> {
    try {
      await this.loaders.showWhile('A Desactivar Produto...<br>Por Favor Aguarde', request);
    } catch (error) {
      return this.loaders.handleLoadingMessageError('Desactivar Produto', error);
    }
    this.handlers.productsSubject.next(null);
  }

  private async openForm(
    pk: Id | null,
    { get, post }: { get: () => Promise<ServerForm>; post: (values: Values) => Promise<Product> },
    tab?: string,
  ): Promise<Product> {
    const use = this.formSettings();
    const { watched, endpoints } = productChanges(use, !pk);
    const saved = await this.forms.openServerForm({
      title: pk ? 'Editar Produto' : 'Novo Produto',
      preparing: 'Preparar Ficha de Produto',
      saving: pk ? 'Actualizar Produto' : 'Criar Novo Produto',
      pk,
      tabs: productTabs(use),
      tab,
      focusField: 'description',
      sections: (instance) => productSections(instance, use),
      onChange: watched,
      onChangeEndpoints: endpoints,
      fieldButtonClick: (id, dialog) => {
        if (pk && id === SHOW_MESSAGES) void this.messages.selectProductMessage(pk, () => dialog.close());
      },
      get,
      post,
    });
    this.handlers.productsSubject.next(saved.id);
    return saved;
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
