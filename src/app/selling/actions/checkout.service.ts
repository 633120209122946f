import { computed, inject, Injectable, linkedSignal, signal } from '@angular/core';
import { Subject } from 'rxjs';
import { Dialogs } from '../../core/overlays/dialogs.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import { SaleTouchPosComponent } from '../../sale-view/product-grid/sale-touch-pos.component';
import { OpenSale } from '../../sale-view/open-sale/open-sale';

/** What the checkout's keypad is used for: codes, searches and fiscal numbers. */
@Injectable()
export class CheckoutService {
  private readonly dialogs = inject(Dialogs);
  private readonly loaders = inject(LoadersService);
  private readonly state = inject(OpenSale);

  /** Codes that the quick insert bar takes as if they were scanned. */
  readonly codes = new Subject<string>();
  private readonly typed = signal('');
  /** Empties the keypad, which then says so itself. Each sale begins so: digits left over are the last customer's. */
  readonly clears = linkedSignal({
    source: computed(() => this.state.sale()?.guid),
    computation: () => true,
  });

  onNumPadChange(text: string): void {
    this.typed.set(text);
    this.clears.set(false);
  }

  /** What was typed is used once. */
  takeTyped(): string {
    const text = this.typed();
    this.clears.set(text !== '');
    return text;
  }

  searchCode(): void {
    const code = this.takeTyped();
    if (code) this.codes.next(code);
  }

  async searchTouch(): Promise<void> {
    await this.loaders.closeAllOverlays();
    const { state } = this;
    const search = this.takeTyped();
    const dialog = this.dialogs.open(SaleTouchPosComponent, {
      label: 'Pesquisar Artigos',
      inputs: {
        isModal: true,
        search,
        priceLineId: state.priceLineId(),
        activePriceLine: state.activePriceLine(),
        isTaxIncluded: state.isTaxIncluded(),
        isValued: state.isValued(),
      },
      on: {
        productClick: ({ code }) => {
          this.codes.next(code);
          void dialog.close();
        },
        dismiss: () => void dialog.close(),
      },
      cssClass: 'modal-large-wide',
    });
  }
}
