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
import { PlatformService } from '../../core/platform/platform.service';
import { FooterScrollerPosComponent } from '../chrome/footer-scroller-pos.component';
import { PageHeaderComponent } from '../chrome/page-header.component';
import type { ScrollContent } from '../chrome/scrolling';

const PAPER = '<style>body { margin: 24px; font: 16px/1.5 sans-serif; color: #000 }</style>';

/** A page that the cloud service has drawn, as it would be printed. */
@Component({
  selector: 'component-printable-preview',
  imports: [FooterScrollerPosComponent, PageHeaderComponent],
  template: `
    <component-page-header [options]="{ title: title(), useDismiss: true }" (dismiss)="dismiss.emit()" />
    <div class="tk-paper tk-body">
      <!-- The markup comes from outside: without "allow-scripts", nothing in it runs. -->
      <iframe
        #frame
        sandbox="allow-same-origin allow-modals"
        [srcdoc]="page()"
        [title]="title()"
        (load)="follow(frame)"
      ></iframe>
    </div>
    <component-footer-scroller-pos
      [content]="content()"
      [cancel]="{ iconColor: 'danger' }"
      [submit]="isWeb && printKey"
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
      background: white;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PrintablePreviewComponent {
  readonly title = input('');
  /** Pieces of markup, in their order. */
  readonly pieces = input<readonly string[]>([]);
  readonly dismiss = output<void>();

  private readonly sanitizer = inject(DomSanitizer);
  private readonly frame = viewChild.required<ElementRef<HTMLIFrameElement>>('frame');
  protected readonly isWeb = inject(PlatformService).isWeb;
  protected readonly printKey = { text: 'Imprimir', icon: 'print-outline', color: 'tertiary' };
  protected readonly page = computed(() =>
    this.sanitizer.bypassSecurityTrustHtml(PAPER + this.pieces().join('')),
  );
  protected readonly content = signal<ScrollContent | null>(null);

  protected follow(frame: HTMLIFrameElement): void {
    const scroller = frame.contentDocument?.scrollingElement as HTMLElement | null | undefined;
    this.content.set(scroller ? { getScrollElement: async () => scroller } : null);
  }

  protected print(): void {
    this.frame().nativeElement.contentWindow?.print();
  }
}
