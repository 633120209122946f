import { Injectable } from '@angular/core';
import type { Subject } from 'rxjs';
import { itemSubTitle, ItemSubTitle, itemTitle, ItemTitle } from '../rows/item-markup.rules';
import type { ListReset } from '../rows/list-item';

/** Builds the markup that most screens put into a row's title and subtitle. */
@Injectable({ providedIn: 'root' })
export class ItemsService {
  getItemTitle(title: ItemTitle | string | null | undefined): string {
    return typeof title === 'string' ? title : title ? itemTitle(title) : '';
  }

  getItemSubTitle(subTitle: ItemSubTitle | string | null | undefined): string {
    return typeof subTitle === 'string' ? subTitle : subTitle ? itemSubTitle(subTitle) : '';
  }

  /** Has the list dialog that listens on the emitter load again. */
  refreshItems(emitter?: Subject<ListReset> | null): void {
    emitter?.next({ reset: true });
  }
}
