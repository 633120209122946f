/*
 * Covers the resting terminal with a clock and, where salesmen sign in, a choice of salesman with
 * PIN entry. Touches bubble to the host and end in leave, which emits dismiss once somebody is
 * signed in and otherwise asks who is there. Keys take their own path through keyOf, which offers
 * the same steps as the on-page keypad. The chosen id and the typed PIN are the state that both
 * paths share, and isGone keeps the page from being dismissed twice.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  DestroyRef,
  inject,
  input,
  OnInit,
  output,
  signal,
} from '@angular/core';
import { IconComponent } from '../core/icons/icon.component';
import { BrandingPlace } from '../core/enums';
import { momentIn } from '../core/formats/dates.rules';
import { PlatformService } from '../core/platform/platform.service';
import { AuthService } from '../core/session/auth.service';
import { Settings } from '../core/session/settings';
import type { SalesmanEntry } from '../core/records/salesman.model';
import { PosSidebarComponent } from './pos-sidebar.component';
import { KeypadComponent } from '../components/numpad/keypad.component';
import { type KeyAnswer, listenToKeys } from '../core/keys/key-router.service';
import { ActiveSalesmanService } from './active-salesman.service';
import { IDLE_STATION, IDLE_SYNC } from './idle-station';
import { clockText, findSalesman, isRightPin, salesmanWords } from './salesman.rules';

/**
 * The clock shows minutes but ticks each half minute, so it can lag by up to about 30 seconds: a
 * change at 23:30:00 may show at 23:30:15.
 */
const CLOCK_EVERY = 30_000;
const SYNC_AFTER = 60_000;

/** The terminal at rest, and its lock: with salesman authentication only a salesman gets past it. */
@Component({
  selector: 'app-screensaver-pos',
  imports: [IconComponent, KeypadComponent, PosSidebarComponent],
  templateUrl: './screensaver-pos.page.html',
  styleUrl: './screensaver-pos.page.scss',
  host: { class: 'container-screensaver tk-cobalt', '(click)': 'leave()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ScreensaverPosPage implements OnInit {
  readonly openSalesman = input(false);
  readonly dismiss = output<void>();

  private readonly auth = inject(AuthService);
  /**
   * Has to stay above useSidebar and clock, whose initialisers already read it; fields are
   * initialised in the order they are written.
   */
  protected readonly settings = inject(Settings);
  protected readonly platform = inject(PlatformService);
  private readonly salesmanService = inject(ActiveSalesmanService);
  private readonly station = inject(IDLE_STATION);
  private readonly sync = inject(IDLE_SYNC);

  protected readonly useSidebar = !this.settings.terminalPosUseLayoutTabs;
  /**
   * Set on dismissal and on destruction. A late call to leave then returns early instead of
   * emitting from a destroyed output, which Angular answers with an error.
   */
  private readonly isGone = signal(false);
  private clockTimer?: ReturnType<typeof setInterval>;
  private syncTimer?: ReturnType<typeof setTimeout>;

  protected readonly clock = signal(this.readClock());
  protected readonly isAsking = signal(false);
  /**
   * 0 means nobody is chosen, as findSalesman returns null for it.
   */
  private readonly chosenId = signal(0);
  protected readonly pin = signal('');

  protected readonly salesmen = computed(() => this.settings.salesmen);
  /** Read from the record each time, so that a changed PIN holds at once. */
  protected readonly chosen = computed(() => findSalesman(this.salesmen(), this.chosenId()));
  /**
   * Keeps the grid between two and four columns: 1 salesman gives 2, 3 give 3, and 9 give 4.
   */
  protected readonly columns = computed(() => Math.min(4, Math.max(2, this.salesmen().length)));
  protected readonly words = computed(() => salesmanWords(this.settings.terminalPosLayoutModeIsRestaurant));
  protected readonly company = computed(() => this.settings.commercialName || this.settings.companyName);

  constructor() {
    listenToKeys({ key: (event) => this.keyOf(event), typesCodes: () => true });
    inject(DestroyRef).onDestroy(() => {
      this.isGone.set(true);
      clearInterval(this.clockTimer);
      clearTimeout(this.syncTimer);
    });
  }

  ngOnInit(): void {
    this.clockTimer = setInterval(() => this.clock.set(this.readClock()), CLOCK_EVERY);
    if (this.openSalesman()) this.ask();
    // Runs once per page. Any touch cancels it in leave, and nothing here starts it again.
    this.syncTimer = setTimeout(() => void this.sync(), SYNC_AFTER);
    void this.station?.applyPosBranding(BrandingPlace.screensaver);
  }

  private readClock() {
    return clockText(momentIn(this.settings.companyZone, new Date()));
  }

  /** On a phone a dialog asks who is there. Not when the company has no salesmen: only this page offers to sign out then. */
  private ask(): void {
    const { isWeb, isTablet } = this.platform;
    if (isWeb || isTablet || this.settings.terminalPosForceDesktopView || !this.salesmen().length)
      this.isAsking.set(true);
    else void this.salesmanService.selectActiveSalesmanModal();
  }

  /**
   * Digits typed for somebody else are dropped first. The id must be set before enter is called,
   * because enter works on the chosen salesman; one without a PIN is signed in at once.
   */
  protected select(salesman: SalesmanEntry): void {
    this.pin.set('');
    this.chosenId.set(salesman.value);
    if (!salesman.pin) this.enter();
  }

  protected backToSalesmen(): void {
    this.chosenId.set(0);
    this.pin.set('');
  }

  /**
   * C empties the whole entry, the point starts a change of PIN, and any other key is appended as
   * text, so '0' then '7' stays '07'.
   */
  protected press(key: string): void {
    if (key === 'C') this.pin.set('');
    else if (key === '.') void this.changePin();
    else this.pin.update((pin) => pin + key);
  }

  private async changePin(): Promise<void> {
    const salesman = this.chosen();
    if (!salesman) return;
    // The present PIN goes along, or an empty text if there is none. A false result is treated
    // like a wrong PIN: the entry is emptied and the message shown.
    const isChanged = await this.salesmanService.changeSalesmanPin(salesman, salesman.pin ?? '');
    if (!isChanged) this.refusePin();
  }

  protected enter(): void {
    const salesman = this.chosen();
    if (!salesman) return;
    if (salesman.pin && !isRightPin(this.pin(), salesman.pin)) return this.refusePin();
    // Must come before leave, which dismisses the page only if settings.isSomebodyHere already
    // holds.
    this.salesmanService.setActiveSalesman(salesman.value);
    this.leave();
  }

  private refusePin(): void {
    this.pin.set('');
    void this.salesmanService.showWrongPin();
  }

  protected logout(): void {
    void this.auth.logout();
  }

  /** Every touch ends here, after the control that was touched has done its work. */
  protected leave(): void {
    // Done before the other checks, so that even a touch that does not dismiss the page cancels
    // the synchronisation. On a phone isAsking stays false, so each further touch opens the dialog
    // again.
    clearTimeout(this.syncTimer);
    if (this.isGone()) return;
    if (this.settings.isSomebodyHere) {
      this.isGone.set(true);
      this.dismiss.emit();
    } else if (!this.isAsking()) this.ask();
  }

  /**
   * Returns the step for a key, or undefined for a key this page does not take. Before a salesman
   * is chosen, a key counts as a touch unless the list is already showing.
   */
  private keyOf({ key, repeat }: KeyboardEvent): KeyAnswer | undefined {
    if (key === 'Tab') return undefined;
    if (!this.chosen()) return this.isAsking() ? undefined : () => this.leave();
    // A held key is taken but does nothing, so one long press adds one digit and a held Enter does
    // not submit the PIN again and again.
    if (repeat) return () => undefined;
    if (/^[0-9.]$/.test(key)) return () => this.press(key);
    if (['c', 'C', 'Backspace', 'Delete'].includes(key)) return () => this.press('C');
    if (key === 'Escape') return () => this.backToSalesmen();
    return key === 'Enter' ? () => this.enter() : undefined;
  }
}
