/*
 * Demonstrates lists in three ways: drawn directly in the page, opened as dialogs over API
 * endpoints, and opened as dialogs over data made in memory. The buttons also reach the option
 * pickers and the cash counter. Whatever the user picks, clicks or counts ends as one line of text
 * in the shared answer signal, each result replacing the one before. The endpoint dialogs report
 * through an itemClick callback, while the others are awaited and write their answer once the
 * promise resolves.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { CashCalculatorService } from '../../components/cash-calculator/cash-calculator.service';
import { ItemsService } from '../../components/lists/sources/items.service';
import type { ListItem } from '../../components/lists/rows/list-item';
import { ListItemsComponent } from '../../components/lists/list-items.component';
import { ListsService } from '../../components/lists/lists.service';
import type { SelectOption } from '../../components/pickers/select-option';
import { SelectorsService } from '../../components/pickers/selectors.service';
import { html } from '../../core/formats/markup.rules';
import { ApiService } from '../../core/http/api.service';
import { UserRecordStore } from '../../core/session/user-record.store';

/**
 * Shape the code expects of a product from the endpoint; the type is not checked at run time. The
 * price is a string and goes to the row as it comes, without formatting.
 */
interface Product {
  id: number;
  code: string;
  description: string;
  family: string;
  unit_price_tax_inc: string;
}
interface Customer {
  id: number;
  customer_name: string;
  fiscal_number: string;
}
/**
 * The row mapping in openSales allows for an empty payment method and an empty party name, so
 * neither can be relied on to hold text.
 */
interface Sale {
  id: number;
  doc_key: string;
  document_time: string;
  party_name: string;
  payment_method_description: string;
  payment_term_description: string;
  is_paid: boolean;
  total_amount_currency: string;
}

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
  private readonly lists = inject(ListsService);
  private readonly texts = inject(ItemsService);
  private readonly store = inject(UserRecordStore);
  private readonly selectors = inject(SelectorsService);
  /**
   * Written by the page's own list as well as by the dialogs; the prefix, such as 'Linha' or
   * 'Venda', tells which one spoke.
   */
  protected readonly answer = signal('');

  protected readonly menu: ListItem[] = [
    { id: 'a', title: 'Geral', icon: 'cog-outline', active: true },
    { id: 'b', title: 'Impressoras', icon: 'print-outline' },
  ];
  /**
   * One row for each look worth seeing: headers, badges, columns, a disabled row, one without an
   * id, a divider and a button. Row 3 calls this.texts while the field is being initialised, so
   * the injected ItemsService must stay declared above this field.
   */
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

  /** Needs the simulated cloud service and a session, like the next two. */
  protected openRemote(): void {
    // The type argument ties the callbacks together: row receives a Product, and so does _item in
    // itemClick.
    this.lists.open<Product>({
      title: 'Lista de Produtos',
      button: { icon: 'refresh-outline' },
      searchPlaceholder: 'Pesquise por Código, Descrição...',
      endpoint: {
        url: this.api.getEndpoint('products'),
        // Turns one record into one list row. The description and code enter through the html tag
        // as substitutions, which keeps them apart from the fixed bold markup; joining them into
        // the string beforehand would lose that separation.
        row: ({ id, description, code, unit_price_tax_inc }) => ({
          id,
          title: html`${description}`,
          subTitle: html`Código: <b>${code}</b>`,
          value: unit_price_tax_inc,
        }),
        groupBy: true,
        orderBy: [{ model: 'family_id,description' }],
        filters: [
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
      // item is what gets printed as the product's identity, while _item is the record itself,
      // which is why family can be read although the row never shows it.
      itemClick: ({ item, _item }, dialog) => {
        this.answer.set(`Produto: ${item} da família ${_item.family}`);
        // The click handler has to close this dialog itself. The promise is dropped on purpose, as
        // nothing here waits for the closing.
        void dialog.close();
      },
    });
  }

  protected openCustomers(): void {
    this.lists.open<Customer>({
      title: 'Lista de Clientes',
      endpoint: {
        url: this.api.getEndpoint('customers'),
        // The title is the same field the endpoint orders by, customer_name, so the letter
        // grouping set below and the visible text agree.
        row: ({ id, customer_name, fiscal_number }) => ({
          id,
          title: html`${customer_name}`,
          subTitle: fiscal_number,
        }),
        groupBy: true,
        groupByLetter: true,
        orderBy: ['customer_name'],
      },
      // Writes the answer without calling close, unlike the product list.
      itemClick: ({ item }) => this.answer.set(`Cliente: ${item}`),
    });
  }

  protected openSales(): void {
    this.lists.open<Sale>({
      title: 'Consulta de Vendas',
      button: { icon: 'refresh-outline' },
      searchPlaceholder: 'Pesquise por Nº de Doc, Cliente...',
      endpoint: {
        url: this.api.getEndpoint('sales'),
        // A sale with is_paid false, no payment method and the term 'Pagamento a 30 Dias' gets
        // that term as title, the calendar icon and the badge 'Em Dívida'. A paid one gets the
        // cash icon. The || operator makes an empty string fall back too, which ?? would not, so a
        // sale without a party name reads 'Cons. Final'.
        row: (sale) => ({
          id: sale.id,
          title: sale.payment_method_description || sale.payment_term_description,
          subTitle: html`${sale.doc_key} - ${sale.party_name || 'Cons. Final'} às ${sale.document_time}`,
          icon: sale.is_paid ? 'cash-outline' : 'calendar-outline',
          badge: sale.is_paid ? '' : 'Em Dívida',
          badgeColor: 'danger',
          value: sale.total_amount_currency,
          valueColor: 'primary',
        }),
        groupBy: true,
        orderBy: ['document_date,document_time'],
        orderDirection: 'desc',
        filters: [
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
      itemClick: ({ item }) => this.answer.set(`Venda: ${item}`),
    });
  }

  /**
   * Opens a list that needs no endpoint and waits for the choice. The sample names include a
   * lower-case one and two with & and < in them, so ordering and text handling are both exercised.
   */
  protected async openLocal(): Promise<void> {
    const names = ['Ana Conceição', 'Bruno & Filhos', 'Padaria <Central>', 'anabela', 'Carlos'];
    const { item } = await this.lists.pick({
      title: 'Lista de Clientes',
      pagination: { orderBy: 'name', useHeaders: true },
      items: Array.from({ length: 60 }, (_, at) => {
        // Five names over 60 rows repeat twelve times each; the appended index keeps them
        // distinct. Index 7 gives 'Padaria <Central> 7' with id 8.
        const name = `${names[at % 5]} ${at}`;
        // name stays plain because the pagination orders by it, while title is the version passed
        // through html for display.
        return { id: at + 1, name, title: html`${name}` };
      }),
    });
    this.answer.set(`Cliente: ${item}`);
  }

  /**
   * Builds count numbered options and waits for the picker. The option at index 4 is disabled, so
   * v5 is blocked with 11 options and no option is with 3. The value 'v2' is passed in each case,
   * though with a count of 1 the list holds v1 alone.
   */
  protected async pick(count: number, inGrid = false): Promise<void> {
    const options = Array.from({ length: count }, (_, at): SelectOption => ({
      value: `v${at + 1}`,
      text: `Opção ${at + 1}`,
      icon: 'cafe-outline',
      disabled: at === 4,
    }));
    // Added after the numbered options, so it comes last: pick(3) hands over four options and
    // pick(11) twelve. A single option stays alone.
    if (count > 1) options.push({ value: 'delete', text: 'Apagar', icon: 'trash-outline', color: 'danger' });
    this.answer.set(`Opção: ${await this.selectors.openSelectOptionModal(options, 'v2', {}, inGrid)}`);
  }

  /**
   * Same idea as pick, but for entries with numeric ids from 1 to 5 instead of string values.
   */
  protected async pickItem(): Promise<void> {
    const items = ['Ana', 'Bruno', 'Carlos', 'Diana', 'Eva'].map((text, at) => ({
      id: at + 1,
      text,
      icon: 'person-outline',
    }));
    this.answer.set(`Escolha: ${await this.selectors.openSelectItemModal(items, 2)}`);
  }

  protected async countCash(): Promise<void> {
    // Puts the euro sign and two decimals into the user record store before the dialog opens, so
    // they are there even if no record was loaded. They stay in the store afterwards, where other
    // readers of it see them too.
    this.store.merge({ config_system__currency__symbol: '€', config_system__currency__num_decimals: 2 });
    const total = await this.cash.open({
      title: 'Contador de Dinheiro',
      submitText: 'Definir Fundo de Maneio',
    });
    this.answer.set(`Total: ${total}`);
  }
}
