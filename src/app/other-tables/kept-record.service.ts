/*
 * Offers to change or delete a record, as far as the rights go, and runs the function behind the
 * choice. The caller brings the name, the rights and both functions, so this service knows nothing
 * of the kind of record.
 */
import { inject, Injectable } from '@angular/core';
import { offered } from '../components/menus/menu.rules';
import type { SelectOption } from '../components/pickers/select-option';
import { SelectorsService } from '../components/pickers/selectors.service';
import { LoadersService } from '../core/overlays/loaders.service';
import { lackingRight } from '../core/rights/lacking-right.rules';

interface KeptRecord {
  /** "Cliente" */
  name: string;
  mayChange: boolean;
  mayDelete: boolean;
  /**
   * This name and `delete` are also the values of the options below, and must stay the same as
   * those.
   */
  change: () => Promise<unknown>;
  delete: () => Promise<unknown>;
}

/** Asks what to do with a record that can be changed and deleted, and does it. */
@Injectable({ providedIn: 'root' })
export class KeptRecordService {
  private readonly loaders = inject(LoadersService);
  private readonly selectors = inject(SelectorsService);

  async open(record: KeptRecord): Promise<unknown> {
    const { name } = record;
    const deeds = offered<SelectOption<'change' | 'delete'>>([
      { when: record.mayChange, value: 'change', text: `Editar ${name}`, icon: 'create-outline' },
      {
        when: record.mayDelete,
        value: 'delete',
        text: `Apagar ${name}`,
        icon: 'trash-outline',
        color: 'danger',
      },
    ]);
    // With neither right there is nothing to choose, so the touch is refused instead of opening an
    // empty dialog.
    if (!deeds.length) return this.loaders.refuse(...lackingRight(`alterar ${name}s`));
    // The chosen value is the name of the function to call, and its promise is passed on, so the
    // caller waits until the dialog's work is over.
    return record[await this.selectors.openSelectOptionModal(deeds)]();
  }
}
