import {
  ChangeDetectionStrategy,
  Component,
  computed,
  ElementRef,
  inject,
  input,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { DomSanitizer } from '@angular/platform-browser';
import { environment } from '../../core/environment';
import { PlatformService } from '../../core/platform/platform.service';
import { FooterScrollerPosComponent } from '../chrome/footer-scroller-pos.component';
import { PageHeaderComponent } from '../chrome/page-header.component';
import type { ScrollContent } from '../chrome/scrolling';
import { reportAddress } from './report-address.rules';

/** A report of the cloud service, in a frame that fills the dialog. */
@Component({
  selector: 'component-open-report',
  imports: [FooterScrollerPosComponent, PageHeaderComponent],
  template: `
    <component-page-header
      [options]="{ title: title(), subTitle: subTitle(), useDismiss: true }"
      (dismiss)="dismiss.emit()"
    />
    <div class="tk-paper tk-body">
      @if (frameUrl(); as url) {
        <iframe
          #frame
          [src]="url"
          [title]="title() || 'Relatório'"
          allowfullscreen
          (load)="follow(frame)"
        ></iframe>
      }
    </div>
    <component-footer-scroller-pos
      [content]="page()"
      [cancel]="{ iconColor: 'danger' }"
      [submit]="isWeb && !!address() && printKey"
      (dismiss)="dismiss.emit()"
      (submitClick)="print()"
    />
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
  readonly subTitle = input('');
  readonly url = input('');
  readonly dismiss = output<void>();

  protected readonly printKey = {
    text: 'Imprimir',
    icon: 'print-outline',
    color: 'tertiary',
    iconColor: 'primary',
  };

  private readonly sanitizer = inject(DomSanitizer);
  protected readonly isWeb = inject(PlatformService).isWeb;
  private readonly frame = viewChild<ElementRef<HTMLIFrameElement>>('frame');

  protected readonly page = signal<ScrollContent | null>(null);
  protected readonly address = computed(() => reportAddress(this.url(), environment.BASE_URL));
  protected readonly frameUrl = computed(() => {
    const address = this.address();
    return address && this.sanitizer.bypassSecurityTrustResourceUrl(address);
  });

  /** The keys below scroll the report where the browser lets us reach into it: from the till's own origin. */
  protected follow(frame: HTMLIFrameElement): void {
    const scroller = frame.contentDocument?.scrollingElement as HTMLElement | null | undefined;
    this.page.set(scroller ? { getScrollElement: async () => scroller } : null);
  }

  /** A page may print only frames of its own origin; any other report opens by itself, with the browser's own print. */
  protected print(): void {
    try {
      this.frame()?.nativeElement.contentWindow?.print();
    } catch {
      window.open(this.address()!, '_blank', 'noopener');
    }
  }
}
