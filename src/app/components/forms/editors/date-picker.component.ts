import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import { IonDatetime } from '@ionic/angular/ion-datetime';
import { IonIcon } from '@ionic/angular/ion-icon';

const looks = {
  date: { presentation: 'date', title: 'Seleccione Data' },
  time: { presentation: 'time', title: 'Seleccione Hora' },
  datetime: { presentation: 'date-time', title: 'Seleccione Data e Hora' },
} as const;

@Component({
  selector: 'component-date-picker',
  imports: [IonDatetime, IonIcon],
  template: `
    <button type="button" class="tk-key color-primary" (click)="confirm(picker)">
      <ion-icon name="checkmark-outline" aria-hidden="true" />
      Confirmar
    </button>
    <h3 class="tk-heading">{{ look().title }}</h3>
    <ion-datetime
      #picker
      locale="pt-PT"
      hourCycle="h23"
      size="cover"
      clearText="Limpar"
      [firstDayOfWeek]="1"
      [presentation]="look().presentation"
      [preferWheel]="type() === 'time'"
      [showClearButton]="canClear()"
      [min]="min()"
      [max]="max()"
      [value]="value()"
      (ionChange)="pick($event.detail.value)"
    >
      <span slot="time-label">Hora</span>
    </ion-datetime>
  `,
  styles: `
    :host {
      display: grid;
      gap: 8px;
      padding: 8px;
    }
    h3 {
      padding: 8px 8px 0;
    }
    /* The wheels fade into the ground. */
    ion-datetime {
      --background: var(--tk-ground);
    }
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

  protected pick(moment: unknown): void {
    this.isPicked = true;
    this.picked.emit(typeof moment === 'string' ? moment : null);
  }

  /** The wheels of an empty field stand on the present hour, which is then as good as chosen. */
  protected async confirm(picker: IonDatetime): Promise<void> {
    if (this.type() === 'time' && !this.value() && !this.isPicked) await picker.confirm();
    this.dismiss.emit();
  }
}
