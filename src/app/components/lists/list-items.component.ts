/*
 * Sorts rows into kinds for its template, hands them to `DrawnRows` and reports touches to the
 * parent without acting on the records. The items come from outside and are never changed here;
 * the fold state is the component's own. Arrow keys move the real focus between the touch areas
 * found in the DOM, so they reach only rows that are drawn at that moment.
 */
import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  inject,
  input,
  linkedSignal,
  output,
} from '@angular/core';
import { IconComponent } from '../../core/icons/icon.component';
import { MenuController } from '@ionic/angular/menu-controller';
import { ImagesService } from '../../core/images/images.service';
import { PlatformService } from '../../core/platform/platform.service';
import { DrawnRows } from './rows/drawn-rows';
import { ListHeaderComponent } from './list-header.component';
import type { ListItem, ListItemId } from './rows/list-item';
import { ListRowComponent } from './rows/list-row.component';

const EMPTY_LIST: readonly ListItem[] = [{ title: '-- Não foram encontrados registos. --', align: 'center' }];
/**
 * Counts the lists built in this module, so each gets its own prefix, 'list-1-', then 'list-2-',
 * and the same row id in two lists doesn't clash.
 */
let lists = 0;

/** Draws rows that are plain records, and reports touches by the row's id. */
@Component({
  selector: 'component-list-items',
  imports: [IconComponent, ListHeaderComponent, ListRowComponent, NgTemplateOutlet],
  templateUrl: './list-items.component.html',
  styleUrl: './list-items.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ListItemsComponent {
  private readonly menus = inject(MenuController);
  private readonly images = inject(ImagesService);
  private readonly platform = inject(PlatformService);

  readonly items = input<readonly ListItem[]>([]);
  readonly useButton = input(true);
  readonly useDetail = input(true);
  /** The look of a menu; a touch also closes the open side menu. */
  readonly useMenu = input(false);
  readonly useBold = input(false);
  readonly useStriped = input(false);
  readonly useColumns = input(false);
  readonly useEmpty = input(false);
  readonly useCollapsed = input(false);
  readonly isCollapsed = input(false);
  readonly collapsedText = input('');
  readonly itemActiveColor = input('primary');
  readonly lines = input<'inset' | 'full' | 'none'>('inset');
  /** The id of the row that has to be seen whole, also one that stands far down a long list. */
  readonly inSight = input<ListItemId>();

  readonly itemClick = output<ListItemId>();
  /** The same by the row itself: lines of two documents may have one id. */
  readonly rowClick = output<ListItem>();
  readonly itemAction = output<ListItemId>();
  readonly itemDelete = output<ListItemId>();

  protected readonly listId = `list-${++lists}-`;
  /**
   * Read once when the component is built, so it doesn't follow a later change.
   */
  protected readonly canShowColumns = this.platform.isWeb || this.platform.isTablet;
  /**
   * Starts folded only when both inputs are true. A toggle by the operator holds until one of
   * these inputs changes.
   */
  protected readonly collapsed = linkedSignal(() => this.useCollapsed() && this.isCollapsed());
  protected readonly drawn = new DrawnRows(
    computed(() => (this.useEmpty() && !this.items().length ? EMPTY_LIST : this.items())),
    this.inSight,
  );

  protected kindOf({ type, hidden }: ListItem): string | null {
    // Comes before the check of `hidden`, so a divider or splitter keeps its kind even when it is
    // marked as hidden.
    if (type === 'divider' || type === 'splitter') return type;
    // Folding takes away only rows of type 'button'; plain items and headers stay.
    if (hidden || (type === 'button' && this.collapsed())) return null;
    return type === 'header' || type === 'button' ? type : 'item';
  }

  protected pick(item: ListItem): void {
    // Zero and an empty text count as no id, just like undefined.
    if (!item.id) return;
    this.itemClick.emit(item.id);
    // Both outputs fire for one touch, so a parent should act on only one of them.
    this.rowClick.emit(item);
    if (this.useMenu()) void this.menus.close();
  }

  protected preview(item: ListItem): void {
    // The first path that isn't empty wins, so `image` is used only when the other three are
    // missing.
    const picture = item.pos_image_path || item.photo_image_path || item.url || item.image;
    if (item.id && picture) void this.images.photoPreview(picture);
  }

  protected toggle(): void {
    this.collapsed.update((collapsed) => !collapsed);
  }

  /** The arrows lead from row to row, from the list itself to the first row in view. */
  protected onKey(event: KeyboardEvent): void {
    const step = { ArrowDown: 1, ArrowUp: -1 }[event.key];
    if (!step) return;
    const list = event.currentTarget as HTMLElement;
    const rows = Array.from(list.querySelectorAll<HTMLElement>('.touch'));
    // Looks in the parent of the touch area, so the focus may also lie on another control there
    // and the row still counts as the present one.
    const current = rows.findIndex((row) => row.parentElement!.contains(document.activeElement));
    // Beyond either end the index finds nothing, and the key keeps its normal effect in the
    // browser. With no row focused, both arrows lead to the first row in view.
    const next = current < 0 ? rows.find(isInView) : rows[current + step];
    if (!next) return;
    event.preventDefault();
    next.focus();
  }
}

function isInView(element: HTMLElement): boolean {
  const { left, top, width, height } = element.getBoundingClientRect();
  // Tests the middle point: a row at left 0, top 40, 300 wide and 60 high is asked for at 150, 70.
  // A row scrolled out of the window or covered at that point doesn't count.
  return document.elementFromPoint(left + width / 2, top + height / 2) === element;
}
