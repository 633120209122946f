/*
 * Shows the segment picker in four forms: with a disabled and a coloured item, with plain texts,
 * scrollable, and small with icons. Only the first reports its changes, which land in `chosen` and
 * are printed below.
 */
import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { SegmentComponent } from '../../components/pickers/segment.component';

@Component({
  selector: 'app-section-segments',
  imports: [SegmentComponent],
  template: `
    <component-segment
      label="Estado"
      [items]="[
        { value: '', text: 'Todas' },
        { value: 'due', text: 'Em Dívida' },
        { value: 'paid', text: 'Pago', disabled: true },
        { value: 'void', text: 'Anulado', color: 'light' },
      ]"
      value=""
      (changed)="chosen.set($event)"
    />
    <component-segment class="numpad" label="Linha" [items]="line" value="Preço" />
    <component-segment class="numpad" label="Dia" [items]="days" value="Sábado" [scrollable]="true" />
    <component-segment
      class="numpad"
      label="Vista"
      [items]="[
        { value: 'grid', text: 'Grelha', icon: 'grid-outline' },
        { value: 'list', text: 'Lista', icon: 'list-outline' },
      ]"
      value="grid"
      [small]="true"
    />
    <output>{{ chosen() }}</output>
  `,
  styles: `
    :host {
      display: grid;
      gap: 16px;
    }
    .numpad {
      max-width: 416px;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SegmentsSection {
  /**
   * Starts with the same empty value as the first segment, which stands for 'Todas'.
   */
  protected readonly chosen = signal<unknown>('');
  /**
   * Plain texts serve as items too; the value set in the template must then be one of these texts.
   */
  protected readonly line = ['Quantidade', 'Preço', 'Desconto', 'Descrição'];
  /**
   * The chosen day is the sixth of seven, near the far end of the strip that scrolls.
   */
  protected readonly days = ['Segunda', 'Terça', 'Quarta', 'Quinta', 'Sexta', 'Sábado', 'Domingo'];
}
