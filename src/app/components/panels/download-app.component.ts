/*
 * Draws a button for each app store that is both configured and useful on the device at hand, and
 * nothing when neither is. The two flags are worked out once, when the component is created, from
 * the deployment and the platform; the template reads them, and a click is passed on to the
 * platform service.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { deployment } from '../../core/environment';
import { IconComponent } from '../../core/icons/icon.component';
import { PlatformService } from '../../core/platform/platform.service';

/** Invites to the app with which the company is run from a phone, where the installation says in which stores it is. */
@Component({
  selector: 'component-download-app',
  imports: [IconComponent],
  template: `
    @if (isForAndroid || isForIos) {
      <section>
        <tk-icon class="phone ink-primary" name="phone-portrait-outline" aria-hidden="true" />
        <h3 class="tk-heading">Descarregue a App<br />Tessaro - Manager</h3>
        <div class="stores">
          @if (isForAndroid) {
            <button type="button" class="tk-key" (click)="platform.openAndroidManagerApp()">
              <tk-icon name="logo-google-playstore" aria-hidden="true" />Android
            </button>
          }
          @if (isForIos) {
            <button type="button" class="tk-key" (click)="platform.openIosManagerApp()">
              <tk-icon name="logo-apple-appstore" aria-hidden="true" />Apple
            </button>
          }
        </div>
      </section>
    }
  `,
  styles: `
    section {
      display: grid;
      justify-items: center;
      gap: 12px;
      padding: var(--tk-pad) 0;
      text-align: center;
    }
    .phone {
      font-size: 32px;
    }
    .stores {
      display: flex;
      flex-wrap: wrap;
      gap: var(--tk-gap);
      width: 100%;
    }
    .stores > * {
      flex: 1 1 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DownloadAppComponent {
  /**
   * Must stand before the two flags: fields are initialised in order, and both read it. The
   * template calls it too, so it can't be private.
   */
  protected readonly platform = inject(PlatformService);
  /**
   * Needs a configured entry and either the web or Android; a deployment without `stores` gives
   * false. With just this entry set, the web shows one button, and a device that is neither web
   * nor Android shows no section.
   */
  protected readonly isForAndroid =
    !!deployment.stores?.androidManager && (this.platform.isWeb || this.platform.isAndroid);
  protected readonly isForIos =
    !!deployment.stores?.iosManager && (this.platform.isWeb || this.platform.isIos);
}
