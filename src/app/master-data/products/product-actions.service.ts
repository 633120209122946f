/*
 * Loads the touched product, asks which of the permitted actions to take, and passes it on to the
 * service that carries it out. The product is fetched first, because both the choice and the
 * handlers work on the loaded record, not on what the caller had at hand. The handlers do no
 * checking of rights here; the list of actions has already been narrowed by them.
 */
import { inject, Injectable } from '@angular/core';
import { SelectorsService } from '../../components/pickers/selectors.service';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import type { Id } from '../../core/api-routes/cloud-requests';
import { html } from '../../core/formats/markup.rules';
import { recordWith } from '../../core/http/failure.rules';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { Product } from '../../core/records/product.model';
import { PermissionsService } from '../../core/rights/permissions.service';
import { Settings } from '../../core/session/settings';
import { MenuEditorService } from './menu-editor.service';
import { type ProductAction, productActions } from './product-actions.rules';
import { ProductImagesService } from './product-images.service';
import { ProductRecordsService } from './product-records.service';
import { ProductStocksService } from './product-stocks.service';
import { TerminalFavouritesService } from './terminal-favourites.service';

/** What can be done with one product, wherever it was touched: on the grid of a sale, in the table of all products. */
@Injectable({ providedIn: 'root' })
export class ProductActionsService {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly favourites = inject(TerminalFavouritesService);
  private readonly images = inject(ProductImagesService);
  private readonly loaders = inject(LoadersService);
  private readonly menus = inject(MenuEditorService);
  private readonly permissions = inject(PermissionsService);
  private readonly products = inject(ProductRecordsService);
  private readonly selectors = inject(SelectorsService);
  private readonly settings = inject(Settings);
  private readonly stocks = inject(ProductStocksService);

  /**
   * Typed by all actions, so leaving one out is a compile error. Favourites go by the product's
   * code and most others by its id. The handlers are arrow functions, so the services are reached
   * only when an action runs.
   */
  private readonly actions: Record<ProductAction, (product: Product) => Promise<unknown>> = {
    'view-product': ({ id }) => this.products.showUpdateProductModal(id),
    'view-prices': ({ id }) => this.products.showUpdateProductModal(id, 'tab-taxes'),
    'view-stocks': (product) => this.stocks.showProductStocks(product),
    'edit-menu': ({ id }) => this.menus.selectMenuLevels(id),
    'edit-photo-image': ({ id }) => this.images.openProductImageOptions(id),
    'add-favourite': ({ code }) => this.favourites.addTerminalFavourite(code),
    'remove-favourite': ({ code }) => this.favourites.removeTerminalFavourite(code),
    'delete-product': ({ id }) => this.products.confirmDeleteProduct(id),
    'disable-product': ({ id }) => this.products.confirmDisableProduct(id),
    'obsolete-product': ({ id }) => this.products.confirmDisableProduct(id, true),
  };

  /** Asks what to do, and does it. Rejects with `Cancelled` when the operator leaves, or has read why it can't be done. */
  async openProductActions({ id, short_description }: { id: Id; short_description: string }): Promise<void> {
    // Fetched each time, so flags such as can_delete are those the service reports now. A failed
    // load goes to the explaining handler and no choice is offered.
    const product = await this.loaders
      .showWhile(html`A Carregar Produto "${short_description}"...<br />Por Favor Aguarde.`, async () =>
        recordWith(await this.apiRoutes.getProduct(id), 'id'),
      )
      .catch(this.loaders.explain('Carregar Produto'));
    // The choice is awaited before the table is indexed, so a rejected choice runs nothing. The
    // action is awaited too, and its failure reaches the caller.
    await this.actions[await this.choose(product)](product);
  }

  private choose(product: Product): Promise<ProductAction> {
    const { permissions, settings } = this;
    // Stocks need the company setting as well as the permission, and the product adds its own
    // condition in the rules. A favourite is recognised by code, the same key the two favourite
    // handlers send.
    const actions = productActions(product, {
      canChange: permissions.hasPermissionChangeProduct(),
      canDelete: permissions.hasPermissionDeleteProduct(),
      canViewPrices: permissions.hasPermissionProductPrices(),
      canViewStocks: settings.useStockManagement && permissions.hasPermissionProductStocks(),
      canChangeTerminal: permissions.hasPermissionChangeTerminal(),
      isFavourite: settings.terminalMobileFavourites.includes(product.code),
    });
    if (actions.length) return this.selectors.openSelectOptionModal(actions);
    // Reached when not one action is left. It has to reject rather than resolve, as whatever came
    // out would be used as a key of the action table.
    return this.loaders.refuse(
      'Não tem Permissões de Acesso ao Produto!',
      'O seu nível de acesso não lhe permite aceder às opções de configuração do produto seleccionado.<br><br>' +
        'Por favor contacte o seu administrador para mais informação.',
    );
  }
}
