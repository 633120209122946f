import { ChangeDetectionStrategy, Component, inject, input, output, signal } from '@angular/core';
import { PlatformService } from '../../core/platform/platform.service';
import { FooterScrollerPosComponent } from '../chrome/footer-scroller-pos.component';
import { PageHeaderComponent } from '../chrome/page-header.component';
import type { ScrollContent } from '../chrome/scrolling';

/** A dialog around a page that somebody else has drawn. What is put inside is its `<iframe class="tk-frame">`. */
@Component({
  selector: 'component-framed-page',
  imports: [FooterScrollerPosComponent, PageHeaderComponent],
  template: `
    <component-page-header [options]="{ title: title(), useDismiss: true }" (dismiss)="dismiss.emit()" />
    <div class="tk-paper tk-body"><ng-content /></div>
    <component-footer-scroller-pos
      [content]="content()"
      [cancel]="{ iconColor: 'danger' }"
      [submit]="isWeb && canPrint() && printKey"
      (dismiss)="dismiss.emit()"
      (submitClick)="print()"
    />
  `,
  styles: `
    :host {
      display: contents;
    }
    .tk-body {
      overflow: hidden;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FramedPageComponent {
  readonly title = input('');
  readonly canPrint = input(true);
  readonly dismiss = output<void>();

  protected readonly isWeb = inject(PlatformService).isWeb;
  protected readonly printKey = {
    text: 'Imprimir',
    icon: 'print-outline',
    color: 'tertiary',
    iconColor: 'primary',
  };
  protected readonly content = signal<ScrollContent | null>(null);

  private frame: HTMLIFrameElement | null = null;

  /**
   * Call it when the frame has loaded. The keys below scroll it where the browser lets us reach into it: from the
   * till's own origin.
   */
  follow(frame: HTMLIFrameElement): void {
    this.frame = frame;
    const scroller = frame.contentDocument?.scrollingElement as HTMLElement | null | undefined;
    this.content.set(scroller ? { getScrollElement: async () => scroller } : null);
  }

  protected print(): void {
    if (this.frame) printFrame(this.frame);
  }
}

/** A page may print only frames of its own origin; any other opens by itself, with the browser's own print. */
export function printFrame(frame: HTMLIFrameElement): void {
  try {
    frame.contentWindow?.print();
  } catch {
    window.open(frame.src, '_blank', 'noopener');
  }
}
