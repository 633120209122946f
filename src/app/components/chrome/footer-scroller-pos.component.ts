import { ChangeDetectionStrategy, Component, inject, input, output, signal } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { PlatformService } from '../../core/platform/platform.service';
import { ScrollContent, scrollPlace } from './scroll-place';

/** Time for a further page of rows to be loaded at the end. */
const LOADING = 100;

/** The foot of a dialog: keys that scroll its content, in browsers, and those that leave and confirm it. */
@Component({
  selector: 'component-footer-scroller-pos',
  imports: [IonIcon],
  template: `
    <footer class="tk-footer" [class.is-tall]="useSubmit()">
      @if (isWeb && useScroll()) {
        <button
          type="button"
          class="tk-key"
          aria-label="Página Anterior"
          [class.is-icon]="useDismiss() && useSubmit()"
          [attr.aria-disabled]="place.atStart() || scrollUpDisabled()"
          (click)="up()"
        >
          <ion-icon name="chevron-up-outline" aria-hidden="true" />
        </button>
        <button
          type="button"
          class="tk-key"
          aria-label="Página Seguinte"
          [class.is-icon]="useDismiss() && useSubmit()"
          [attr.aria-disabled]="
            (place.atEnd() && !useInfiniteScroll()) || scrollDownDisabled() || isLoading()
          "
          (click)="down()"
        >
          <ion-icon name="chevron-down-outline" aria-hidden="true" />
        </button>
        @if (useDismiss() || useSubmit()) {
          <span class="tk-space"></span>
        }
      }
      @if (useDismiss()) {
        <button type="button" class="tk-key main color-{{ cancelColor() }}" (click)="dismiss.emit()">
          @if (cancelIcon()) {
            <ion-icon class="ink-{{ cancelIconColor() }}" [name]="cancelIcon()" aria-hidden="true" />
          }
          {{ cancelText() }}
        </button>
      }
      @if (useSubmit()) {
        <button
          type="button"
          class="tk-key main submit color-{{ submitColor() }}"
          (click)="submitClick.emit($event)"
        >
          @if (submitIcon()) {
            <ion-icon class="ink-{{ submitIconColor() }}" [name]="submitIcon()" aria-hidden="true" />
          }
          {{ submitText() }}
        </button>
      }
    </footer>
  `,
  styles: `
    :host {
      display: block;
      flex: none;
    }
    .tk-footer > .tk-key {
      min-height: 60px;
    }
    .is-tall > .tk-key {
      min-height: 68px;
    }
    .tk-footer > .main {
      flex-grow: 2;
    }
    .tk-footer > .submit {
      font-size: 1.1875rem;
      font-weight: var(--tk-weight-title);
    }
    /* A finger scrolls there; the words need the room. */
    @media (width < 600px) {
      .is-icon,
      .is-icon ~ .tk-space {
        display: none;
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FooterScrollerPosComponent {
  readonly content = input<ScrollContent | null>();
  readonly useScroll = input(true);
  readonly scrollUpDisabled = input(false);
  readonly scrollDownDisabled = input(false);
  readonly useInfiniteScroll = input(false);
  readonly useDismiss = input(false);
  readonly cancelText = input('Fechar');
  readonly cancelIcon = input('close-outline');
  readonly cancelColor = input('tertiary');
  readonly cancelIconColor = input('');
  readonly useSubmit = input(false);
  readonly submitText = input('Confirmar');
  readonly submitIcon = input('checkmark-outline');
  readonly submitColor = input('primary');
  readonly submitIconColor = input('success');

  readonly submitClick = output<Event>();
  /** The operator wants to leave the dialog; whoever opened it closes it. */
  readonly dismiss = output();

  protected readonly isWeb = inject(PlatformService).isWeb;
  protected readonly place = scrollPlace(this.content);
  protected readonly isLoading = signal(false);

  protected up(): void {
    if (!this.scrollUpDisabled()) this.place.move(-1);
  }

  protected down(): void {
    if (this.scrollDownDisabled() || this.isLoading()) return;
    this.place.move(1);
    if (!this.useInfiniteScroll()) return;
    this.isLoading.set(true);
    setTimeout(() => this.isLoading.set(false), LOADING);
  }
}
