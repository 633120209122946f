/*
 * Draws one header row from its `ListItem` and turns touches on its buttons into outputs that
 * carry no value. The right end holds the edit button or the collapse button, never both: a row
 * with an id can be edited, and only a row without one can fold its section. The fold state isn't
 * kept here, so the icon and label turn only when the parent changes `collapsed`.
 */
import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import { IconComponent } from '../../core/icons/icon.component';
import { MarkupDirective } from '../../core/formats/markup.directive';
import type { ListItem } from './rows/list-item';

/** Opens a section of a list and stays at its top while the section passes. */
@Component({
  selector: 'li[component-list-header]',
  imports: [IconComponent, MarkupDirective],
  template: `
    @let row = item();
    @if (row.delete || row.canDelete) {
      <button type="button" class="tk-key is-icon is-clear" aria-label="Apagar" (click)="remove.emit()">
        <tk-icon name="close-circle-outline" class="ink-danger" aria-hidden="true" />
      </button>
    }
    @if (row.titleIcon) {
      <tk-icon [name]="row.titleIcon" [class]="'large ' + ink(row.titleIconColor)" aria-hidden="true" />
    }
    <span class="title" [class]="ink(row.titleColor || row.textColor)" [markup]="row.title"></span>
    @if (row.subTitle) {
      <span
        class="sub-title"
        [class]="ink(row.subTitleColor || row.textColor)"
        [markup]="row.subTitle"
      ></span>
    }
    @if (row.icon) {
      <tk-icon [name]="row.icon" [class]="ink(row.iconColor)" aria-hidden="true" />
    }
    @if (row.badge) {
      <span class="tk-badge color-{{ row.badgeColor }}">{{ row.badge }}</span>
    }
    @if (row.badge2) {
      <span class="tk-badge color-{{ row.badge2Color }}">{{ row.badge2 }}</span>
    }
    @if (row.id && !row.hideButton) {
      <button type="button" class="tk-key is-low is-clear" (click)="edit.emit()">
        <span [class]="'ink-' + (row.buttonColor || 'primary')">{{ row.buttonTitle || 'Editar' }}</span>
        @if (row.buttonIcon) {
          <tk-icon
            [name]="row.buttonIcon"
            [class]="'ink-' + (row.buttonColor || 'primary')"
            aria-hidden="true"
          />
        }
      </button>
    } @else if (!row.id && canCollapse()) {
      <button
        type="button"
        class="tk-key is-icon is-clear"
        [attr.aria-label]="collapsed() ? 'Mostrar' : 'Esconder'"
        [attr.aria-expanded]="!collapsed()"
        (click)="collapse.emit()"
      >
        <tk-icon
          [name]="collapsed() ? 'add-circle-outline' : 'remove-circle-outline'"
          [class]="collapsed() ? 'ink-primary' : 'ink-danger'"
          aria-hidden="true"
        />
      </button>
    }
  `,
  styleUrl: './list-header.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[class]': 'classes()' },
})
export class ListHeaderComponent {
  /**
   * Required, so reading it before the parent has set it throws; the computed below reads it only
   * when the host class is needed.
   */
  readonly item = input.required<ListItem>();
  /**
   * Has no effect on a row with an id, even when `hideButton` takes its edit button away: such a
   * row shows neither.
   */
  readonly canCollapse = input(false);
  readonly collapsed = input(false);
  /**
   * No id goes along, so the parent has to know which row this header stands for.
   */
  readonly edit = output();
  readonly remove = output();
  readonly collapse = output();

  /**
   * Parts that are false, empty or undefined drop out before the join: colour 'light' with a
   * margin gives 'tk-group is-filled color-light has-margin'. Only the exact value 'center'
   * centres the row.
   */
  protected readonly classes = computed(() => {
    const item = this.item();
    return [
      'tk-group',
      item.color && `is-filled color-${item.color}`,
      item.align === 'center' && 'is-centered',
      item.margin && 'has-margin',
      item.padding && 'has-padding',
      item.highlight && 'is-apart',
    ]
      .filter(Boolean)
      .join(' ');
  });

  /**
   * A missing colour gives no class at all, where plain joining would give 'ink-undefined'. The
   * edit button doesn't use this, because it falls back to 'primary' instead.
   */
  protected ink(color: string | null | undefined): string {
    return color ? `ink-${color}` : '';
  }
}
