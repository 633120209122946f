import { inject, Injectable } from '@angular/core';
import { Cancelled } from '../../core/cancelled';
import { LoadersService } from '../../core/overlays/loaders.service';

/**
 * The dialogs in which sections, groups and messages of the kitchen are set up. Each rejects with `Cancelled` when it is
 * left or fails, which the operator has read.
 */
@Injectable({ providedIn: 'root' })
export class RestOrdersService {
  private readonly loaders = inject(LoadersService);

  selectPrinterType(): Promise<number> {
    return this.notYet();
  }
  showAddPrinterTypeModal(): Promise<unknown> {
    return this.notYet();
  }
  showUpdatePrinterTypeModal(_section: number): Promise<unknown> {
    return this.notYet();
  }

  selectOrderGroup(): Promise<number> {
    return this.notYet();
  }
  showAddOrderGroupModal(): Promise<unknown> {
    return this.notYet();
  }
  showUpdateOrderGroupModal(_group: number): Promise<unknown> {
    return this.notYet();
  }

  selectOrderMessage(): Promise<number> {
    return this.notYet();
  }
  showAddOrderMessageModal(): Promise<unknown> {
    return this.notYet();
  }
  showUpdateOrderMessageModal(_message: number): Promise<unknown> {
    return this.notYet();
  }

  private async notYet(): Promise<never> {
    await this.loaders.showNotYet();
    throw new Cancelled();
  }
}
