/*
 * Lays a section's menu next to the page content projected into it and reports which key was
 * pressed. The section's name ties the parts together: it is the content id of both the split pane
 * and the menu, and the menu's own id is built from it. The host supplies the keys and says which
 * one is active; this component does not navigate, it closes the menu and passes the key on. The
 * scrolling list is handed to the footer, whose scroll keys appear only when not all of it is in
 * sight.
 */
import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  type ElementRef,
  inject,
  input,
  output,
  viewChild,
} from '@angular/core';
import { IonMenu } from '@ionic/angular/ion-menu';
import { IonSplitPane } from '@ionic/angular/ion-split-pane';
import { MenuController } from '@ionic/angular/menu-controller';
import { IconComponent } from '../../core/icons/icon.component';
import type { SectionKey } from '../section/section.rules';
import { FooterScrollerPosComponent } from './footer-scroller-pos.component';

/**
 * The menu of a section beside its pages; on small screens it waits behind the menu key of their headers. The pages'
 * outlet stands in it, with the section's name as its `id`; what is marked `below` stands below the keys.
 */
@Component({
  selector: 'component-section-menu',
  imports: [FooterScrollerPosComponent, IconComponent, IonMenu, IonSplitPane],
  template: `
    <ion-split-pane when="lg" [contentId]="section()">
      <ion-menu type="overlay" [menuId]="menuId()" [contentId]="section()">
        <h2 class="tk-title">{{ title() }}</h2>
        <nav #menu class="tk-scroll" [attr.aria-label]="title()">
          @if (card(); as card) {
            <div class="card tk-paper" role="group" aria-label="Conta">
              <div class="t-strong tk-cut">{{ card.title }}</div>
              <div class="t-small text-muted tk-cut">{{ card.subTitle }}</div>
            </div>
          }
          @for (key of keys(); track key.id ?? key.title) {
            @if (key.id) {
              <button
                type="button"
                class="tk-key is-low"
                [class.color-primary]="key.active"
                [attr.aria-current]="key.active ? 'page' : null"
                (click)="pick(key)"
              >
                @if (key.icon) {
                  <tk-icon [name]="key.icon" aria-hidden="true" />
                }
                <span class="tk-lines-2 ink-{{ key.color }}">{{ key.title }}</span>
              </button>
            } @else {
              <h3 class="t-small t-strong text-muted">{{ key.title }}</h3>
            }
          }
          <ng-content select="[below]" />
          @if (lines().length) {
            <footer class="t-tiny text-muted">
              @for (line of lines(); track $index) {
                <div>{{ line }}</div>
              }
            </footer>
          }
        </nav>
        <component-footer-scroller-pos [content]="menu" useScroll="when-needed" />
      </ion-menu>
      <ng-content />
    </ion-split-pane>
  `,
  styles: `
    ion-split-pane {
      --border: 0;
      --side-min-width: 260px;
      --side-max-width: 260px;
    }
    ion-menu {
      --background: var(--tk-ground);
      --width: min(300px, 85vw);
      &::part(container) {
        box-sizing: border-box;
        gap: var(--tk-gap);
        padding: var(--tk-gap);
      }
    }
    nav {
      display: flex;
      flex: 1;
      flex-direction: column;
      gap: var(--tk-gap);
      min-height: 0;
    }
    nav > * {
      flex: none;
    }
    h2 {
      display: flex;
      flex: none;
      align-items: center;
      min-height: 48px;
      margin: 0;
      padding: 0 8px;
    }
    h3 {
      margin: 8px 0 0;
      padding: 0 8px;
    }
    .card {
      padding: 9px 14px;
    }
    button {
      gap: 10px;
      justify-content: flex-start;
      padding-inline: 12px;
      text-align: left;
      text-wrap: wrap;
    }
    footer {
      margin-top: auto;
      padding: 8px;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SectionMenuComponent {
  /** As its address names it ("tills"). */
  readonly section = input.required<string>();
  /**
   * Both the visible heading and the label of the navigation for screen readers.
   */
  readonly title = input('');
  /**
   * An entry with an `id` becomes a key, one without becomes a heading that cannot be pressed.
   * Rows are tracked by `id`, or else by title, so these should differ within one list. An active
   * entry is also marked `aria-current`, which the constructor looks for.
   */
  readonly keys = input.required<readonly SectionKey[]>();
  /** Who is signed in, above the keys. */
  readonly card = input<{ title: string; subTitle: string }>();
  /** Small print below them. */
  readonly lines = input<readonly string[]>([]);
  /**
   * Carries the whole entry as the host gave it, so the host can act on more than its `id`.
   */
  readonly keyClick = output<SectionKey>();

  private readonly menus = inject(MenuController);
  /**
   * The scrolling `nav` of the template. Being required, it throws when read before the view
   * exists, which is why the constructor waits for a rendering.
   */
  private readonly menu = viewChild.required<ElementRef<HTMLElement>>('menu');

  /**
   * Scrolls once, after the first rendering; a key that becomes active later does not move the
   * list. Without an active key the query finds nothing and the call is skipped.
   */
  constructor() {
    // A long menu may begin far above the page that the operator has come to.
    afterNextRender(() =>
      this.menu().nativeElement.querySelector('[aria-current]')?.scrollIntoView({ block: 'center' }),
    );
  }

  /**
   * Has to agree with what `sideMenuOf` gives for the section's addresses, as the header's menu
   * key opens the menu by that id: "tills" makes "menu-tills" in both.
   */
  protected menuId(): string {
    return `menu-${this.section()}`;
  }

  protected pick(key: SectionKey): void {
    // The closing is not waited for, so the host hears of the key at once and can change the page
    // while the menu slides away.
    void this.menus.close(this.menuId());
    this.keyClick.emit(key);
  }
}
