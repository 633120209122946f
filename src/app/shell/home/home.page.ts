/*
 * Shows the operator and the terminal on the welcome screen and leads on to the sale screen, the
 * notices or the other actions. What the template shows is computed from the settings, the
 * platform and the layouts. Each time the screen comes up, ionViewDidEnter refreshes the header's
 * devices, the branding and the count of waiting work, and moves on by itself if a new sale has
 * been prepared. The key to the sale screen goes through WayToSaleService, which is fetched
 * separately and may decide to stay here.
 */
import { ChangeDetectionStrategy, Component, computed, inject, viewChild } from '@angular/core';
import { IconComponent } from '../../core/icons/icon.component';
import { LogoComponent } from '../../components/chrome/logo.component';
import { salesmanWords } from '../../salesman/salesman.rules';
import { injectLater, later } from '../../core/later';
import { NavService } from '../../core/navigation/nav.service';
import { dropRestOfDoubleTap } from '../../core/overlays/double-tap';
import { PlatformService } from '../../core/platform/platform.service';
import { AuthService } from '../../core/session/auth.service';
import { Settings } from '../../core/session/settings';
import { TokensService } from '../../core/session/tokens.service';
import type { TextKey } from '../../core/translations/dictionary.rules';
import { Texts } from '../../core/translations/texts.service';
import { injectSync } from '../../offline/fetch-sync';
import { SessionHeaderPosComponent } from '../../header/session-header-pos.component';
import { delay } from '../../core/utils';
import { NextSale } from '../../sale/next-sale';
import { RestaurantLayoutService } from '../../settings/restaurant-layout.service';
import { BrandingPlace } from '../../core/enums';
import { BrandingService } from '../../devices/branding/branding.service';
import { fetchNotices } from '../notices/fetch-notices';
import { PosActionsComponent } from './pos-actions.component';

const fetchWayToSale = later(() => import('./way-to-sale.service').then((file) => file.WayToSaleService));

/**
 * The pause between home being shown and the sale screen taking its place when a copied document
 * waits there.
 */
const WAITS_FOR_HOME = 250;

/** The terminal's welcome: who works where, and the ways on. */
@Component({
  selector: 'app-intro-pos',
  imports: [IconComponent, LogoComponent, PosActionsComponent, SessionHeaderPosComponent],
  templateUrl: './home.page.html',
  styleUrl: './home.page.scss',
  host: { class: 'ion-page', '(click)': 'dropRestOfDoubleTap()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class IntroPosPage {
  private readonly auth = inject(AuthService);
  protected readonly settings = inject(Settings);
  private readonly alerts = injectLater(fetchNotices);
  protected readonly layouts = inject(RestaurantLayoutService);
  protected readonly navService = inject(NavService);
  private readonly branding = inject(BrandingService);
  private readonly nextSale = inject(NextSale);
  private readonly platform = inject(PlatformService);
  private readonly tokens = inject(TokensService);
  protected readonly text = inject(Texts).get;
  private readonly sync = injectSync();
  private readonly wayToSale = injectLater(fetchWayToSale);
  /**
   * A required query throws when read before the view exists, so it is read in ionViewDidEnter and
   * not while the page is being made.
   */
  private readonly header = viewChild.required(SessionHeaderPosComponent);

  /** Every key here leads on, some after a moment: a double tap would go there, or ask, twice. */
  protected readonly dropRestOfDoubleTap = dropRestOfDoubleTap;
  protected readonly isPhone = this.platform.isMobile;
  protected readonly year = new Date().getFullYear();
  /**
   * Outside the web always; on the web only when the session works with a token.
   */
  protected readonly canChangeCompany = computed(() => !this.platform.isWeb || this.tokens.use_token);
  /**
   * Staff who are also salesmen get two tags, side by side. The general word for a user appears
   * only when neither applies, so there is always at least one tag. Conditions that don't hold
   * leave false in the list, which the filter drops before the brackets are added.
   */
  protected readonly operatorTags = computed(() => {
    const { isStaff, isSalesman, terminalPosLayoutModeIsRestaurant: isRestaurant } = this.settings;
    const tags = [
      isStaff && this.text('COMMON.STAFF'),
      isSalesman && salesmanWords(isRestaurant).one,
      !isStaff && !isSalesman && this.text('COMMON.USER'),
    ];
    // No line breaks inside the brackets.
    return tags
      .filter(Boolean)
      .map((tag) => `[\u00a0${tag}\u00a0]`)
      .join(' ');
  });
  /**
   * The layout with tabs and the checkout mode do without the column of keys; either one is enough
   * to hide it.
   */
  protected readonly showActions = computed(
    () => !this.settings.terminalPosUseLayoutTabs && !this.settings.terminalPosLayoutModeIsCheckout,
  );
  /** The other of a restaurant's two sale screens, for whoever may change terminals. */
  protected readonly otherLayout = computed(() => {
    // The two directions are asked one after the other and the first that is allowed wins. Null
    // means that there is no other layout to offer.
    if (this.layouts.canUpdateToNewRestaurantLayout(true)) return 'traditional';
    return this.layouts.canUpdateToNewRestaurantLayout(false) ? 'horizontal' : null;
  });
  /**
   * The kitchen display is looked at first, so its name wins even where the billing system works
   * with tables.
   */
  protected readonly target = computed<TextKey>(() => {
    if (this.settings.terminalPosUseLayoutKds) return 'INTRO.Monitor KDS';
    return this.settings.isPosBillingSystemTables ? 'INTRO.Mesas' : 'INTRO.Vendas';
  });

  protected async openAlerts(): Promise<void> {
    // Cleared before the first await, so it is already false while the service for the notices is
    // still being fetched.
    this.auth.shownAlerts = false;
    await (await this.alerts()).showAlerts();
  }

  /** Called by the outlet each time the screen is shown. */
  async ionViewDidEnter(): Promise<void> {
    this.header().resetPosDevices();
    // Neither this nor the sync is awaited: a slow device or engine must not hold up the way to
    // the new sale below.
    void this.branding.applyPosBranding(BrandingPlace.intro);
    void this.sync((engine) => engine.noteWhatWaits());
    // A document was copied into a new sale: the sale screen opens that sale.
    if (this.nextSale.number()) {
      await delay(WAITS_FOR_HOME);
      this.auth.gotoPosSale();
    }
  }

  /**
   * The service checks the connection and the till's opening value first, and starts the card
   * terminal if need be. It may end at the till or leave the operator on home, so code after this
   * call can't count on the sale screen being open.
   */
  protected async goOn(): Promise<void> {
    await (await this.wayToSale()).go();
  }
}
