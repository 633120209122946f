/*
 * Runs the forms and questions by which a product is created, edited, deleted or taken out of use.
 * Each public method builds a fresh `RecordKind` with `product()` and passes it to
 * `RecordsService`, which calls back for sections, requests and the notice of change. Deleting and
 * disabling go through the same request, told apart by its second argument, while marking a
 * product as obsolete is an ordinary update.
 */
import { inject, Injectable } from '@angular/core';
import type { RecordKind, RecordRights } from '../../components/records/record-kind';
import { RecordsService } from '../../components/records/records.service';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import type { Id } from '../../core/api-routes/cloud-requests';
import type { Product } from '../../core/records/product.model';
import { PermissionsService } from '../../core/rights/permissions.service';
import { Settings } from '../../core/session/settings';
import { productChanges, type ProductFormSettings, productSections, productTabs } from './product-form.rules';
import { SHOW_MESSAGES } from '../messages/linked-messages.rules';
import { LinkedMessagesService } from '../messages/linked-messages.service';

/**
 * Names the action both when disabling is chosen directly and when it is offered after a deletion
 * that failed.
 */
const DISABLING = 'Desactivar Produto';
/** Whoever means a dish that has run out today would not find it again. */
const SOLD_OUT =
  '<br><br>Sai de todas as listas do POS, e aqui não pode ser reactivado. Se apenas se esgotou, escolha antes ' +
  '<b>Editar Produto</b> e ligue <b>Esconder Produto em POS</b>: assim só sai da grelha de venda.';

/** Makes, changes and deletes products. */
@Injectable({ providedIn: 'root' })
export class ProductRecordsService {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly messages = inject(LinkedMessagesService);
  private readonly permissions = inject(PermissionsService);
  private readonly records = inject(RecordsService);
  private readonly settings = inject(Settings);

  /**
   * Functions instead of values: this service is built once, while the permissions may differ from
   * one call to the next.
   */
  private readonly rights: RecordRights = {
    records: 'Produtos',
    newOnes: 'Novos Produtos',
    create: () => this.permissions.hasPermissionNewProduct(),
    change: () => this.permissions.hasPermissionChangeProduct(),
    remove: () => this.permissions.hasPermissionDeleteProduct(),
  };

  /**
   * The arguments fill in the new form. A sub-family goes along only with its family: family 3
   * with sub-family 7 passes both on, but sub-family 7 without a family gives `sub_family: null`.
   */
  showAddProductModal(code?: string | null, family?: Id | null, subFamily?: Id | null): Promise<Product> {
    return this.records.create(this.product(), { code, family, sub_family: family ? subFamily : null });
  }

  showUpdateProductModal(id: Id, tab?: 'tab-taxes'): Promise<Product> {
    return this.records.edit(this.product(), id, tab);
  }

  /** A product that has been sold can't be deleted: then it may be taken out of use instead. */
  confirmDeleteProduct(id: Id): Promise<true> {
    return this.records.remove(this.product(), id);
  }

  /**
   * The caller has to know whether stock is left and say so with `obsolete`, as no stock is read
   * here. True marks the product with `is_obsolete`, false disables it.
   */
  confirmDisableProduct(id: Id, obsolete = false): Promise<true> {
    const { apiRoutes, settings } = this;
    // `SOLD_OUT` is added just where the product leaves the POS: on disabling, and on marking as
    // obsolete while `posHideObsoleteProducts` is on. With that setting off an obsolete product
    // can still be sold, so the hint about hiding it would mislead.
    const text = obsolete
      ? '<b>O Produto não pode actualmente ser desactivado por ainda ter existência em stock</b><br><br>' +
        (settings.posHideObsoleteProducts
          ? `Em vez disso, o produto será marcado como obsoleto e excluída a sua utilização em POS.${SOLD_OUT}`
          : 'Em vez disso, o produto será marcado como obsoleto e a sua utilização em documentos ficará limitada apenas a Documentos de Venda.')
      : `Ao confirmar, o produto será desactivado e não poderá mais ser usado em documentos.${SOLD_OUT}`;
    // Goes through `change`, not `remove`: disabling needs the right to change products, even
    // though one of its two requests is a form of deletion.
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
    // Read once for the whole form: tabs, sections and watched fields work from the same `use`, so
    // a setting that changes in the meantime can't make them disagree.
    const use = this.formSettings();
    return {
      rights: this.rights,
      tabs: productTabs(use),
      focusField: 'description',
      sections: (instance, isNew) => productSections(instance, use, isNew),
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
      leadsTo: { field: SHOW_MESSAGES, open: (id) => this.messages.open('product', id) },
      remove: {
        ask: {
          title: 'Confirma Remover o Produto?',
          text:
            'Ao confirmar, o produto será eliminado e não poderá ser recuperado. ' +
            'Caso já tenha criado movimentos ou vendas com este produto, será dado um erro na operação.',
        },
        action: 'Apagar Produto',
        // Without a second argument this asks for a real deletion. `otherwise` holds the second
        // offer, with a question and a request of its own.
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
          // `true` turns the deletion into a disabling, exactly as `confirmDisableProduct` does
          // for a product without stock.
          send: (id) => apiRoutes.deleteProduct(id, true),
        },
      },
      tells: (id) => ['products', id],
    };
  }

  /**
   * All of these come from the settings except `mayChangePrices`, which is a permission of the
   * operator. `sendsOrders` needs both the billing system with tables and the use of orders;
   * either one alone gives a false value.
   */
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
      mayChangePrices: this.permissions.hasPermissionChangeProductPrices(),
    };
  }
}
