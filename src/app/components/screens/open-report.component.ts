/*
 * Shows one file by its address, with keys to print, save and mail it. The raw `url` passes
 * through `reportAddress` first, and both the links and the frame are built from that result, so
 * an address that is refused leaves the title and the closing key alone. On a desktop the file
 * stands in a frame, which must have loaded before it can be printed; elsewhere a link opens it in
 * a tab. Mailing and closing are merely emitted, for whoever opened the dialog to carry out.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { DomSanitizer } from '@angular/platform-browser';
import { environment } from '../../core/environment';
import { IconComponent } from '../../core/icons/icon.component';
import { PlatformService } from '../../core/platform/platform.service';
import { printFrame } from './framed-page.component';
import { reportAddress } from './report-address.rules';

/** A finished document of the cloud service: to be read, printed, saved and mailed. */
@Component({
  selector: 'component-open-report',
  imports: [IconComponent],
  template: `
    <header class="tk-header">
      <div class="titles">
        <h1 class="tk-title tk-lines-2">{{ title() }}</h1>
        @if (subTitle()) {
          <p class="tk-second">{{ subTitle() }}</p>
        }
      </div>
      @if (address(); as address) {
        @if (showsFiles) {
          <button type="button" class="tk-key is-low" aria-label="Imprimir" (click)="print()">
            <tk-icon name="print-outline" aria-hidden="true" /><span>Imprimir</span>
          </button>
        }
        <!-- From another host the browser opens the file instead: never in the till's place. -->
        <a
          class="tk-key is-low"
          aria-label="Guardar"
          download
          target="_blank"
          rel="noopener"
          [href]="address"
        >
          <tk-icon name="save-outline" aria-hidden="true" /><span>Guardar</span>
        </a>
        @if (canMail()) {
          <button type="button" class="tk-key is-low" aria-label="Enviar por E-mail" (click)="mail.emit()">
            <tk-icon name="mail-outline" aria-hidden="true" /><span>Enviar por E-mail</span>
          </button>
        }
      }
      <button type="button" class="tk-key is-icon is-clear" aria-label="Fechar" (click)="dismiss.emit()">
        <tk-icon name="close-outline" aria-hidden="true" />
      </button>
    </header>
    <div class="tk-paper tk-body">
      @if (frameUrl(); as url) {
        @if (showsFiles) {
          <iframe
            #frame
            class="tk-frame"
            allowfullscreen
            [src]="url"
            [title]="title() || 'Relatório'"
            (load)="loaded = frame"
          ></iframe>
        } @else {
          <a class="tk-key is-main color-primary" target="_blank" rel="noopener" [href]="address()">
            <tk-icon name="document-text-outline" aria-hidden="true" />Abrir Documento
          </a>
        }
      }
    </div>
  `,
  styles: `
    .titles {
      flex: 1;
      min-width: 0;
      padding: 0 8px;
    }
    p {
      margin: 0;
    }
    .tk-body {
      display: grid;
      overflow: hidden;
    }
    .tk-body > a {
      place-self: center;
    }
    @media (width < 600px) {
      header span {
        display: none;
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OpenReportComponent {
  readonly title = input('');
  readonly subTitle = input('');
  readonly url = input('');
  /**
   * Has an effect only together with an accepted address, since the mail key stands inside that
   * block of the template.
   */
  readonly canMail = input(false);
  readonly mail = output<void>();
  readonly dismiss = output<void>();

  private readonly sanitizer = inject(DomSanitizer);

  /** In the frames of phones and tablets, browsers show the first page of a file, or nothing: it needs a tab of its own. */
  protected readonly showsFiles = inject(PlatformService).isDesktop;
  protected readonly address = computed(() => reportAddress(this.url(), environment.BASE_URL));
  /**
   * Angular refuses a plain string as the source of a frame, hence the bypass; it must stay behind
   * `address`, which has checked the origin. Being computed, it gives the same object until the
   * address changes. A new one at each check would set the source again and load the file anew.
   */
  protected readonly frameUrl = computed(() => {
    const address = this.address();
    return address && this.sanitizer.bypassSecurityTrustResourceUrl(address);
  });
  /**
   * Set by the frame's load event. No signal is needed, as the template never shows it and `print`
   * reads it at the click.
   */
  protected loaded: HTMLIFrameElement | null = null;

  /**
   * Does nothing until the frame has loaded.
   */
  protected print(): void {
    if (this.loaded) printFrame(this.loaded);
  }
}
