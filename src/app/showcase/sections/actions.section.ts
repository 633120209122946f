/*
 * Shows action buttons in many states, both as lists and alone, with fixed sample data. Clicks
 * that reach `touch` are written to `last`, which the template prints at the top, and two of the
 * ids also switch the active zone. The family bar keeps its own selection in `family`. `bar` and
 * `families` are computed from those signals, so a click changes a signal and the lists follow;
 * the other lists are constant.
 */
import { ChangeDetectionStrategy, Component, computed, signal } from '@angular/core';
import type { ActionButton } from '../../components/actions/action-button';
import { ButtonActionComponent } from '../../components/actions/button-action.component';
import { ListActionsComponent } from '../../components/actions/list-actions.component';

/**
 * The names vary in length on purpose of layout: from one short word to a phrase that needs
 * several lines on a tile.
 */
const PRODUCTS = [
  'Água das Pedras',
  'Meia de Leite',
  'Queque de Laranja e Amêndoa',
  'Pastel de Nata',
  'Galão Descafeinado em Copo Alto com Espuma',
  'Torrada',
  'Sumo de Laranja Natural',
];
/**
 * Matched to PRODUCTS by index, so both arrays must keep the same length and order: index 5 makes
 * 'Torrada' 'success'. A product without a partner here would get an undefined colour.
 */
const COLORS = ['warning', 'warning', 'danger', 'danger', 'warning', 'success', 'info'];

/**
 * With OnPush, a click shows up because the template reads signals; changing a plain field in
 * place would not refresh the view by itself. The product grid gets ten entries for 3 rows of 4
 * columns, the table grid nine for 3 rows of 5.
 */
@Component({
  selector: 'app-section-actions',
  imports: [ButtonActionComponent, ListActionsComponent],
  template: `
    <output>Última: {{ last() }}</output>
    <component-list-actions
      [actions]="bar()"
      [horizontal]="true"
      [main]="true"
      (actionClick)="touch($event)"
    />
    <component-list-actions [actions]="families()" [horizontal]="true" (actionClick)="family.set($event)" />
    <component-list-actions [actions]="subFamilies" [horizontal]="true" />
    <div class="sides">
      <component-list-actions [actions]="sale" (actionClick)="touch($event)" />
      <component-list-actions [actions]="menu" [menu]="true" (actionClick)="touch($event)" />
    </div>
    <div class="products">
      <component-list-actions
        [actions]="products"
        [useGrid]="true"
        [rows]="3"
        [cols]="4"
        [minRows]="3"
        [auto]="true"
        [useTiles]="true"
        (actionClick)="touch($event)"
      />
    </div>
    <div class="tables">
      <component-list-actions
        [actions]="tables"
        [useGrid]="true"
        [rows]="3"
        [cols]="5"
        [minRows]="1"
        [auto]="true"
        [timeout]="0"
        (actionClick)="touch($event)"
      />
    </div>
    <div class="buttons">
      <component-button-action
        id="pay"
        text="Pagar"
        icon="cash-outline"
        color="primary"
        [main]="true"
        (actionClick)="touch($event)"
      />
      <component-button-action
        text="Funções"
        icon="menu-outline"
        [bottom]="true"
        [secondary]="true"
        (actionClick)="touch($event)"
      />
      <component-button-action
        text="Última"
        icon="arrow-undo-outline"
        iconColor="info"
        caption="7,35 €"
        [bottom]="true"
      />
      <component-button-action
        text="Resumos & Relatórios"
        icon="bar-chart-outline"
        iconColor="primary"
        [action]="true"
      />
      <component-button-action text="Venda #1" [arrows]="true" />
      <component-button-action text="A Guardar" icon="save-outline" [busy]="true" />
      <component-button-action icon="trash-outline" iconColor="danger" [iconOnly]="true" />
      <component-button-action
        text="Tem Alertas e Mensagens!"
        textColor="danger"
        icon="warning-outline"
        iconColor="danger"
        border="danger"
      />
      <component-button-action text="Fechar" [disabled]="true" />
    </div>
  `,
  styles: `
    :host,
    .buttons {
      display: grid;
      gap: 8px;
    }
    .sides {
      display: grid;
      grid-template-columns: repeat(auto-fit, minmax(min(340px, 100%), 1fr));
      gap: 8px;
    }
    .products,
    .tables {
      height: 360px;
    }
    .buttons {
      grid-template-columns: repeat(auto-fit, minmax(176px, 1fr));
      align-items: start;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ActionsSection {
  /**
   * Allows undefined because a button may have no id, as with the single 'Funções' button below
   * the lists, which also reports to `touch`.
   */
  protected readonly last = signal<string | number | undefined>('');
  /**
   * Kept apart from `last`, so that touching 'Gaveta' or the settings button does not take the
   * highlight off the current zone.
   */
  private readonly zone = signal<string | number | undefined>('room');

  /**
   * Rebuilt when `zone` changes. Exactly one of the first two entries is active, as `zone` starts
   * at 'room' and `touch` lets in no value but these two ids.
   */
  protected readonly bar = computed<ActionButton[]>(() => [
    { id: 'room', text: 'Sala', active: this.zone() === 'room' },
    { id: 'terrace', text: 'Esplanada', active: this.zone() === 'terrace' },
    { id: 'drawer', text: 'Gaveta', icon: 'file-tray-full-outline' },
    {
      id: 'locked',
      text: 'Transferir',
      icon: 'swap-horizontal-outline',
      iconColor: 'success',
      disabled: true,
    },
    { id: 'settings', icon: 'cog-outline', size: 'small', marginLeft: true },
  ]);
  /**
   * Has to equal one of the ids in `families`, or no family is highlighted at the start.
   */
  protected readonly family = signal<string | number>('Cafetaria');
  /**
   * The id doubles as the label, and `active` is worked out for each entry: after a click on
   * 'Pastelaria' that entry alone is true. The map makes new objects, so no earlier list is
   * altered.
   */
  protected readonly families = computed<ActionButton[]>(() =>
    [
      { id: 'Favoritos' },
      { id: 'Cafetaria', corner: 'warning' },
      { id: 'Pastelaria', corner: 'danger' },
      { id: 'Sandes e Tostas', corner: 'success' },
    ].map((one) => ({ ...one, text: one.id, active: one.id === this.family() })),
  );
  /**
   * The template binds no click handler to this list, so 'Cafés' stays the active one.
   */
  protected readonly subFamilies: ActionButton[] = [
    { id: 'Cafés', text: 'Cafés', wash: 'warning', active: true },
    { id: 'Chás', text: 'Chás e Infusões', wash: 'warning' },
    { id: 'Todas', text: 'Todas', wash: 'warning' },
  ];
  /**
   * Covers a caption under the text, a long customer name, and a last entry that has carets but no
   * icon or size.
   */
  protected readonly sale: ActionButton[] = [
    { id: 'functions', text: 'Funções', icon: 'menu-outline', iconColor: 'medium', bottom: true, size: 6 },
    {
      id: 'last',
      text: 'Última',
      caption: '7,35 €',
      icon: 'arrow-undo-outline',
      iconColor: 'info',
      bottom: true,
      size: 6,
    },
    {
      id: 'customer',
      text: 'Padaria e Pastelaria Central de Aveiro',
      color: 'secondary',
      icon: 'person-circle-outline',
      bottom: true,
      size: 6,
    },
    { id: 'cancel', text: 'Cancelar', icon: 'trash-outline', iconColor: 'danger', bottom: true, size: 6 },
    { id: 'picker', text: 'Venda #1', carets: true },
  ];
  /**
   * The `&amp;` is an HTML entity inside a string: it reads as & only where the text is rendered
   * as HTML. '$empty' has neither text nor icon and keeps a place of the same size as its
   * neighbours.
   */
  protected readonly menu: ActionButton[] = [
    { id: 'till', text: 'caixa', icon: 'file-tray-outline', iconColor: 'primary', size: 4 },
    {
      id: 'reports',
      text: 'resumos &amp; relatórios',
      icon: 'bar-chart-outline',
      iconColor: 'primary',
      size: 4,
    },
    { id: '$empty', size: 4 },
    { id: 'tax', text: 'SAF-T(PT)', icon: 'calendar-outline', iconColor: 'danger', size: 4 },
  ];
  /**
   * Seven products plus three extra entries. Index 0 gives id 'P0' and price '1,30 €', index 6
   * gives 'P6' and '7,30 €'; the no-break space keeps the amount and the euro sign on one line.
   * The blank entry and 'back' are disabled, 'next' is not.
   */
  protected readonly products: ActionButton[] = [
    ...PRODUCTS.map((text, index) => ({
      id: `P${index}`,
      text,
      value: `${index + 1},30\u00a0€`,
      color: COLORS[index],
      size: 3,
    })),
    { id: '$$empty', disabled: true, noOpacity: true, size: 3 },
    { id: 'back', icon: 'arrow-back-outline', disabled: true, size: 3 },
    { id: 'next', icon: 'arrow-forward-outline', size: 3 },
  ];
  /**
   * The index modulo 3 picks one of three states. Tables 1, 4 and 7 get a 'success' badge without
   * text; 2, 5 and 8 a 'warning' badge with an amount and a name; 3, 6 and 9 the same in 'danger',
   * plus the blocked note.
   */
  protected readonly tables: ActionButton[] = Array.from({ length: 9 }, (_, index) => ({
    id: index + 1,
    text: `${index + 1}`,
    size: ' ',
    badge: ['success', 'warning', 'danger'][index % 3],
    badgeText: index % 3 ? '18,40\u00a0€' : '',
    subText: index % 3 === 2 ? '(Mesa Bloqueada)' : '',
    second: index % 3 ? 'Óscar Íris' : '',
  }));

  /**
   * Shared by several lists and buttons, so ids must differ between them for the output to tell
   * which one was touched.
   */
  protected touch(id: string | number | undefined): void {
    this.last.set(id);
    // Narrowed to the two zone ids; without the test, a touch on a product would leave both zones
    // inactive.
    if (id === 'room' || id === 'terrace') this.zone.set(id);
  }
}
