/*
 * Turns one options object into what the header's template shows: titles freed of tags, the ways
 * that lead back, two further keys and the state of a form. Presses either go out as events for
 * the host or are handled here, where the side menu is opened or the page is left. The address
 * decides which menu belongs to the page, and the outlet's history decides how it is left.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { IconComponent } from '../../core/icons/icon.component';
import { IonRouterOutlet } from '@ionic/angular/ion-router-outlet';
import { MenuController } from '@ionic/angular/menu-controller';
import { NavController } from '@ionic/angular/nav-controller';
import { map, of, startWith, switchMap } from 'rxjs';
import { stripHtmlTags } from '../../core/formats/markup.rules';
import { iconName } from '../actions/icon-names.rules';
import type { HeaderWay, PageHeaderOptions } from './page-header-options';
import { sideMenuOf } from './page-header.rules';

/** The top of a page or dialog: keys that lead back, the title, further keys, and last the one that closes. */
@Component({
  selector: 'component-page-header',
  imports: [IconComponent],
  templateUrl: './page-header.component.html',
  styleUrl: './page-header.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PageHeaderComponent {
  readonly options = input.required<PageHeaderOptions>();

  readonly leftButtonClick = output();
  readonly buttonClick = output();
  readonly formButtonClick = output();
  /** The operator wants to leave the dialog; whoever opened it closes it. */
  readonly dismiss = output();

  protected readonly title = computed(() => stripHtmlTags(this.options().title));
  protected readonly subTitle = computed(() => stripHtmlTags(this.options().subTitle));
  protected readonly ways = computed(() => {
    const { back, home } = this.options();
    // Each call gives a list of one entry or none, so a way that was not asked for leaves no gap,
    // and back comes before home.
    return [...way('Voltar', 'arrow-back-outline', back), ...way('Início', 'home-outline', home)];
  });
  protected readonly buttons = computed(() => {
    const { leftButton, button } = this.options();
    return [
      { button: leftButton, icon: 'home-outline', color: '', click: this.leftButtonClick },
      { button, icon: 'ellipsis-horizontal-outline', color: 'white', click: this.buttonClick },
    ];
  });
  private readonly form = computed(() => this.options().formButton?.form);
  /**
   * `statusChanges` tells only of later changes, so `startWith` has the validity read at once.
   * `switchMap` lets go of the former form when the options bring another. Before the first value
   * arrives the signal is undefined, and without a form it becomes false.
   */
  protected readonly isFormInvalid = toSignal(
    toObservable(this.form).pipe(
      switchMap((form) =>
        form
          ? form.statusChanges.pipe(
              startWith(null),
              map(() => form.invalid),
            )
          : of(false),
      ),
    ),
  );
  protected readonly iconName = iconName;

  private readonly router = inject(Router);
  private readonly navController = inject(NavController);
  private readonly menus = inject(MenuController);
  /**
   * Null where the header does not stand in a router outlet; `leave` then goes by address.
   */
  private readonly outlet = inject(IonRouterOutlet, { optional: true });

  protected openMenu(): void {
    const menu = sideMenuOf(this.router.url);
    // At an address such as "/pos/sale" there is no menu, and nothing happens.
    if (menu) void this.menus.open(menu);
  }

  /**
   * Goes back in the outlet's own history when there is one. Otherwise "pos/home" becomes
   * "/pos/home", and `replaceUrl` keeps the page being left out of the browser's history.
   */
  protected leave(address = 'pos/home'): void {
    if (this.outlet?.canGoBack()) void this.outlet.pop();
    else
      void this.navController.navigateBack(address.startsWith('/') ? address : `/${address}`, {
        replaceUrl: true,
      });
  }
}

function way(name: string, usualIcon: string, given: true | HeaderWay | undefined) {
  if (!given) return [];
  const details = given === true ? {} : given;
  // Given details replace the usual text, but an empty icon falls back to the usual one: { href:
  // 'pos/sale', icon: '' } for "Voltar" keeps that text and the back arrow.
  return [{ text: name, ...details, icon: details.icon || usualIcon }];
}
