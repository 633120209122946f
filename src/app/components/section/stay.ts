import { ElementRef, inject, Injectable, type OnDestroy } from '@angular/core';
import { LoadersService } from '../../core/overlays/loaders.service';
import { UserRecordStore } from '../../core/session/user-record.store';

/**
 * The operator's stay on the page that provides it. What is answered when it is over must not open anything over the
 * next screen.
 */
@Injectable()
export class Stay implements OnDestroy {
  private readonly loaders = inject(LoadersService);
  /** Whoever closes his own till is signed out before the page has gone. */
  private readonly signedIn = inject(UserRecordStore).session();
  private hasLeft = false;

  constructor() {
    const page = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    page.addEventListener('ionViewWillLeave', () => this.ngOnDestroy());
  }

  ngOnDestroy(): void {
    this.hasLeft = true;
  }

  get isOver(): boolean {
    return this.hasLeft || this.signedIn.aborted;
  }

  /** Null where nothing came; the operator has read why, if he is still there. `action`: "Consultar Totais de Caixa". */
  async load<T>(action: string, request: () => Promise<T>): Promise<T | null> {
    try {
      return await this.loaders.showWhile(`A ${action}...<br>Por Favor Aguarde.`, request, { goesOn: true });
    } catch (error) {
      if (!this.isOver) this.loaders.handleLoadingMessageError(action, error);
      return null;
    }
  }
}
