import {
  ChangeDetectionStrategy,
  Component,
  computed,
  ElementRef,
  inject,
  input,
  output,
} from '@angular/core';
import { IonDatetime } from '@ionic/angular/ion-datetime';
import { FooterScrollerPosComponent } from '../../chrome/footer-scroller-pos.component';
import { PageHeaderComponent } from '../../chrome/page-header.component';
import { whenPresented } from '../../../core/overlays/when-shown';
import { speakPortuguese } from './calendar-words';

const looks = {
  date: { presentation: 'date', title: 'Seleccione Data' },
  time: { presentation: 'time', title: 'Seleccione Hora' },
  datetime: { presentation: 'date-time', title: 'Seleccione Data e Hora' },
} as const;

/** A calendar, the wheels of a time, or both. The field takes each change at once; the key below only closes. */
@Component({
  selector: 'component-date-picker',
  imports: [FooterScrollerPosComponent, IonDatetime, PageHeaderComponent],
  template: `
    <component-page-header [options]="{ title: look().title }" />
    <!-- As "focusable" the dialog lets the tabulator key into the calendar. Wheels it would lead past, to the page. -->
    <ion-datetime
      #picker
      [class.ion-focusable]="type() !== 'time'"
      locale="pt-PT"
      hourCycle="h23"
      size="cover"
      [firstDayOfWeek]="1"
      [presentation]="look().presentation"
      [preferWheel]="type() === 'time'"
      [min]="min()"
      [max]="max()"
      [value]="value()"
      (ionChange)="pick($event.detail.value)"
    >
      <span slot="time-label">Hora</span>
    </ion-datetime>
    <component-footer-scroller-pos
      [useScroll]="false"
      [cancel]="canClear() && { text: 'Limpar' }"
      [submit]="true"
      (dismiss)="clear()"
      (submitClick)="confirm(picker)"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DatePickerComponent {
  readonly type = input<string>();
  readonly min = input<string>();
  readonly max = input<string>();
  readonly value = input<string>();
  readonly canClear = input(true);
  /** Each change of the picker; null when it was cleared. */
  readonly picked = output<string | null>();
  readonly dismiss = output<void>();

  private isPicked = false;

  protected readonly look = computed(() => looks[this.type() as keyof typeof looks] ?? looks.datetime);

  constructor() {
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const isByKeyboard = document.activeElement?.matches(':focus-visible');
    whenPresented(host, () => {
      const calendar = host.querySelector('ion-datetime')!.shadowRoot!;
      speakPortuguese(calendar);
      // Who has come by keyboard goes on so: with the arrows, from the chosen day, or today, or from the hour.
      const start =
        calendar.querySelector<HTMLElement>('.calendar-day-active') ??
        calendar.querySelector<HTMLElement>('.calendar-day-today') ??
        calendar.querySelector('ion-picker-column')?.shadowRoot?.querySelector<HTMLElement>('[tabindex="0"]');
      if (isByKeyboard) start?.focus();
    });
  }

  protected pick(moment: unknown): void {
    this.isPicked = true;
    this.picked.emit(typeof moment === 'string' ? moment : null);
  }

  protected clear(): void {
    this.picked.emit(null);
    this.dismiss.emit();
  }

  /** For an empty field the wheels show the present time, which `ion-datetime` reports only when it is confirmed. */
  protected async confirm(picker: IonDatetime): Promise<void> {
    if (this.type() === 'time' && !this.value() && !this.isPicked) await picker.confirm();
    this.dismiss.emit();
  }
}
