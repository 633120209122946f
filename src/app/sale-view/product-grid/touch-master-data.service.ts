/*
 * Decides what holding a finger on the touch grid leads to. A held place comes in through
 * `change`, which finds the product, family or sub-family behind it and passes it on; where
 * nothing is found, something new is added instead. The family and sub-family paths check the
 * right first, then ask with a menu that depends on further rights, and only then open a dialog of
 * the families or products services. `useLongPress` is separate from this: it tells the grid
 * whether holding counts at all, and may turn true some time after the start.
 */
import { inject, Injectable, signal } from '@angular/core';
import { offered } from '../../components/menus/menu.rules';
import { SelectorsService } from '../../components/pickers/selectors.service';
import type { SelectOption } from '../../components/pickers/select-option';
import { ProductLibraryType } from '../../core/enums';
import { html } from '../../core/formats/markup.rules';
import { NavService } from '../../core/navigation/nav.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import { PlatformService } from '../../core/platform/platform.service';
import { PermissionsService } from '../../core/rights/permissions.service';
import { Settings } from '../../core/session/settings';
import { DevicesService } from '../../devices/devices.service';
import { FamiliesService } from '../../master-data/families/families.service';
import { ProductActionsService } from '../../master-data/products/product-actions.service';
import { ProductRecordsService } from '../../master-data/products/product-records.service';
import type { FamilyTab, SubFamilyTab } from '../../sale/library/families.rules';
import { LibraryService } from '../../sale/library/library.service';
import type { OpenFamily } from './families-bar.rules';
import { placeOfNewProduct } from './new-product-place.rules';

/** What a finger was held on. */
export interface Held {
  area: 'families' | 'sub-families' | 'products';
  /** The family or the product's code; none on an empty place or an arrow. */
  id?: string;
}

/**
 * Both menus share these values; the one of a sub-family uses only edit, delete and add-product.
 */
type GroupAction = 'edit' | 'delete' | 'add-family' | 'add-subfamily' | 'add-product';

/** Changes families and products from the touch grid, without leaving the sale. Lives as long as the grid. */
@Injectable()
export class TouchMasterDataService {
  private readonly actions = inject(ProductActionsService);
  /**
   * Has to stay above `useLongPress`, whose first value reads it: fields are initialised in the
   * order they are written.
   */
  private readonly settings = inject(Settings);
  private readonly families = inject(FamiliesService);
  private readonly library = inject(LibraryService);
  private readonly loaders = inject(LoadersService);
  private readonly navService = inject(NavService);
  private readonly permissions = inject(PermissionsService);
  private readonly products = inject(ProductRecordsService);
  private readonly selectors = inject(SelectorsService);

  /** Where several stations share a location, only its master and the tills at a desk change what all of them sell. */
  readonly useLongPress = signal(
    !this.settings.locationPosUseMultiStation ||
      (inject(PlatformService).isWeb && !this.settings.terminalPosUseLayoutOrders),
  );

  constructor() {
    const devices = inject(DevicesService);
    // Asked only where the settings alone say no. Until the answer comes the signal stays false,
    // so a master in a shared location begins without the long press and gets it a moment later.
    if (!this.useLongPress()) void devices.isPosMaster().then((isMaster) => this.useLongPress.set(isMaster));
  }

  /**
   * An `id` that leads to nothing counts like an empty place, so a product code the library does
   * not return opens the dialog for a new product. The promise settles with whatever dialog was
   * opened.
   */
  async change({ area, id }: Held, open: OpenFamily): Promise<unknown> {
    if (area === 'products') {
      const product = id ? this.library.getProductLibrary(id) : null;
      return product ? this.actions.openProductActions(product) : this.addProduct(open);
    }
    // Sub-families are looked up in the open family alone, so the `open` passed in must be the one
    // on the screen when the finger went down.
    const entries = area === 'families' ? this.library.familiesTabs() : open.tab.sub_families;
    // Tab values are numbers and a held id is text: 7 is found by "7". A missing id equals no
    // text, so it finds no entry.
    const entry = entries.find(({ value }) => String(value) === id);
    if (area === 'families')
      return entry ? this.changeFamily(entry as FamilyTab, open) : this.families.showAddFamilyModal();
    return entry ? this.changeSubFamily(entry, open) : this.addSubFamily(open);
  }

  private async changeFamily(tab: FamilyTab, open: OpenFamily): Promise<unknown> {
    const { permissions } = this;
    // Comes before the special tabs, so without this right even the way to the settings is closed.
    if (!permissions.hasPermissionChangeFamily()) return this.refuseAccess('Famílias', 'da família');
    // The three ids checked from here on stand for tabs that are no family records; they must be
    // gone before the menu, whose edit and delete pass `tab.value` on as a family.
    if (tab.value === ProductLibraryType.all_id) return this.families.showAddFamilyModal();
    if (tab.value === ProductLibraryType.favourites_id) return this.offerSettings('Favoritos');
    if (tab.value === ProductLibraryType.top_sales_id) {
      return this.offerSettings(this.settings.terminalMobileProductTopSalesLabel);
    }
    // Editing needs no further right, as the one to change families was checked above. The other
    // entries each carry their own.
    const options = offered<SelectOption<GroupAction>>([
      { when: true, value: 'edit', text: 'Editar Família', icon: 'create-outline', size: 6 },
      {
        when: permissions.hasPermissionDeleteFamily(),
        value: 'delete',
        text: 'Apagar Família',
        icon: 'trash-outline',
        iconColor: 'danger',
        size: 6,
      },
      {
        when: permissions.hasPermissionNewFamily(),
        value: 'add-family',
        text: 'Nova Família',
        icon: 'add-outline',
        size: 4,
      },
      {
        when: permissions.hasPermissionNewSubFamily(),
        value: 'add-subfamily',
        text: 'Nova Sub-Família',
        icon: 'add-outline',
        size: 4,
      },
      {
        when: permissions.hasPermissionNewProduct(),
        value: 'add-product',
        text: 'Novo Produto',
        icon: 'add-outline',
        size: 4,
      },
    ]);
    const action = await this.selectors.openSelectOptionModal(options);
    // Being a Record over all actions, this does not compile when a new action has no entry. The
    // functions keep every dialog shut until one is chosen.
    const run: Record<GroupAction, () => Promise<unknown>> = {
      edit: () => this.families.showUpdateFamilyModal(tab.value),
      delete: () => this.families.confirmDeleteFamily(tab.value),
      'add-family': () => this.families.showAddFamilyModal(),
      'add-subfamily': () => this.addSubFamily(open),
      'add-product': () => this.addProduct(open, tab.value),
    };
    return run[action]();
  }

  private async changeSubFamily({ value }: SubFamilyTab, open: OpenFamily): Promise<void> {
    const { permissions } = this;
    if (!permissions.hasPermissionChangeSubFamily())
      return this.refuseAccess('Sub-Famílias', 'da sub-família');
    // Only values above 0 are sub-families that can be edited; holding a tab with 0 or less offers
    // a new one.
    if (value <= 0) return this.addSubFamily(open);
    const options = offered<SelectOption<GroupAction>>([
      { when: true, value: 'edit', text: 'Editar Sub-Família', icon: 'create-outline', size: 6 },
      {
        when: permissions.hasPermissionDeleteSubFamily(),
        value: 'delete',
        text: 'Apagar Sub-Família',
        icon: 'trash-outline',
        iconColor: 'danger',
        size: 6,
      },
      {
        when: permissions.hasPermissionNewProduct(),
        value: 'add-product',
        text: 'Novo Produto',
        icon: 'add-outline',
        size: 12,
      },
    ]);
    const action = await this.selectors.openSelectOptionModal(options);
    // Whatever is neither edit nor delete ends in a new product, so a further option in this menu
    // needs a branch of its own.
    if (action === 'edit') await this.families.showUpdateSubFamilyModal(value);
    else if (action === 'delete') await this.families.confirmDeleteSubFamily(value);
    else await this.addProduct(open);
  }

  private async addSubFamily({ tab }: OpenFamily): Promise<void> {
    // A new sub-family gets the open family as its parent only if that is a real one: 7 is passed
    // as 7, while 0 or a negative id becomes null.
    await this.families.showAddSubFamilyModal(tab.value > 0 ? tab.value : null);
  }

  /**
   * `pressedFamily` comes only from the menu of a family, which may be another than the open one;
   * the other callers leave the place to what is open.
   */
  private async addProduct(open: OpenFamily, pressedFamily?: number): Promise<void> {
    const { family, subFamily } = placeOfNewProduct(open, pressedFamily);
    await this.products.showAddProductModal(null, family, subFamily);
  }

  private async offerSettings(family: string): Promise<void> {
    const goes = await this.loaders.confirmActionAlert(
      `Editar Família ${family}?`,
      html`Ao confirmar, irá para as configurações dos ${family.toLowerCase()} no menu definições.`,
      { confirmText: 'Ir para Configurações' },
    );
    if (goes) await this.navService.gotoPosTab(null, 'settings', 'layout');
  }

  /**
   * `ofWhat` brings its own preposition and article, since the sentence around it is fixed: "da
   * família" is followed by "seleccionada".
   */
  private refuseAccess(kind: string, ofWhat: string): Promise<void> {
    return this.loaders.showAlert(
      `Não tem Permissões de Acesso a ${kind}!`,
      `O seu nível de acesso não lhe permite aceder às opções de configuração ${ofWhat} seleccionada.<br><br>Por favor contacte o seu administrador para mais informação.`,
    );
  }
}
