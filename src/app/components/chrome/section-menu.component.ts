import { ChangeDetectionStrategy, Component, inject, input, output } from '@angular/core';
import { IconComponent } from '../../core/icons/icon.component';
import { IonMenu } from '@ionic/angular/ion-menu';
import { IonSplitPane } from '@ionic/angular/ion-split-pane';
import { MenuController } from '@ionic/angular/menu-controller';

export interface SectionEntry {
  id: string;
  title: string;
  icon?: string;
  active?: boolean;
}

/**
 * The menu of a section beside its pages; on small screens it waits behind the menu key of their headers. The pages'
 * outlet stands in it, with the section's name as its `id`.
 */
@Component({
  selector: 'component-section-menu',
  imports: [IconComponent, IonMenu, IonSplitPane],
  template: `
    <ion-split-pane when="lg" [contentId]="section()">
      <ion-menu type="overlay" [menuId]="menuId()" [contentId]="section()">
        <nav class="tk-scroll" [attr.aria-label]="title()">
          <h2 class="tk-title">{{ title() }}</h2>
          @for (entry of entries(); track entry.id) {
            <button
              type="button"
              class="tk-key is-low"
              [class.color-primary]="entry.active"
              [attr.aria-current]="entry.active ? 'page' : null"
              (click)="pick(entry)"
            >
              @if (entry.icon) {
                <tk-icon [name]="entry.icon" aria-hidden="true" />
              }
              {{ entry.title }}
            </button>
          }
        </nav>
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
    }
    nav {
      display: flex;
      flex-direction: column;
      gap: var(--tk-gap);
      height: 100%;
      padding: var(--tk-gap);
    }
    h2 {
      display: flex;
      align-items: center;
      min-height: 48px;
      margin: 0;
      padding: 0 8px;
    }
    button {
      flex: none;
      gap: 10px;
      justify-content: flex-start;
      padding-inline: 12px;
      text-align: left;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SectionMenuComponent {
  /** As its address names it ("tills"). */
  readonly section = input.required<string>();
  readonly title = input('');
  readonly entries = input.required<readonly SectionEntry[]>();
  readonly entryClick = output<SectionEntry>();

  private readonly menus = inject(MenuController);

  protected menuId(): string {
    return `menu-${this.section()}`;
  }

  protected pick(entry: SectionEntry): void {
    void this.menus.close(this.menuId());
    this.entryClick.emit(entry);
  }
}
