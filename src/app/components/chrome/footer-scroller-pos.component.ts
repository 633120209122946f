import { ChangeDetectionStrategy, Component, computed, inject, input, output, signal } from '@angular/core';
import { IconComponent } from '../../core/icons/icon.component';
import { PlatformService } from '../../core/platform/platform.service';
import { ScrollContent, followScrolling } from './scrolling';

/** How long a scroll key is dead after a press (ms), so that the next page of rows can arrive. */
const LOADING = 100;

interface FooterKey {
  text: string;
  icon: string;
  color: string;
  iconColor: string;
}
/** `true` is the usual key. */
type GivenKey = boolean | Partial<FooterKey>;

const keyLike = (usual: FooterKey) => (given: GivenKey) =>
  given ? { ...usual, ...(given === true ? {} : given) } : null;

/** The foot of a dialog: keys that scroll its content, in browsers, and those that leave and confirm it. */
@Component({
  selector: 'component-footer-scroller-pos',
  imports: [IconComponent],
  template: `
    <footer class="tk-footer" [class.is-tall]="submit()">
      @if (hasScrollKeys()) {
        <button
          type="button"
          class="tk-key"
          aria-label="Página Anterior"
          [class.is-icon]="cancel() && submit()"
          [attr.aria-disabled]="scrolling.atStart()"
          (click)="scrolling.move(-1)"
        >
          <tk-icon name="chevron-up-outline" aria-hidden="true" />
        </button>
        <button
          type="button"
          class="tk-key"
          aria-label="Página Seguinte"
          [class.is-icon]="cancel() && submit()"
          [attr.aria-disabled]="(scrolling.atEnd() && !useInfiniteScroll()) || isLoading()"
          (click)="down()"
        >
          <tk-icon name="chevron-down-outline" aria-hidden="true" />
        </button>
        @if (cancel() || submit()) {
          <span class="tk-space"></span>
        }
      }
      @if (cancel(); as key) {
        <button type="button" class="tk-key main color-{{ key.color }}" (click)="dismiss.emit()">
          <tk-icon class="ink-{{ key.iconColor }}" [name]="key.icon" aria-hidden="true" />
          {{ key.text }}
        </button>
      }
      @if (submit(); as key) {
        <button
          type="button"
          class="tk-key main submit color-{{ key.color }}"
          (click)="submitClick.emit($event)"
        >
          <tk-icon class="ink-{{ key.iconColor }}" [name]="key.icon" aria-hidden="true" />
          {{ key.text }}
        </button>
      }
    </footer>
  `,
  styles: `
    :host {
      display: block;
      flex: none;
    }
    :host:not(:has(button)) {
      display: none;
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
  /** In a menu, whose content stays the same, the keys would be dead for good when all of it is in sight. */
  readonly useScroll = input<boolean | 'when-needed'>(true);
  /** The content loads further rows when it is scrolled to its end. */
  readonly useInfiniteScroll = input(false);
  /** The key that leaves the dialog: `true`, or how it differs from the usual one. */
  readonly cancel = input<FooterKey | null, GivenKey>(null, {
    transform: keyLike({ text: 'Fechar', icon: 'close-outline', color: 'tertiary', iconColor: '' }),
  });
  /** The key that confirms it, likewise. */
  readonly submit = input<FooterKey | null, GivenKey>(null, {
    transform: keyLike({
      text: 'Confirmar',
      icon: 'checkmark-outline',
      color: 'primary',
      iconColor: 'success',
    }),
  });

  readonly submitClick = output<Event>();
  /** The operator wants to leave the dialog; whoever opened it closes it. */
  readonly dismiss = output();

  private readonly isWeb = inject(PlatformService).isWeb;
  protected readonly scrolling = followScrolling(this.content);
  protected readonly hasScrollKeys = computed(() => {
    const use = this.useScroll();
    const isNeeded = use !== 'when-needed' || !this.scrolling.atStart() || !this.scrolling.atEnd();
    return this.isWeb && !!use && isNeeded;
  });
  protected readonly isLoading = signal(false);

  protected down(): void {
    if (this.isLoading()) return;
    this.scrolling.move(1);
    if (!this.useInfiniteScroll()) return;
    this.isLoading.set(true);
    setTimeout(() => this.isLoading.set(false), LOADING);
  }
}
