/*
 * Turns an order into the desk that does the work, starts its first load and asks to be closed
 * once a step of the desk resolves to true. What is chosen and loaded lives in the desk, not here.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  inject,
  Injector,
  input,
  type OnInit,
  output,
  runInInjectionContext,
  signal,
  viewChild,
  ElementRef,
} from '@angular/core';
import { FooterScrollerPosComponent } from '../../components/chrome/footer-scroller-pos.component';
import { PageHeaderComponent } from '../../components/chrome/page-header.component';
import { ListItemsComponent } from '../../components/lists/list-items.component';
import { SegmentComponent } from '../../components/pickers/segment.component';
import { MarkupDirective } from '../../core/formats/markup.directive';
import { IconComponent } from '../../core/icons/icon.component';
import { PlatformService } from '../../core/platform/platform.service';
import { Conversions } from './conversions';
import { deskFor, type EmissionOrder } from './desk-for';
import type { EmissionDesk } from './emission-desk';

/** The screen on which a document is made from another. */
@Component({
  selector: 'component-emission',
  imports: [
    FooterScrollerPosComponent,
    IconComponent,
    ListItemsComponent,
    MarkupDirective,
    PageHeaderComponent,
    SegmentComponent,
  ],
  templateUrl: './emission.component.html',
  styleUrl: './emission.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EmissionComponent implements OnInit {
  /**
   * Read once, in `ngOnInit`: a later change makes no new desk.
   */
  readonly order = input.required<EmissionOrder>();
  readonly dismiss = output();

  private readonly injector = inject(Injector);
  protected readonly isWeb = inject(PlatformService).isWeb;
  /**
   * `read` asks for the host element, as a reference to a component would otherwise give its
   * instance.
   */
  private readonly list = viewChild<unknown, ElementRef<HTMLElement>>('list', { read: ElementRef });
  protected readonly scrolled = computed(() => this.list()?.nativeElement);
  protected readonly madeDesk = signal<EmissionDesk | null>(null);
  /**
   * Null for a 'receipt' order, the desk itself for 'sale-of-guide'.
   */
  protected readonly conversions = computed(() => {
    const desk = this.madeDesk();
    return desk instanceof Conversions ? desk : null;
  });

  ngOnInit(): void {
    // The desk calls `inject()` in its fields, which throws outside an injection context, and
    // `ngOnInit` is none. With this component's injector, the desk's `DestroyRef` follows this
    // screen.
    const desk = runInInjectionContext(this.injector, () => deskFor(this.order()));
    this.madeDesk.set(desk);
    void desk.load();
  }

  /** Some steps end the screen's work. */
  protected async after(step: Promise<boolean>): Promise<void> {
    // False after a failure or once the screen is destroyed, so neither emits `dismiss`.
    if (await step) this.dismiss.emit();
  }
}
