/*
 * Draws a zone's tables to the scale of the element's measured size and reports taps on them.
 * While tables are set up, a pull runs from grasp through drag to drop, which saves the new place
 * and then lets go. The pull is kept in a signal, so each step redraws the items without touching
 * the stored tables.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  DestroyRef,
  ElementRef,
  inject,
  output,
  signal,
} from '@angular/core';
import { TableStatus, TableType } from '../../core/enums/tables';
import { IconComponent } from '../../core/icons/icon.component';
import type { RestTable } from '../../core/records/restaurant.model';
import {
  followed,
  placeOnPlan,
  planScale,
  type Pull,
  pulledTo,
  reachOf,
  type Size,
} from './floor-plan.rules';
import { furnitureOf } from './furniture.rules';
import { TablesConfiguration } from './tables-configuration';
import { TablesState } from './tables-state';
import { isTable, tableColor, tableNote, type TableView } from './tables-view.rules';

/** The zone's room seen from above, drawn as large as its place allows. While the tables are set up, they are moved here. */
@Component({
  selector: 'component-floor-plan',
  imports: [IconComponent],
  templateUrl: './floor-plan.component.html',
  styleUrl: './floor-plan.component.scss',
  host: { class: 'tk-paper', '[class.is-configuring]': 'state.isConfiguring()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FloorPlanComponent {
  private readonly configuration = inject(TablesConfiguration);
  protected readonly state = inject(TablesState);

  readonly tableClick = output<number>();
  readonly floorClick = output();

  private readonly place = signal<Size | null>(null);
  private readonly pull = signal<Pull | null>(null);
  /**
   * Where the pointer went down, in window coordinates. It is cleared as soon as the table is
   * dropped, while the pull itself lasts until saving has ended; in between, neither a drag nor a
   * new grasp has any effect.
   */
  private graspedAt: { x: number; y: number } | null = null;
  /** The touch that ends a pull is none. */
  private wasPulled = false;

  protected readonly scale = computed(() => {
    const [zone, place] = [this.state.zone(), this.place()];
    // While it is set up, things are put where there are none yet.
    const reach = this.state.isConfiguring()
      ? undefined
      : reachOf(this.state.views().map(({ table }) => table));
    // Nothing comes out until both the zone and the measured place are known; the items are drawn
    // at 1 to 1 meanwhile.
    return zone && place && planScale(zone, place, reach);
  });
  protected readonly floor = computed(() => {
    const pattern = this.state.zone()?.background_pattern as TableType | undefined;
    const { texture } = furnitureOf(pattern);
    // A pattern without a fit of its own is tiled. FITS stands below the class, which works
    // because it is read only when this is computed.
    return texture ? { image: `url(${texture})`, fit: FITS[pattern!] ?? 'tiled' } : null;
  });
  protected readonly items = computed(() => {
    const [scale, work] = [this.scale() ?? { x: 1, y: 1 }, this.state.work()];
    // The table being worked on shows the progress text in place of its own info.
    return this.state
      .views()
      .map((view) => (view.table.id === work?.id ? { ...view, info: work.text } : view))
      .map((view) => itemOf(view, this.pull(), scale));
  });

  constructor() {
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const sized = new ResizeObserver(() => {
      const { clientWidth: width, clientHeight: height } = host;
      // A host without width or height, such as a hidden one, keeps the last size instead of
      // scaling to nothing.
      if (width && height) this.place.set({ width, height });
    });
    sized.observe(host);
    inject(DestroyRef).onDestroy(() => sized.disconnect());
  }

  protected touch(table: RestTable, event: Event): void {
    event.stopPropagation();
    // The click follows the end of a pull, so the mark has to outlast the drop.
    if (!this.wasPulled) this.tableClick.emit(table.id);
  }

  protected grasp({ id }: RestTable, event: PointerEvent): void {
    // One thing at a time: another finger would pull both.
    if (this.pull()) return;
    // Reset before the check for setting up, or a pull made there could swallow the first tap
    // afterwards.
    this.wasPulled = false;
    if (!this.state.isConfiguring()) return;
    // Keeps the moves coming to this table even when the pointer runs ahead of it.
    (event.currentTarget as Element).setPointerCapture(event.pointerId);
    this.graspedAt = { x: event.clientX, y: event.clientY };
    this.pull.set({ id, x: 0, y: 0 });
  }

  protected drag({ id }: RestTable, { clientX, clientY }: PointerEvent): void {
    const from = this.graspedAt;
    if (!from || this.pull()?.id !== id) return;
    // Measured from the grasp, not from the last move: grasped at 100 and now at 130, the distance
    // is 30, however many moves lay between.
    const [x, y] = [followed(clientX - from.x), followed(clientY - from.y)];
    // Stays set even if the table is pulled back to where it began; nothing is saved then, but it
    // was no tap either.
    if (x || y) this.wasPulled = true;
    this.pull.update((pull) => pull && { ...pull, x, y });
  }

  /** It stays where it was dropped until that is saved, or goes back when it can't be. */
  protected async drop(table: RestTable): Promise<void> {
    const pull = this.pull();
    if (!this.graspedAt || pull?.id !== table.id) return;
    this.graspedAt = null;
    try {
      if (pull.x || pull.y) await this.configuration.updateTable(table, pulledTo(table, pull));
    } finally {
      // Runs after a failed save too: without it the pull would stay and block every later grasp.
      this.letGo(table);
    }
  }

  protected letGo({ id }: RestTable): void {
    // A table that isn't the one being pulled must not end the pull of another.
    if (this.pull()?.id !== id) return;
    this.graspedAt = null;
    this.pull.set(null);
  }
}

/** The others repeat themselves. */
const FITS: Partial<Record<TableType, string>> = {
  [TableType.TEXTURE_9]: 'fitted',
  [TableType.TEXTURE_10]: 'covering',
  [TableType.TEXTURE_11]: 'fitted',
};

/**
 * Joins the place on the plan with what the table shows. Number, colour and filling are kept apart
 * for the drawing, while the name gathers whatever texts there are: '12' without info or note
 * stays '12'.
 */
function itemOf(view: TableView, pull: Pull | null, scale: { x: number; y: number }) {
  const { table, status, isLocked, name, info } = view;
  const place = placeOnPlan(table, pull, scale);
  const { width, height } = place.drawing;
  const note = tableNote(view);
  return {
    view,
    ...place,
    isTable: isTable(table),
    isNumber: /^\d+$/.test(name),
    viewBox: `0 0 ${width} ${height}`,
    color: (isTable(table) && tableColor(status, isLocked)) || 'medium',
    isFilled: status === TableStatus.occupied_consulted && !isLocked,
    note,
    name: [name, info, note].filter(Boolean).join(' '),
  };
}
