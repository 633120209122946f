/*
 * Shows all products of the terminal with those of one family or sub-family marked, and sends a
 * request for each touch that adds or removes one. The marks live in a set that belongs to one
 * call of `move`: it starts from the products in the settings and is then kept in step with the
 * answers of the cloud service. Other parts of the program are told once, after the list has
 * closed.
 */
import { inject, Injectable } from '@angular/core';
import { Subject } from 'rxjs';
import type { ListReset } from '../components/lists/rows/list-item';
import { ListsService } from '../components/lists/lists.service';
import { ApiRoutesService } from '../core/api-routes/api-routes.service';
import type { Id } from '../core/api-routes/cloud-requests';
import { escapeHtml } from '../core/formats/markup.rules';
import { dropRestOfDoubleTap } from '../core/overlays/double-tap';
import type { DialogHandle } from '../core/overlays/dialogs.service';
import { LoadersService } from '../core/overlays/loaders.service';
import { lackingRight } from '../core/rights/lacking-right.rules';
import { PermissionsService } from '../core/rights/permissions.service';
import { RecordChanges } from '../core/session/record-changes.service';
import { Settings } from '../core/session/settings';
import { isSameId } from '../core/utils/values.rules';
import type { FamilyRow } from './family-rows.rules';

/** Moves products of this terminal into a family or sub-family, and out of a sub-family. */
@Injectable({ providedIn: 'root' })
export class FamilyProductsService {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly changes = inject(RecordChanges);
  private readonly lists = inject(ListsService);
  private readonly loaders = inject(LoadersService);
  private readonly permissions = inject(PermissionsService);
  private readonly settings = inject(Settings);

  /**
   * This field reads `apiRoutes` while it is being set up, so it must stay below it. The route
   * functions are stored without their service and called bare in `touch`, so they must not rely
   * on `this`.
   */
  private readonly kinds = {
    family: {
      name: 'Família',
      does: 'Adicione',
      by: 'family_id',
      mayMove: () => this.permissions.hasPermissionChangeFamily(),
      add: this.apiRoutes.addFamilyProduct,
      // A product leaves its family only for another one.
      remove: null,
    },
    sub_family: {
      name: 'Sub-Família',
      does: 'Adicione/Remova',
      by: 'sub_family_id',
      mayMove: () => this.permissions.hasPermissionChangeSubFamily(),
      add: this.apiRoutes.addSubFamilyProduct,
      remove: this.apiRoutes.removeSubFamilyProduct,
    },
  } as const;

  /** Until the operator leaves the list. */
  async move({ kind, record, title }: Pick<FamilyRow, 'kind' | 'record' | 'title'>): Promise<void> {
    // `by` names the product's field that holds the membership, and a `remove` of null means that
    // a touch on a member does nothing.
    const { name, does, by, mayMove, add, remove } = this.kinds[kind];
    if (!mayMove()) return this.loaders.refuse(...lackingRight(`alterar ${name}s`));
    const products = this.settings.terminalMobileProductsLibrary;
    // `isSameId` compares the ids, as they may differ in type. The set holds the products' own
    // ids, in the form in which the rows hand them back.
    const members = new Set(
      products.filter((product) => isSameId(product[by], record.id)).map(({ id }) => id),
    );
    // A function, because the rows are built anew after each move to carry the new marks. Names
    // and codes are escaped, as they are free text put into the list's markup.
    const rows = () => [
      { type: 'header', title: `${does} Produtos à ${name}:` },
      ...products.map(({ id, code, short_description }) => ({
        id,
        title: escapeHtml(short_description),
        subTitle: escapeHtml(code),
        active: members.has(id),
      })),
    ];
    const onReset = new Subject<ListReset>();
    let hasMoved = false;

    // The mark decides the direction. In a sub-family the first touch adds a product and the next
    // removes it; in a family the second touch finds no `remove` and ends before anything is sent.
    const touch = (product: Id, dialog: DialogHandle) => {
      const isMember = members.has(product);
      const send = isMember ? remove : add;
      if (!send) return;
      // Its second half would take the product back.
      dropRestOfDoubleTap();
      // The set changes only after the request has succeeded. A failed one shows its message and
      // returns early, so the marks still tell what was last confirmed.
      void dialog.whileBusy(async () => {
        try {
          await send(record.id, product);
        } catch (error) {
          return this.loaders.handleLoadingMessageError(
            `${isMember ? 'Remover' : 'Adicionar'} Produto`,
            error,
          );
        }
        hasMoved = true;
        if (isMember) members.delete(product);
        else members.add(product);
        onReset.next(rows());
      });
    };

    const dialog = this.lists.open({
      title: 'Lista de Produtos',
      subTitle: `${name}: ${title}`,
      items: rows(),
      onReset,
      backdropDismiss: true,
      itemClick: ({ item }, list) => touch(item!, list),
    });
    // Everything below waits for the list to close: five moves lead to one notice, and a list
    // closed without a successful move leads to none.
    await dialog.closed;
    if (!hasMoved) return;
    await this.loaders.showWhile('A Actualizar Famílias e Sub-Famílias', () => this.changes.tell('products'));
  }
}
