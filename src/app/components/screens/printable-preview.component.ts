/*
 * Joins pieces of markup into one document and shows it in a sandboxed frame inside the framed
 * page. When the frame has loaded, it is handed to `follow`, which gives that page something to
 * scroll and to print. Without pieces there is no frame: a short text stands there and printing is
 * off.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { DomSanitizer } from '@angular/platform-browser';
import { FramedPageComponent } from './framed-page.component';

const PAPER = '<style>body { margin: 24px; font: 16px/1.5 sans-serif; color: #000 }</style>';

/** A page that the cloud service has drawn, as it would be printed. */
@Component({
  selector: 'component-printable-preview',
  imports: [FramedPageComponent],
  template: `
    <component-framed-page
      #page
      [title]="title()"
      [canPrint]="pieces().length > 0"
      (dismiss)="dismiss.emit()"
    >
      @if (pieces().length) {
        <!-- The markup comes from outside: without "allow-scripts", nothing in it runs. -->
        <iframe
          #frame
          class="tk-frame"
          sandbox="allow-same-origin allow-modals"
          [srcdoc]="markup()"
          [title]="title()"
          (load)="page.follow(frame)"
        ></iframe>
      } @else {
        <p class="tk-empty">Não foram encontrados registos.</p>
      }
    </component-framed-page>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PrintablePreviewComponent {
  readonly title = input('');
  /** Pieces of markup, in their order. */
  readonly pieces = input<readonly string[]>([]);
  readonly dismiss = output<void>();

  private readonly sanitizer = inject(DomSanitizer);
  /**
   * Angular's own cleaning would strip the style element of `PAPER`, hence the bypass. What holds
   * the markup back is the frame's sandbox, so the two belong together.
   */
  protected readonly markup = computed(() =>
    this.sanitizer.bypassSecurityTrustHtml(PAPER + this.pieces().join('')),
  );
}
