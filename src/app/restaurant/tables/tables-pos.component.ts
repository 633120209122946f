import { ChangeDetectionStrategy, Component, computed, effect, inject, output, signal } from '@angular/core';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { PosSale } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { SaleService } from '../../sale/sale.service';
import { MasterConnectionService } from '../../sale/store/master-connection.service';
import { SaleLocksService } from '../../sale/store/sale-locks.service';
import { saleWord } from '../../sale/store/sale-names.rules';
import { SaleStorageService } from '../../sale/store/sale-storage.service';
import { ActiveSalesmanService } from '../../salesman/active-salesman.service';
import { placesOf, type SalePlace } from './open-tables.rules';

const REFRESHED_EVERY = 15_000;
const OPENING = 'A Abrir...<br>Por Favor Aguarde.';

/** The tables of a zone, or the open sales where no tables are billed: whoever sells chooses one. */
@Component({
  selector: 'app-tables-pos',
  template: `
    @if (zones().length > 1) {
      <nav>
        @for (each of zones(); track each.id) {
          <button
            type="button"
            class="tk-key"
            [class.is-chosen]="each.id === zone()?.id"
            (click)="chosen.set(each.id)"
          >
            {{ each.description }}
          </button>
        }
      </nav>
    }
    <div class="places tk-scroll">
      @for (place of places(); track place.number) {
        <button type="button" class="tk-cell" (click)="open(place)">
          <span [class.is-number]="!place.table?.description">{{ place.name }}</span>
          <span class="tk-second tk-cut">{{ place.sale?._salesman }}</span>
          <span class="tk-state color-{{ stateOf(place) }}">{{ place.sale?._total_amount }}</span>
        </button>
      }
    </div>
    @if (isOutdated()) {
      <p class="tk-empty">{{ outdated }}</p>
    }
    @if (!zones().length) {
      <button type="button" class="tk-key is-main color-primary" (click)="openNew()">Nova Venda</button>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      grid-column: 1 / -1;
      gap: var(--tk-gap);
      min-height: 0;
    }
    nav {
      display: flex;
      flex: none;
      gap: var(--tk-gap);
      > .tk-key {
        flex: 1;
      }
    }
    .places {
      display: grid;
      flex: 1;
      grid-template-columns: repeat(auto-fill, minmax(min(180px, 30%), 1fr));
      grid-auto-rows: minmax(110px, 138px);
      gap: var(--tk-gap);
      min-height: 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TablesPosComponent {
  private readonly activeSalesman = inject(ActiveSalesmanService);
  private readonly settings = inject(Settings);
  private readonly loaders = inject(LoadersService);
  private readonly locks = inject(SaleLocksService);
  private readonly master = inject(MasterConnectionService);
  private readonly saleService = inject(SaleService);
  private readonly storage = inject(SaleStorageService);

  /** Opened or new, and locked to this terminal where several share their sales. */
  readonly saleClick = output<PosSale>();

  protected readonly zones = computed(() =>
    this.settings.isPosBillingSystemTables
      ? this.settings.restZones.filter((zone) => zone.tables?.length)
      : [],
  );
  protected readonly chosen = signal<number | null>(this.settings.restDefaultZoneId);
  protected readonly zone = computed(
    () => this.zones().find(({ id }) => id === this.chosen()) ?? this.zones()[0] ?? null,
  );
  /** Null while nobody has said which are open. */
  private readonly sales = signal<readonly PosSale[] | null>(null);
  protected readonly places = computed(() => placesOf(this.zone(), this.sales() ?? []));
  protected readonly isOutdated = signal(false);
  protected readonly outdated = `O Posto Principal não responde: as ${saleWord(this.settings)}s podem estar desactualizadas.`;

  private isOpening = false;
  private openings = 0;
  /** A table that this terminal has left, or could not quite open, may still be locked to it. */
  private mayHoldSome = true;

  constructor() {
    effect((onCleanup) => {
      void this.refresh();
      const timer = setInterval(() => void this.refresh(), REFRESHED_EVERY);
      onCleanup(() => clearInterval(timer));
    });
  }

  protected stateOf({ sale }: SalePlace): string {
    if (!this.sales()) return 'light';
    if (!sale) return 'success';
    return this.locks.canAcquirePosSale(sale) ? 'warning' : 'danger';
  }

  protected async open({ table, number }: SalePlace): Promise<void> {
    await this.once(async () => {
      // Another terminal may have opened it since the tables were read.
      const stored = await this.loaders.showWhenSlow(OPENING, () => this.storage.getPosSaleByNumber(number));
      if (!stored) return this.saleService.newPosSale({ number, table, save: true, acquire: true });
      if (this.locks.canAcquirePosSale(stored)) return this.locks.acquirePosSale(stored);
      await this.locks.errorPosSaleAlreadyLocked(stored);
      return null;
    });
  }

  protected async openNew(): Promise<void> {
    await this.once(() => this.saleService.newPosSale({ save: true, acquire: true }));
  }

  private async once(open: () => Promise<PosSale | null>): Promise<void> {
    if (this.isOpening) return;
    this.isOpening = true;
    this.openings++;
    try {
      if (!(await this.isSomebodyHere()) || !(await this.master.checkServerConnection())) return;
      const sale = await open();
      if (sale) this.saleClick.emit(sale);
      if (!sale || this.mayHoldSome) void this.refresh(sale);
    } catch (error) {
      this.loaders.handleLoadingMessageError('Abrir Venda', error);
      void this.refresh();
    } finally {
      this.isOpening = false;
    }
  }

  private async isSomebodyHere(): Promise<boolean> {
    if (!this.settings.posUseSalesmanAuthentication || this.settings.activeSalesmanId) return true;
    await this.activeSalesman.selectActiveSalesmanModal();
    return this.settings.activeSalesmanId > 0;
  }

  /** What this terminal has left is free for the others, unlike the sale that it has just opened. */
  private async refresh(opened: PosSale | null = null): Promise<void> {
    const { openings } = this;
    let sales = await this.storage.getPosSales().catch(() => null);
    this.isOutdated.set(!sales);
    // One that was opened meanwhile is locked because it is used.
    if (!sales || openings !== this.openings) return;
    if (this.mayHoldSome) {
      sales = await this.locks.releaseAllPosSales(sales.filter(({ guid }) => guid !== opened?.guid));
      this.mayHoldSome = this.locks.hasPosSalesLocked(sales);
    }
    this.sales.set(sales);
  }
}
