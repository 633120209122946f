/*
 * Shows action cards and an information card with fixed sample data. The four lists are constant,
 * and the one piece of changing state is `last`, which clicks write to and the template prints.
 * The main click and the extra click of a card are separate events, told apart in the output by a
 * prefix.
 */
import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { CardAction, CardActionsComponent } from '../../components/cards/card-actions.component';
import { CardInfoComponent, CardItem } from '../../components/cards/card-info.component';

/**
 * The extra click on the customer card prints 'extra ' followed by the event's value, while a main
 * click prints the value alone. The information card has no id of its own to report, so its
 * handler writes the fixed word 'card'.
 */
@Component({
  selector: 'app-section-cards',
  imports: [CardActionsComponent, CardInfoComponent],
  template: `
    <div>
      <component-card-actions [actions]="totals" />
      <component-card-actions [actions]="big" [big]="true" (actionClick)="last.set($event)" />
    </div>
    <div>
      <component-card-actions
        [actions]="sale"
        (actionClick)="last.set($event)"
        (extraClick)="last.set('extra ' + $event)"
      />
      <output>{{ last() }}</output>
    </div>
    <component-card-info
      header="Padaria Central"
      subHeader="Activa"
      icon="information-circle-outline"
      title="Padaria e Pastelaria Central de Aveiro, Sociedade Unipessoal, Limitada"
      subTitle="NIF: <b>509 123 457</b>"
      badgeTitle="Em Dívida"
      badgeColor="danger"
      actionTitle="Editar"
      actionIcon="create-outline"
      [useAction]="true"
      [items]="items"
      (actionClick)="last.set('card')"
    />
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: repeat(auto-fit, minmax(min(340px, 100%), 1fr));
      gap: 20px;
    }
    component-card-actions + component-card-actions {
      margin-top: 8px;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CardsSection {
  /**
   * Accepts numbers as well as strings, since both may arrive as an id.
   */
  protected readonly last = signal<string | number>('');
  /**
   * Amounts are ready-made text, with a no-break space before the euro sign. These cards have no
   * ids, and the template binds no click handler to them.
   */
  protected readonly totals: CardAction[] = [
    { type: 'header', text: 'Total Pago', value: '20,00\u00a0€', color: 'success' },
    { type: 'header', text: 'Em Dívida', value: '0,00\u00a0€' },
    { type: 'header', text: 'Troco', value: '8,49\u00a0€', underlined: true },
  ];
  /**
   * Of type 'header' like the totals, but with an id and a bound click handler.
   */
  protected readonly big: CardAction[] = [
    {
      type: 'header',
      id: 'total',
      text: 'Total s/IVA',
      subText: 'PVP 1',
      value: '12.345,67\u00a0€',
      color: 'warning',
    },
  ];
  protected readonly sale: CardAction[] = [
    { id: 'document', text: 'Documento', value: 'Factura Simplificada' },
    {
      id: 'customer',
      text: 'Cliente',
      value: 'Padaria e Pastelaria Central de Aveiro, Lda',
      extra: { active: true, text: 'Novo' },
    },
    {
      id: 'tax',
      text: 'NIF',
      subText: 'Obrigatório acima de 1000&nbsp;€',
      value: '999 999 990',
      active: true,
    },
    { id: 'quantity', text: 'Qtd', value: 1, size: 6 },
    { id: 'locked', text: 'Nº de Vias', value: 1, size: 6, disabled: true },
  ];
  /**
   * A divider carries nothing but its type, so code that reads the items cannot count on `text` or
   * `value`.
   */
  protected readonly items: CardItem[] = [
    { text: 'Plano', value: 'Profissional', color: 'success' },
    { type: 'divider' },
    { text: 'Terminal', value: 'Balcão 1' },
  ];
}
