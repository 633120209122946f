import { inject, Injectable } from '@angular/core';
import { filter, type Observable, Subject } from 'rxjs';
import { ApiRoutesService } from '../api-routes/api-routes.service';
import type { Id } from '../api-routes/cloud-requests';
import { isCancelled } from '../cancelled';
import { UserInfoSection } from '../enums';
import { failureCode } from '../http/failure.rules';
import { LoadersService } from '../overlays/loaders.service';
import type { LibraryProduct } from '../records/product.model';
import { delay } from '../utils';
import { InTurn } from '../utils/in-turn';
import { isSameId } from '../utils/values.rules';
import { AuthService } from './auth.service';
import { UserRecordStore } from './user-record.store';

/** What can be changed from a till, and the sections of the user record that then are out of date. */
const SECTIONS = {
  customers: [UserInfoSection.customers],
  products: [UserInfoSection.library],
  // Products take over what their family says of the kitchen.
  families: [UserInfoSection.families, UserInfoSection.library],
  zones: [UserInfoSection.rest],
  /** Sections, groups and messages of the kitchen. */
  kitchen: [UserInfoSection.rest, UserInfoSection.library],
  salesmen: [UserInfoSection.settings],
  settings: [UserInfoSection.settings],
  tickets: [UserInfoSection.settings],
};

export type ChangedRecords = keyof typeof SECTIONS;
export type ToldChange = readonly [what: ChangedRecords, id?: Id];

const AGAIN_AFTER = 10_000;

/**
 * Whoever changes records on the cloud service tells so here, wherever he stands. The user record is brought up to date,
 * which all selling screens follow by themselves, and then the pages that show such records hear of it.
 */
@Injectable({ providedIn: 'root' })
export class RecordChanges {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly auth = inject(AuthService);
  private readonly loaders = inject(LoadersService);
  private readonly store = inject(UserRecordStore);

  private readonly heard = new Subject<{ what: ChangedRecords; id?: Id }>();
  /** An older reply must not overwrite a newer one. */
  private readonly inTurn = new InTurn();

  /** Emits when the user record has the change, with the record's id where one is known. */
  of(...kinds: ChangedRecords[]): Observable<{ what: ChangedRecords; id?: Id }> {
    return this.heard.pipe(filter(({ what }) => kinds.includes(what)));
  }

  /**
   * Never rejects. Should the change not be readable, the till says so and goes on with what it has, which is still
   * good; it tries again until it works, and nobody waits for that.
   */
  async tell(...change: ToldChange): Promise<void> {
    if (await this.readAgain(...change)) return;
    this.loaders.showErrorMessage(
      'Alteração Gravada, mas ainda não neste Terminal',
      'Não foi possível actualizar os dados. O terminal tenta outra vez dentro de momentos.',
    );
  }

  /**
   * The same without a word: for a change that had no answer. It may have been made, but nobody knows, and the operator
   * has read that. Gives whether the till has it.
   */
  async readAgain(...[what, id]: ToldChange): Promise<boolean> {
    const session = this.store.session();
    const isRead = await this.takeOver(what, id, session);
    if (!isRead) void this.tryAgain(what, id, session);
    return isRead;
  }

  private async tryAgain(what: ChangedRecords, id: Id | undefined, session: AbortSignal): Promise<void> {
    do await delay(AGAIN_AFTER);
    while (!(await this.takeOver(what, id, session)));
  }

  /** False when it must be tried again. */
  private takeOver(what: ChangedRecords, id: Id | undefined, session: AbortSignal): Promise<boolean> {
    return this.inTurn.run('user-record', async () => {
      if (session.aborted) return true;
      try {
        // A library may have thousands: a single product is read alone.
        if (what === 'products' && id !== undefined) await this.readProduct(id);
        else for (const section of SECTIONS[what]) await this.auth.refresh(section);
      } catch (error) {
        return isCancelled(error);
      }
      this.heard.next({ what, id });
      return true;
    });
  }

  private async readProduct(id: Id): Promise<void> {
    const product = await this.apiRoutes.getProductLibraryUrl(id, { quiet: true }).catch((error: unknown) => {
      // It was deleted, or taken out of use.
      if (failureCode(error) === 404) return null;
      throw error;
    });
    const library = this.store.record().terminal__mobile_products_library;
    this.store.merge({ terminal__mobile_products_library: withProduct(library, id, product) });
  }
}

function withProduct(
  products: readonly LibraryProduct[],
  id: Id,
  fresh: LibraryProduct | null,
): LibraryProduct[] {
  const index = products.findIndex((product) => isSameId(product.id, id));
  if (index < 0) return fresh ? [...products, fresh] : [...products];
  return products.toSpliced(index, 1, ...(fresh ? [fresh] : []));
}
