import {
  ChangeDetectionStrategy,
  Component,
  computed,
  ElementRef,
  inject,
  input,
  output,
  viewChild,
} from '@angular/core';
import { DomSanitizer } from '@angular/platform-browser';
import { IonIcon } from '@ionic/angular/ion-icon';
import { environment } from '../../core/environment';
import { PlatformService } from '../../core/platform/platform.service';
import { PageHeaderComponent } from '../chrome/page-header.component';
import { reportAddress } from './report-address.rules';

/** A report of the cloud service, in a frame that fills the dialog. */
@Component({
  selector: 'component-open-report',
  imports: [IonIcon, PageHeaderComponent],
  template: `
    <component-page-header
      [title]="title()"
      [useSubTitle]="useSubTitle()"
      [subTitle]="subTitle()"
      [useDismiss]="true"
      (dismiss)="dismiss.emit()"
    />
    <div class="tk-paper tk-body">
      @if (frameUrl(); as url) {
        <iframe #frame [src]="url" [title]="title() || 'Relatório'" allowfullscreen></iframe>
      }
    </div>
    <footer class="tk-footer">
      <button type="button" class="tk-key ink-danger" (click)="dismiss.emit()">
        <ion-icon name="close-outline" aria-hidden="true" />Fechar
      </button>
      @if (isWeb) {
        <button type="button" class="tk-key" [disabled]="!address()" (click)="print()">
          <ion-icon name="print-outline" aria-hidden="true" />Imprimir
        </button>
      }
    </footer>
  `,
  styles: `
    .tk-body {
      overflow: hidden;
    }
    iframe {
      display: block;
      width: 100%;
      height: 100%;
      border: 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OpenReportComponent {
  readonly title = input('');
  readonly useSubTitle = input(false);
  readonly subTitle = input('');
  readonly url = input('');
  readonly dismiss = output<void>();

  private readonly sanitizer = inject(DomSanitizer);
  protected readonly isWeb = inject(PlatformService).isWeb;
  private readonly frame = viewChild<ElementRef<HTMLIFrameElement>>('frame');

  protected readonly address = computed(() => reportAddress(this.url(), environment.BASE_URL));
  protected readonly frameUrl = computed(() => {
    const address = this.address();
    return address && this.sanitizer.bypassSecurityTrustResourceUrl(address);
  });

  /** A page may print only frames of its own origin; any other report opens by itself, with the browser's own print. */
  protected print(): void {
    try {
      this.frame()?.nativeElement.contentWindow?.print();
    } catch {
      window.open(this.address()!, '_blank', 'noopener');
    }
  }
}
