/*
 * Reads the families into a signal and derives the whole list from it, so that setting `loaded` is
 * all it takes to redraw the page. The page calls `load` at its start and again after work that
 * may have changed something. A touch on a row goes through `open` to the dialogs for a family or
 * a sub-family, while the key at the row's end goes through `openItems` to the list of its
 * products.
 */
import { computed, inject, Injectable, signal } from '@angular/core';
import type { ListOptions } from '../components/lists/list-options';
import type { ListItemEvent } from '../components/lists/rows/list-item';
import { Stay } from '../components/section/stay';
import { ApiRoutesService } from '../core/api-routes/api-routes.service';
import { recordWith } from '../core/http/failure.rules';
import { LoadersService } from '../core/overlays/loaders.service';
import { PlatformService } from '../core/platform/platform.service';
import type { Family } from '../core/records/family.model';
import { PermissionsService } from '../core/rights/permissions.service';
import { Settings } from '../core/session/settings';
import { FamiliesService } from '../master-data/families/families.service';
import { FamilyPickerService } from './family-picker.service';
import { FamilyProductsService } from './family-products.service';
import { type FamilyRow, familyRows } from './family-rows.rules';
import { KeptRecordService } from './kept-record.service';
import { newKeys } from './new-keys.rules';
import type { OtherTable } from './other-table';

/** Stands alone where there are none, or none could be read. The page loads anew after a touch. */
const LOAD_AGAIN = { type: 'button', id: 'load', title: 'Carregar Famílias', icon: 'refresh-outline' };

/** Families with their sub-families, as the cloud service has them: hidden ones, too. */
@Injectable()
export class FamiliesTable implements OtherTable<FamilyRow> {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly families = inject(FamiliesService);
  private readonly kept = inject(KeptRecordService);
  private readonly loaders = inject(LoadersService);
  private readonly permissions = inject(PermissionsService);
  private readonly picker = inject(FamilyPickerService);
  private readonly platform = inject(PlatformService);
  private readonly products = inject(FamilyProductsService);
  private readonly settings = inject(Settings);
  private readonly stay = inject(Stay);

  readonly records = 'families';
  /**
   * A sub-family needs its family first: the dialog opens only after the picker has given an id,
   * and a rejected pick ends the work there. The ids match those of the keys in `view`.
   */
  readonly newOnes = {
    'add-family': () => this.families.showAddFamilyModal(),
    'add-subfamily': async () =>
      this.families.showAddSubFamilyModal(await this.picker.choose(this.loaded() ?? [])),
  };

  /**
   * Null means that no reading has ended yet; an empty array means that there are no families or
   * that the first reading failed. The two look different on the page, so they must not be mixed.
   */
  private readonly loaded = signal<readonly Family[] | null>(null);
  /**
   * Null is passed on, and the page then shows no list. An empty array is truthy, so it still
   * gives a list, holding only the button that loads again.
   */
  readonly view = computed<ListOptions<FamilyRow> | null>(() => {
    const families = this.loaded();
    const { permissions } = this;
    return (
      families && {
        title: 'Famílias e Sub-Famílias',
        hideSearch: true,
        actions: newKeys(
          { id: 'add-family', title: 'Nova Família', when: permissions.hasPermissionNewFamily() },
          { id: 'add-subfamily', title: 'Nova Sub-Família', when: permissions.hasPermissionNewSubFamily() },
        ),
        items: families.length ? this.rows(families) : [LOAD_AGAIN],
      }
    );
  });

  /**
   * The counts come from the products held in the settings, not from the answer with the families.
   * Each kind has its own right, so a family's row may lack the key that its sub-families' rows
   * have.
   */
  private rows(families: readonly Family[]) {
    return familyRows(families, {
      products: this.settings.terminalMobileProductsLibrary,
      mayMove: {
        family: this.permissions.hasPermissionChangeFamily(),
        sub_family: this.permissions.hasPermissionChangeSubFamily(),
      },
      isWeb: this.platform.isWeb,
    });
  }

  /**
   * The loader is shown only while `loaded` is null. Later readings leave the present rows on the
   * page until the new ones replace them. An answer without `families` counts as an empty list.
   */
  async load(): Promise<void> {
    const read = async () => recordWith(await this.apiRoutes.getFamilies('', true), 'families');
    try {
      const { families = [] } = this.loaded()
        ? await read()
        : await this.loaders.showWhile('A Carregar Lista de Famílias...<br>Por Favor Aguarde.', read, {
            goesOn: true,
          });
      this.loaded.set(families);
    } catch (error) {
      // The operator has left the page, so a message about it would only disturb whatever is shown
      // now.
      if (this.stay.isOver) return;
      // Families read before stay on the page when a later reading fails. Only null becomes an
      // empty array, which brings up the button to try again.
      this.loaded.update((families) => families ?? []);
      this.loaders.handleLoadingMessageError('Carregar Famílias', error);
    }
  }

  /**
   * The row that loads again has neither kind nor record, so it must be sorted out first.
   * Returning normally is enough: the page takes the work as done and calls `load` afterwards.
   */
  async open({ item, _item: { kind, record } }: ListItemEvent<FamilyRow>): Promise<unknown> {
    if (item === LOAD_AGAIN.id) return;
    const { families, permissions } = this;
    return this.kept.open(
      kind === 'family'
        ? {
            name: 'Família',
            mayChange: permissions.hasPermissionChangeFamily(),
            mayDelete: permissions.hasPermissionDeleteFamily(),
            // Families and sub-families are numbered apart and may share an id, so the kind
            // decides which dialogs the id is given to.
            change: () => families.showUpdateFamilyModal(record.id),
            delete: () => families.confirmDeleteFamily(record.id),
          }
        : {
            name: 'Sub-Família',
            mayChange: permissions.hasPermissionChangeSubFamily(),
            mayDelete: permissions.hasPermissionDeleteSubFamily(),
            change: () => families.showUpdateSubFamilyModal(record.id),
            delete: () => families.confirmDeleteSubFamily(record.id),
          },
    );
  }

  /**
   * Ends when the list of products is closed, and the page then reads the families anew.
   */
  openItems({ _item }: ListItemEvent<FamilyRow>): Promise<void> {
    return this.products.move(_item);
  }
}
