import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import type { AbstractControl } from '@angular/forms';
import { Router } from '@angular/router';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonRouterOutlet } from '@ionic/angular/ion-router-outlet';
import { MenuController } from '@ionic/angular/menu-controller';
import { NavController } from '@ionic/angular/nav-controller';
import { map, of, startWith, switchMap } from 'rxjs';
import { stripHtmlTags } from '../../core/formats/markup.rules';
import { iconName } from '../actions/icon-names.rules';
import { sideMenuOf } from './page-header.rules';

type Fill = 'clear' | 'solid' | 'outline';

/** The top of a page or dialog: the ways back at the left, the title, its keys at the right, closing outermost. */
@Component({
  selector: 'component-page-header',
  imports: [IonIcon],
  templateUrl: './page-header.component.html',
  styleUrl: './page-header.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PageHeaderComponent {
  readonly title = input<string | null | undefined>('');
  readonly titleAlign = input<'left' | 'center' | 'right' | ''>('left');
  readonly titleColor = input('');
  readonly useSubTitle = input(false);
  readonly subTitle = input<string | null | undefined>('');
  readonly subTitleColor = input('');
  readonly useBorder = input(false);

  readonly useMenu = input(false);
  readonly useBack = input(false);
  readonly backHref = input('pos/home');
  readonly backColor = input('white');
  readonly backText = input('');
  readonly backIcon = input('arrow-back-outline');
  readonly useHome = input(false);
  readonly homeHref = input('pos/home');
  readonly homeColor = input('white');
  readonly homeText = input('');
  readonly homeIcon = input('home-outline');

  readonly useLeftButton = input(false);
  readonly leftButtonText = input('');
  readonly leftButtonIcon = input('home-outline');
  readonly leftButtonColor = input('');
  readonly leftButtonFill = input<Fill>('clear');
  readonly leftButtonDisabled = input(false);
  readonly useButton = input(false);
  readonly buttonText = input('');
  readonly buttonIcon = input('ellipsis-horizontal-outline');
  readonly buttonColor = input('white');
  readonly buttonFill = input<Fill>('clear');
  readonly buttonDisabled = input(false);
  readonly useFormButton = input(false);
  readonly formButtonText = input('Guardar');
  readonly formButtonColor = input('primary');
  readonly form = input<AbstractControl | null>(null);
  readonly useDismiss = input(false);
  readonly dismissIcon = input('close-outline');
  readonly dismissColor = input('white');

  readonly leftButtonClick = output();
  readonly buttonClick = output();
  readonly formButtonClick = output();
  /** The operator wants to leave the dialog; whoever opened it closes it. */
  readonly dismiss = output();

  protected readonly plainTitle = computed(() => stripHtmlTags(this.title()));
  protected readonly plainSubTitle = computed(() =>
    this.useSubTitle() ? stripHtmlTags(this.subTitle()) : '',
  );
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
  private readonly outlet = inject(IonRouterOutlet, { optional: true });

  protected openMenu(): void {
    const menu = sideMenuOf(this.router.url);
    if (menu) void this.menus.open(menu);
  }

  protected goBack(address: string): void {
    if (this.outlet?.canGoBack()) void this.outlet.pop();
    else void this.navController.navigateBack(address.startsWith('/') ? address : `/${address}`);
  }
}
