/*
 * Turns families into a list to pick from and gives back the chosen one's id as a number.
 */
import { inject, Injectable } from '@angular/core';
import { ListsService } from '../components/lists/lists.service';
import type { SubFamily } from '../core/records/family.model';
import { familyTitle } from './family-rows.rules';

/** Asks for the family that a new product or sub-family belongs to. */
@Injectable({ providedIn: 'root' })
export class FamilyPickerService {
  private readonly lists = inject(ListsService);

  async choose(families: readonly SubFamily[]): Promise<number> {
    const items = families.map((family) => ({ id: family.id, title: familyTitle(family) }));
    const { item } = await this.lists.pick({ title: 'Lista de Famílias', items, backdropDismiss: true });
    // The list's ids may be numbers or text, and `Number` makes "7" and 7 the same for the caller.
    return Number(item);
  }
}
