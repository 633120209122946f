import { DestroyRef, inject, Injectable, signal } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import { environment } from '../environment';
import { isUnfetched } from '../later';
import { Dialogs } from '../overlays/dialogs.service';
import { LAZY_SCREENS } from '../overlays/lazy-screens';
import { LoadersService } from '../overlays/loaders.service';
import { NetworkService } from '../platform/network.service';
import { PlatformService } from '../platform/platform.service';
import { UserRecordStore } from '../session/user-record.store';
import { Texts } from '../translations/texts.service';
import { generateGuid, isSameId } from '../utils';
import { MissingPartService } from './missing-part.service';
import { tabAddress } from './navigation.rules';

const RESTARTED_AT = 'restarted-at';

/** What the sign-in screen is told by whoever leads there. */
export interface Leaving {
  /** The application closes once that screen stands. */
  quits?: boolean;
}

/**
 * The ways through the till. A navigation that fails leaves the screen where it was. Each replaces the one before in
 * the browser's history, whose back button would else change the page under an open dialog.
 */
@Injectable({ providedIn: 'root' })
export class NavService {
  private readonly navController = inject(NavController);
  private readonly loaders = inject(LoadersService);
  private readonly dialogs = inject(Dialogs);
  private readonly missingPart = inject(MissingPartService);
  private readonly network = inject(NetworkService);
  private readonly platform = inject(PlatformService);
  private readonly screens = inject(LAZY_SCREENS);
  private readonly record = inject(UserRecordStore);
  private readonly text = inject(Texts).get;

  /** A customer pays, or reads his bill on this screen: no lock, no new prices and no other page may come between. */
  readonly isCustomerBusy = signal(false);
  /** Somebody sells here, or has a table open: what can wait until he has finished comes up afterwards. */
  readonly isSaleOpen = signal(false);

  constructor() {
    // The browser's back button, or a closed tab: money may just be on its way.
    const ask = (event: Event) => this.isCustomerBusy() && event.preventDefault();
    addEventListener('beforeunload', ask);
    inject(DestroyRef).onDestroy(() => removeEventListener('beforeunload', ask));
  }

  /** As root, the screens before it are forgotten and destroyed. */
  navigateTo(url: string | unknown[], root = true): void {
    if (!url.length) return;
    const target = typeof url === 'string' && !url.startsWith('/') ? `/${url}` : url;
    const move = () => (root ? this.moveTo(target) : this.navController.navigateForward(target as string));
    this.sayWhenSlow(move).catch((error: unknown) => {
      if (isUnfetched(error)) void this.missingPart.tell(move);
      else console.warn('The screen could not be opened', error);
    });
  }

  /** Nobody can stay behind: where the page can't be fetched, the browser tries the whole till again. */
  gotoLogin(leaving: Leaving = {}): void {
    this.moveTo('/login', leaving).catch(() => location.assign('/login'));
  }
  gotoIntro(): void {
    this.navigateTo('intro');
  }
  gotoSelectCompany(): void {
    this.navigateTo('select-company');
  }
  gotoPos(): void {
    this.navigateTo('pos');
  }
  gotoHome(): void {
    this.navigateTo('pos/home');
  }
  gotoSale(): void {
    this.navigateTo('pos/sale');
  }
  gotoSaleSimple(): void {
    this.navigateTo('pos/sale/simple');
  }
  gotoSaleCheckout(): void {
    this.navigateTo('pos/sale/checkout');
  }
  gotoSaleTabs(): void {
    this.navigateTo('pos/sale/tabs');
  }
  gotoOrders(): void {
    this.navigateTo('pos/orders-offline');
  }
  gotoKds(): void {
    this.navigateTo('pos/kds');
  }
  gotoSettings(): void {
    this.navigateTo('pos/settings');
  }
  gotoTills(): void {
    this.navigateTo('pos/tills');
  }
  gotoTillsHistory(): void {
    this.navigateTo('pos/tills/history');
  }
  gotoCustomers(): void {
    this.navigateTo('pos/other-tables/customers');
  }
  gotoFamilies(): void {
    this.navigateTo('pos/other-tables/families');
  }
  gotoProducts(): void {
    this.navigateTo('pos/other-tables/products');
  }
  gotoOtherTables(): void {
    this.navigateTo('pos/other-tables');
  }

  /** Before the first sale the till has to be opened; `ask` tells the operator so. */
  async gotoTill(ask = false): Promise<void> {
    if (ask) {
      await this.loaders.confirmActionAlert(
        this.text('INTRO.Não Efectuou Abertura de Caixa!'),
        this.text("INTRO.Para iniciar vendas deve abrir caixa em 'Caixa → Abertura de Caixa'"),
        { hideCancel: true, confirmText: this.text('INTRO.Abrir Caixa') },
      );
    }
    this.navigateTo('pos/tills/current');
  }

  /** Opens a tab of the shell and marks its entry in the menu that led there. */
  async gotoPosTab(
    tabs: readonly { id?: string | number; active?: boolean }[] | null,
    tab = '',
    sub: string | number = '',
  ): Promise<void> {
    tabs?.forEach((entry) => (entry.active = isSameId(entry.id, sub)));
    await this.loaders.closeAllOverlays();
    this.navigateTo(tabAddress(tab, String(sub)));
  }

  async gotoLogout(): Promise<void> {
    await this.loaders.closeAllOverlays();
    this.navigateTo('pos/logout');
  }
  async gotoChangeCompany(): Promise<void> {
    const isStillHere = this.record.rememberOperator();
    await this.network.requireNetwork();
    // Else a colleague who has taken over the till meanwhile would find himself out of it.
    if (!isStillHere()) return;
    await this.loaders.closeAllOverlays();
    this.gotoSelectCompany();
  }

  /** Opens the functions menu over the current screen. */
  async gotoActions(): Promise<void> {
    const menu = await this.sayWhenSlow(async () => this.screens.functionsMenu?.());
    if (!menu) return;
    const dialog = this.dialogs.open(menu, {
      label: 'Funções',
      inputs: { isModal: true },
      on: { dismiss: () => void dialog.close() },
      cssClass: 'modal-large-wide',
    });
  }

  /** Leaves the till for the sign-in page of the cloud service. */
  gotoAccountsLogin(): void {
    location.assign(`${environment.BASE_URL}/accounts/login/`);
  }

  /** Starts the till anew, and leads back to this screen. */
  restartHere(): void {
    sessionStorage.setItem(RESTARTED_AT, location.pathname);
    this.platform.reload();
  }

  /** The screen to enter the till with, told once: where it was restarted, else the first one. */
  takeStart(): string {
    const address = sessionStorage.getItem(RESTARTED_AT);
    sessionStorage.removeItem(RESTARTED_AT);
    return address ?? 'pos';
  }

  /** For who wants to: without a network the till would not come back, and might have gone on selling offline. */
  async restartPos(): Promise<void> {
    await this.network.requireNetwork();
    this.reloadPos();
  }

  /** Starts the till anew; the changing query gets past every cache. */
  reloadPos(): void {
    location.assign(`/?v=${generateGuid()}`);
  }

  isHomeRoute(url: string): boolean {
    return url.includes('pos/home');
  }

  /** On a slow connection a screen that nobody has opened yet is still on its way: without a word the key seems dead. */
  private sayWhenSlow<T>(open: () => Promise<T>): Promise<T> {
    return this.loaders.tellWhenSlow('A Abrir...', 'Por Favor Aguarde.', open);
  }

  /** `info` is for this one navigation: a page that is loaded anew has none. */
  private moveTo(target: string | unknown[], info?: Leaving): Promise<boolean> {
    return this.navController.navigateRoot(target as string, { replaceUrl: true, info });
  }
}
