import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { CashCalculatorService } from '../../components/cash-calculator/cash-calculator.service';
import { ItemsService } from '../../components/lists/items.service';
import type { ListItem } from '../../components/lists/list-item';
import { ListItemsModalComponent } from '../../components/lists/list-items-modal.component';
import { ListItemsComponent } from '../../components/lists/list-items.component';
import type { SelectOption } from '../../components/pickers/select-option';
import { SelectorsService } from '../../components/pickers/selectors.service';
import { html } from '../../core/formats/markup.rules';
import { ApiService } from '../../core/http/api.service';
import { Dialogs } from '../../core/overlays/dialogs.service';
import { UserRecordStore } from '../../core/session/user-record.store';

@Component({
  selector: 'app-section-lists',
  imports: [ListItemsComponent],
  template: `
    <div class="keys">
      <button type="button" class="tk-key" (click)="openRemote()">Lista do serviço</button>
      <button type="button" class="tk-key" (click)="openCustomers()">Clientes do serviço</button>
      <button type="button" class="tk-key" (click)="openSales()">Vendas do serviço</button>
      <button type="button" class="tk-key" (click)="openLocal()">Lista em memória</button>
      <button type="button" class="tk-key" (click)="pick(3)">Três opções</button>
      <button type="button" class="tk-key" (click)="pick(1)">Uma opção</button>
      <button type="button" class="tk-key" (click)="pick(11)">Onze opções</button>
      <button type="button" class="tk-key" (click)="pick(3, true)">Pergunta curta</button>
      <button type="button" class="tk-key" (click)="pickItem()">Lista de escolhas</button>
      <button type="button" class="tk-key" (click)="countCash()">Contador de Dinheiro</button>
    </div>
    <output>{{ answer() }}</output>
    <component-list-items
      [items]="rows"
      [useCollapsed]="true"
      (itemClick)="answer.set('Linha: ' + $event)"
      (itemAction)="answer.set('Acção: ' + $event)"
      (itemDelete)="answer.set('Apagar: ' + $event)"
    />
    <component-list-items [useEmpty]="true" />
    <component-list-items [items]="menu" [useMenu]="true" />
  `,
  styles: `
    :host {
      display: grid;
      gap: 16px;
    }
    .keys {
      display: flex;
      flex-wrap: wrap;
      gap: 8px;
    }
    output {
      min-height: 1.5em;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ListsSection {
  private readonly api = inject(ApiService);
  private readonly cash = inject(CashCalculatorService);
  private readonly dialogs = inject(Dialogs);
  private readonly texts = inject(ItemsService);
  private readonly store = inject(UserRecordStore);
  private readonly selectors = inject(SelectorsService);
  protected readonly answer = signal('');

  protected readonly menu: ListItem[] = [
    { id: 'a', title: 'Geral', icon: 'cog-outline', active: true },
    { id: 'b', title: 'Impressoras', icon: 'print-outline' },
  ];
  protected readonly rows: ListItem[] = [
    { type: 'header', title: 'Hoje', subTitle: '24 de Julho de 2026' },
    {
      id: 1,
      icon: 'cash-outline',
      title: 'Dinheiro',
      subTitle: 'FS A/2417 - Cons. Final às 12:41',
      value: '<span class="text-primary">7,35 €</span>',
      valueBold: true,
    },
    {
      id: 2,
      icon: 'calendar-outline',
      title: 'Pagamento a 30 Dias',
      subTitle: 'FT A/318 - C0042: Padaria Central de Aveiro, Lda às 11:57<br>Vence a 23 de Agosto de 2026',
      badge: 'Em Dívida',
      badgeColor: 'danger',
      value: '184,20 €',
      valueColor: 'primary',
      valueBold: true,
    },
    {
      id: 3,
      title: this.texts.getItemTitle({
        title: 'Mesa 4',
        titleRight: '12:30',
        titleRightAux: 'Pago',
        titleRightColor: 'success',
        titleRightColorUseBg: true,
      }),
      subTitle: this.texts.getItemSubTitle({
        line1: 'Ana',
        line1Label: 'Empregado',
        line1Right: '12,00 €',
        line1RightLabel: 'Total',
        line2: 'Sala',
      }),
    },
    {
      id: 4,
      title: 'Escolhida',
      subTitle: 'Com todos os textos na cor da linha',
      value: '1',
      valueColor: 'danger',
      active: true,
      icon: 'checkmark-outline',
    },
    { id: 5, title: 'Com acção e apagar', action: true, actionSlot: 'end', canDelete: true },
    { id: 6, title: 'Desactivada', disabled: true, icon: 'ban-outline' },
    { id: 7, title: 'Com imagem', image: 'assets/images/euros/2_euros.png' },
    { title: 'Sem identificação' },
    {
      id: 8,
      useColumns: true,
      columns: [
        { title: 'Artigo', subTitle: 'Código', size: 6 },
        { title: '3', align: 'center' },
        { title: '12,00 €', align: 'right' },
      ],
    },
    { type: 'header', id: 9, title: 'Pagamentos', buttonIcon: 'create-outline' },
    { type: 'divider' },
    { type: 'button', id: 10, title: 'Adicionar', icon: 'add-outline', color: 'success' },
  ];

  /** Needs the simulated cloud service and a session. */
  protected openRemote(): void {
    const dialog = this.dialogs.open(ListItemsModalComponent, {
      label: 'Lista de Produtos',
      cssClass: 'modal-large',
      inputs: {
        title: 'Lista de Produtos',
        useButton: true,
        buttonIcon: 'refresh-outline',
        useSearch: true,
        searchUrl: this.api.getEndpoint('products'),
        searchPlaceholder: 'Pesquise por Código, Descrição...',
        searchItemsSubTitleKey: (product) => html`Código: <b>${product.code}</b>`,
        searchItemsValueKey: 'unit_price_tax_inc',
        searchItemsExtraKeys: ['family', 'family_id'],
        searchItemsGroupBy: true,
        searchItemsOrderBy: [{ model: 'family_id,description' }],
        searchItemsFilters: [
          {
            id: 'is_disabled',
            label: 'Estado',
            segment: true,
            options: [
              { value: '', text: 'Todos' },
              { value: 'false', text: 'Activos' },
              { value: 'true', text: 'Inactivos' },
            ],
          },
          {
            id: 'family_id',
            label: 'Família',
            icon: 'pricetag-outline',
            options: [
              { value: 1, text: 'Cafetaria' },
              { value: 2, text: 'Bebidas' },
            ],
          },
        ],
      },
      on: {
        itemClick: ({ item, _item }) => {
          this.answer.set(`Produto: ${item} da família ${_item['family']}`);
          void dialog.close();
        },
        dismiss: () => void dialog.close(),
      },
    });
  }

  protected openCustomers(): void {
    const dialog = this.dialogs.open(ListItemsModalComponent, {
      label: 'Lista de Clientes',
      cssClass: 'modal-large',
      inputs: {
        title: 'Lista de Clientes',
        useSearch: true,
        searchUrl: this.api.getEndpoint('customers'),
        searchItemsTitleKey: 'customer_name',
        searchItemsSubTitleKey: 'fiscal_number',
        searchItemsExtraKeys: ['customer_name'],
        searchItemsGroupBy: true,
        searchItemsGroupByLetter: true,
        searchItemsOrderBy: ['customer_name'],
      },
      on: {
        itemClick: ({ item }) => this.answer.set(`Cliente: ${item}`),
        dismiss: () => void dialog.close(),
      },
    });
  }

  protected openSales(): void {
    const dialog = this.dialogs.open(ListItemsModalComponent, {
      label: 'Consulta de Vendas',
      cssClass: 'modal-large',
      inputs: {
        title: 'Consulta de Vendas',
        useButton: true,
        buttonIcon: 'refresh-outline',
        useSearch: true,
        searchUrl: this.api.getEndpoint('sales'),
        searchPlaceholder: 'Pesquise por Nº de Doc, Cliente...',
        searchItemsTitleKey: (sale) => sale.payment_method_description || sale.payment_term_description,
        searchItemsSubTitleKey: (sale) =>
          html`${sale.doc_key} - ${sale.party_name || 'Cons. Final'} às ${sale.document_time}`,
        searchItemsIconKey: (sale) => (sale.is_paid ? 'cash-outline' : 'calendar-outline'),
        searchItemsBadgeKey: (sale) => (sale.is_paid ? '' : 'Em Dívida'),
        searchItemsBadgeColorKey: () => 'danger',
        searchItemsValueKey: (sale) => html`<span class="text-primary">${sale.total_amount_currency}</span>`,
        searchItemsExtraKeys: ['document_date', 'document_date_tz'],
        searchItemsGroupBy: true,
        searchItemsOrderBy: ['document_date,document_time'],
        searchItemsOrderDirection: 'desc',
        searchItemsFilters: [
          {
            id: 'status',
            segment: true,
            options: [
              { value: '', text: 'Todas' },
              { value: 'in_debt', text: 'Em Dívida' },
              { value: 'paid', text: 'Pago' },
            ],
          },
        ],
      },
      on: {
        itemClick: ({ item }) => this.answer.set(`Venda: ${item}`),
        dismiss: () => void dialog.close(),
      },
    });
  }

  protected openLocal(): void {
    const names = ['Ana Conceição', 'Bruno & Filhos', 'Padaria <Central>', 'anabela', 'Carlos'];
    const all = Array.from({ length: 60 }, (_, at) => ({ id: at + 1, name: `${names[at % 5]} ${at}` }));
    const dialog = this.dialogs.open(ListItemsModalComponent, {
      label: 'Lista de Clientes',
      cssClass: 'modal-large',
      inputs: {
        title: 'Lista de Clientes',
        usePagination: true,
        paginationOrderBy: 'name',
        paginationUseHeaders: true,
        all: all.map((customer) => ({ ...customer, title: customer.name.replace('<', '&lt;') })),
      },
      on: {
        itemClick: ({ item }) => {
          this.answer.set(`Cliente: ${item}`);
          void dialog.close();
        },
        dismiss: () => void dialog.close(),
      },
    });
  }

  protected async pick(count: number, inGrid = false): Promise<void> {
    const options = Array.from({ length: count }, (_, at): SelectOption => ({
      value: `v${at + 1}`,
      text: `Opção ${at + 1}`,
      icon: 'cafe-outline',
      disabled: at === 4,
    }));
    if (count > 1) options.push({ value: 'delete', text: 'Apagar', icon: 'trash-outline', color: 'danger' });
    this.answer.set(`Opção: ${await this.selectors.openSelectOptionModal(options, 'v2', {}, inGrid)}`);
  }

  protected async pickItem(): Promise<void> {
    const items = ['Ana', 'Bruno', 'Carlos', 'Diana', 'Eva'].map((text, at) => ({
      id: at + 1,
      text,
      icon: 'person-outline',
    }));
    this.answer.set(`Escolha: ${await this.selectors.openSelectItemModal(items, 2)}`);
  }

  protected async countCash(): Promise<void> {
    this.store.merge({ config_system__currency__symbol: '€', config_system__currency__num_decimals: 2 });
    const total = await this.cash.open({
      title: 'Contador de Dinheiro',
      submitText: 'Definir Fundo de Maneio',
    });
    this.answer.set(`Total: ${total}`);
  }
}
