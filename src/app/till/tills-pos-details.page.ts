/*
 * Shows one tab of the tills, chosen by the `tab` part of the route, as a list with action keys.
 * Entering the page runs `setUp`, which puts into `content` a function from rights to view; `view`
 * applies it to the current rights, so a change of rights redraws without another load. The
 * session and day tabs load their totals each time, while the two list tabs are handed over once
 * and refreshed through `onReset`. A tapped key goes through `act` to the table `actions`, a
 * tapped row through `pick`. `showSession` also fills `session` and `missing`, which the estimated
 * print reads later.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { Subject } from 'rxjs';
import type { ListDialogAction, ListItemEvent, ListReset } from '../components/lists/rows/list-item';
import { ListItemsModalComponent } from '../components/lists/list-items-modal.component';
import type { ListOptions } from '../components/lists/list-options';
import { Stay } from '../components/section/stay';
import { ApiRoutesService } from '../core/api-routes/api-routes.service';
import { isCancelled } from '../core/cancelled';
import { ConsultDocsType, UserInfoSection } from '../core/enums';
import { recordWith } from '../core/http/failure.rules';
import { dropRestOfDoubleTap } from '../core/overlays/double-tap';
import { DatesService } from '../core/formats/dates.service';
import { NavService } from '../core/navigation/nav.service';
import { LoadersService } from '../core/overlays/loaders.service';
import { PlatformService } from '../core/platform/platform.service';
import type { ConsultRow } from '../core/records/consult-row.model';
import type { TillMovement, TillSession } from '../core/records/till.model';
import { PermissionsService } from '../core/rights/permissions.service';
import { AuthService } from '../core/session/auth.service';
import { Settings } from '../core/session/settings';
import { CompleteFiguresService } from '../offline/complete-figures.service';
import { isTillMovement, movementsList, sessionsList } from './till-lists.rules';
import { isOwnSession } from './tills-pos.rules';
import { tabOf, type TillTab } from './till-tabs.rules';
import {
  buildDayView,
  buildSessionView,
  DAY_TITLE,
  historyActions,
  movementActions,
  PAGE,
  SESSION_TITLE,
  type TillActionId,
  type TillRights,
} from './till-view.rules';
import { TillClosingService } from './till-closing.service';
import { TillMovementsService } from './till-movements.service';
import { TillsPosService } from './tills-pos.service';

type View = ListOptions<ConsultRow>;

/** One tab of the tills, and what can be done there. */
@Component({
  selector: 'app-tills-pos-details',
  imports: [ListItemsModalComponent],
  template: `
    @if (view(); as options) {
      <component-list-items-modal
        [options]="options"
        (actionClick)="act($event)"
        (itemClick)="pick($event)"
        (buttonClick)="setUp()"
      />
    }
  `,
  providers: [Stay],
  host: { class: 'ion-page' },
  styles: `
    :host {
      padding: var(--tk-gap);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TillsPosDetailsPage {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly auth = inject(AuthService);
  private readonly settings = inject(Settings);
  private readonly dates = inject(DatesService);
  private readonly closing = inject(TillClosingService);
  private readonly figures = inject(CompleteFiguresService);
  private readonly loaders = inject(LoadersService);
  private readonly movements = inject(TillMovementsService);
  private readonly nav = inject(NavService);
  private readonly permissions = inject(PermissionsService);
  private readonly platform = inject(PlatformService);
  /**
   * Comes from this component's own `providers`, so each page instance has its own. `isOver` is
   * asked after waits, before anything more is begun for a page that may have been left.
   */
  private readonly stay = inject(Stay);
  private readonly tills = inject(TillsPosService);

  /**
   * Taken once from the snapshot, so an instance stays with its address; what the address means is
   * worked out by the `tab` getter with the settings of the moment.
   */
  private readonly address = inject(ActivatedRoute).snapshot.params['tab'] as string;
  private session: TillSession | null = null;
  /** What its figures lack. */
  private missing = Promise.resolve('');
  /**
   * `showList` gives this to the list, and `reload` emits on it, so that the rows load again
   * without the list being replaced.
   */
  private readonly onReset = new Subject<ListReset>();
  /**
   * Each run makes a new object, which by identity would count as a change. Comparing as JSON
   * keeps `view` from being rebuilt when no right has changed; the keys are written in a fixed
   * order, so equal rights give equal texts.
   */
  private readonly rights = computed<TillRights>(
    () => ({
      closeSession: this.permissions.hasPermissionCloseSession(),
      viewSessionTotals: this.permissions.hasPermissionViewSessionTotals(),
      viewDayTotals: this.permissions.hasPermissionViewDayTotals(),
      closeDay: this.permissions.hasPermissionCloseDay(),
      addMovements: this.permissions.hasPermissionPosCreateEntryExitTillDocs(),
    }),
    { equal: (last, next) => JSON.stringify(last) === JSON.stringify(next) },
  );
  /** What there is to see; figures and keys are always those of whoever stands at the till. */
  private readonly content = signal<((rights: TillRights) => View) | null>(null);
  protected readonly view = computed<View | null>(() => {
    const build = this.content();
    // Null until the first `show` or `showList`, and the template draws nothing then. The builder
    // is spread last, so what it gives wins over the defaults in `PAGE`.
    return build && { ...PAGE, ...build(this.rights()) };
  });

  /**
   * Ionic calls this at each entry, also when a kept page is shown again, so the totals are loaded
   * anew then.
   */
  async ionViewWillEnter(): Promise<void> {
    await this.setUp();
    // Read only after `setUp`, which may have loaded the user again and moved on to another
    // session.
    const tab = this.tab;
    const asksToOpen = tab?.is === 'session' && tab.isCurrent && this.settings.appAskSessionTillOpenValue;
    // The page may have been left while the totals loaded, or no session may have come; the
    // question for the opening value is asked in neither case.
    if (!this.stay.isOver && this.session && asksToOpen && this.settings.isSomebodyHere)
      await this.act('open-session');
  }

  /**
   * Without a known tab, without a session in the settings or after the page is over, this returns
   * at once and leaves on the screen what was there.
   */
  protected async setUp(): Promise<void> {
    const { tab } = this;
    if (!tab || !this.settings.appSessionId || this.stay.isOver) return;
    switch (tab.is) {
      case 'session':
        return this.showSession(tab);
      case 'day':
        return this.showDay(tab);
      case 'movements':
        return this.showList((rights) => ({
          title: 'Movimentos de Caixas',
          searchPlaceholder: 'Pesquise por Nº de Doc, Cliente...',
          actions: movementActions(rights),
          endpoint: movementsList(this.apiRoutes.getConsultUrl(ConsultDocsType.movements), this.settings),
        }));
      case 'history':
        return this.showList((rights) => ({
          title: 'Histórico de Caixas',
          searchPlaceholder: 'Pesquise por Sessão, Utilizador...',
          actions: historyActions(rights),
          endpoint: sessionsList(this.apiRoutes.getConsultUrl(ConsultDocsType.sessions)),
        }));
    }
  }

  /**
   * Runs `work` and afterwards `then`. A cancelled `work` still leads to `then`, so the totals
   * load again even after somebody steps back from closing; another error is thrown on and skips
   * it.
   */
  protected async act(id: ListDialogAction['id']): Promise<void> {
    // Before anything lies above the keys, the second half of a double tap would begin the same once more.
    dropRestOfDoubleTap();
    // The cast is not checked at run time: an id without an entry in `actions` makes this line
    // throw.
    const { work, then } = this.actions[id as TillActionId];
    try {
      await work();
    } catch (error) {
      if (!isCancelled(error)) throw error;
    }
    if (!this.stay.isOver) await then?.();
  }

  /**
   * Rows react in the two list tabs only. A movement must also pass `isTillMovement`, because
   * `movementOf` relies on its nature being there; other rows return without a reload.
   */
  protected async pick({ item, _item: row }: ListItemEvent<ConsultRow>): Promise<void> {
    const { is } = this.tab ?? {};
    if (!item) return;
    try {
      if (is === 'history') {
        // Looking at a till changes no row, so the list is left as it is.
        if ((await this.closing.openSessionActions(item)) === 'view-till') return;
      } else if (is === 'movements' && isTillMovement(row)) {
        await this.movements.openTillBoundActions(item, movementOf(row));
      } else return;
    } catch (error) {
      if (!isCancelled(error)) throw error;
    }
    // After a failure too: what got no answer may have been done.
    this.reload();
  }

  /**
   * `setUpAgain` and `reload` are arrow fields so that `actions` can hold them without losing
   * `this`. They must stand above `actions`: fields are initialised in order, and further down
   * they would be stored there as undefined.
   */
  private readonly setUpAgain = () => this.setUp();
  private readonly reload = () => {
    if (!this.stay.isOver) this.onReset.next({ reset: true });
  };

  /** Stepping back from `work` is no reason to leave out what comes `then`. */
  private readonly actions: Record<
    TillActionId,
    { work: () => Promise<unknown>; then?: () => void | Promise<void> }
  > = {
    'open-session': {
      // When the opening value is no longer missing, `&&` ends the work without a numpad, and
      // `then` just loads the session as it is now.
      work: async () => (await this.auth.isOpeningValueMissing()) && this.tills.openSetWorkingCapitalModal(),
      then: this.setUpAgain,
    },
    'print-session': { work: () => this.tills.printSession(this.sessionId), then: this.setUpAgain },
    'close-session': { work: () => this.closing.closeSession(this.sessionId), then: this.setUpAgain },
    'print-estimated-session': {
      // Does nothing while no session is loaded. `missing` is the promise that `showSession`
      // began, so the print waits for it if it is not settled yet.
      work: async () => this.session && this.tills.printEstimatedSession(this.session, await this.missing),
    },
    'set-default-working-capital': { work: () => this.tills.openSetDefaultWorkingCapitalModal() },
    'print-location': {
      work: () => this.tills.printLocation(this.settings.locationId, this.date),
      then: this.setUpAgain,
    },
    'close-location': {
      work: () => this.closing.closeLocation(this.settings.locationId, this.date),
      then: this.setUpAgain,
    },
    'consult-daily': {
      // Leads to the tab of the chosen day: "2025-03-14" becomes `daily-2025-03-14`. Stepping back
      // from the question rejects before there is any navigation.
      work: async () => this.nav.gotoPosTab(null, 'tills', `daily-${await this.tills.askViewLocationDate()}`),
    },
    'close-daily': {
      work: async () => {
        const date = await this.tills.askViewLocationDate(false, true);
        // `finally` reloads after success and failure alike. It hangs on the closing and not in
        // `then`, so that stepping back from the date question leaves the list alone.
        await this.closing.closeLocation(this.settings.locationId, date).finally(this.reload);
      },
    },
    'print-daily-ranges': {
      work: async () => {
        const range = await this.tills.askViewLocationDate(true);
        await this.tills.printLocation(this.settings.locationId, range);
      },
    },
    'add-till-inbound': { work: () => this.addMovement(false), then: this.reload },
    'add-till-outbound': { work: () => this.addMovement(true), then: this.reload },
  };

  /**
   * Goes straight on to the actions of the new movement. Without an id or a description there is
   * nothing to offer them for, and the work ends quietly.
   */
  private async addMovement(isOutbound: boolean): Promise<void> {
    const movement = await this.movements.openAddTillBound(isOutbound);
    if (movement?.id && movement.description)
      await this.movements.openTillBoundActions(movement.id, movement);
  }

  private async showSession(tab: Extract<TillTab, { is: 'session' }>): Promise<void> {
    const { id, isCurrent } = tab;
    if (!id) return;
    // Awaited before the totals are asked for, so that they can include what is sent here.
    await this.figures.sendFirst({ alsoActions: isCurrent, session: id });
    // Not awaited: the totals need not wait for it, only the estimated print does.
    this.missing = this.figures.whatIsMissing(id);
    this.session = await this.stay.load('Consultar Totais de Caixa', async () =>
      recordWith(await this.apiRoutes.viewSession(id), 'session_date'),
    );
    // The builder below keeps this local one, so it goes on showing the session of this load even
    // if the field is set again.
    const { session } = this;
    // A current session that comes back closed may have a successor. `setUp` then starts over and
    // reads `tab` anew, instead of going on with the old `id`.
    if (isCurrent && session && !session.is_session_open && (await this.isOpenedAnew(id)))
      return this.setUp();
    const flags = {
      isOpeningPending: isCurrent && this.settings.appAskSessionTillOpenValue,
      asksOpeningValue: this.settings.configAppAskSessionTillOpenValue,
      isWeb: this.platform.isWeb,
      longDate: this.longDate,
    };
    this.show((rights) => (session ? buildSessionView(session, rights, flags) : { title: SESSION_TITLE }));
  }

  /** Somebody has closed the till from another place. Where it was opened anew, work goes on in that session. */
  private async isOpenedAnew(closed: string): Promise<boolean> {
    // The user is loaded first because the next line compares `closed` with the session in the
    // settings. If both are still the same, such as 7 and "7", nothing was opened anew and the
    // closed session is shown.
    const maySell = await this.auth.loadUser(true, UserInfoSection.app_session);
    if (!maySell || this.stay.isOver || isOwnSession(this.settings, closed)) return false;
    await this.loaders.showAlert(
      'A Caixa foi Fechada e Aberta de Novo!',
      'Alguém fechou esta caixa noutro posto e voltou a abri-la. A partir de agora trabalha na nova sessão.',
      { color: 'primary' },
    );
    return true;
  }

  private async showDay({ date }: Extract<TillTab, { is: 'day' }>): Promise<void> {
    if (!this.settings.companyCode) return;
    await this.figures.sendFirst();
    const day = await this.stay.load('Consultar Totais do Dia', async () =>
      recordWith(await this.apiRoutes.viewLocation(this.settings.locationId, date), 'sessions_date'),
    );
    const { longDate } = this;
    // When no day was loaded, the title alone is shown.
    this.show((rights) => (day ? buildDayView(day, rights, { longDate }) : { title: DAY_TITLE }));
  }

  /**
   * Totals are neither searched nor tapped, so both are switched off unless the builder says
   * otherwise. Each call replaces the content, unlike `showList`.
   */
  private show(build: (rights: TillRights) => View): void {
    this.content.set((rights) => ({ hideSearch: true, tappable: false, ...build(rights) }));
  }
  /** The list keeps what was searched and loads by itself: it is handed over once. */
  private showList(build: (rights: TillRights) => View): void {
    if (!this.content()) this.content.set((rights) => ({ onReset: this.onReset, ...build(rights) }));
  }

  private readonly longDate = (date: string) => this.dates.getLocaleDateString(date);

  /**
   * Worked out at each read, as the settings may have changed since. Whoever needs the same tab
   * across several steps keeps it in a local.
   */
  private get tab(): TillTab | null {
    return tabOf(this.address, this.settings);
  }
  private get sessionId(): string {
    return this.tab?.is === 'session' ? this.tab.id : '';
  }
  private get date(): string {
    return this.tab?.is === 'day' ? this.tab.date : '';
  }
}

/**
 * Missing texts become empty ones, but the `!` on the nature checks nothing at run time: the row
 * has to be tested with `isTillMovement` before.
 */
const movementOf = (row: ConsultRow): TillMovement => ({
  id: row.id,
  description: row.description ?? '',
  document_name: row.document_name ?? '',
  document_nature: row.document_nature!,
});
