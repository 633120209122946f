/*
 * Holds the catalogue of reports as plain data and picks from it what an operator may see. A
 * heading belongs to a tab and has its own test of rights; a report names its form fields in
 * order, what is picked beforehand and which fields are watched. Common blocks are spread into the
 * entries, and a key written after the spread replaces the block's key as a whole, because a
 * spread merges one level deep. `headingsOf` filters the headings, then their reports, and returns
 * copies with the salesman's word filled in.
 */
import type { MenuContext } from '../../components/menus/menu.rules';
import { ReportsGroup, ReportType } from '../../core/enums';
import { salesmanWords } from '../../salesman/salesman.rules';
import type { ReportField, ReportFieldId } from './report-fields.rules';

/** Whom or what a report is about: asked for before its form opens. */
export type ReportPicker =
  /** One customer or all of them. */
  | 'customer'
  /** The same; the form takes his code as the first and last one. */
  | 'customer-code'
  | 'one-customer'
  | 'product';

/** A report that the cloud service makes as a PDF. In its texts, "{vendedor}" is the terminal's word for a salesman. */
export interface Report {
  /**
   * Doubles as the id of the report's row in the list. The page opens the first report of the tab
   * with that type, so a second entry with the same type in one tab could never be opened.
   */
  type: ReportType;
  title: string;
  /**
   * When it is missing, `headingsOf` gives an empty text instead.
   */
  help?: string;
  /**
   * Can only narrow what the heading's own test allows. Without it, the report is there for
   * everybody who gets the heading.
   */
  when?: (context: MenuContext) => boolean;
  /**
   * The fields `party_id` and `product` are read-only in the form, so every report that has one of
   * them in `main` also sets a picker.
   */
  picker?: ReportPicker;
  /**
   * The order here is the order in the form, since `reportSections` maps the ids one by one. An id
   * needs an entry in `FIELDS` to compile.
   */
  main: readonly ReportFieldId[];
  /** The period. */
  dates?: readonly ReportFieldId[];
  /** It lists customers and suppliers, not what was sold. */
  isOfPeople?: true;
  /** It can go out by mail. */
  email?: true;
  /** Fields that the cloud service takes as lists, under their name and "[]". */
  lists?: readonly ReportFieldId[];
  /** How its fields differ from those of the others. Without a label, the cloud service's own stands there. */
  fields?: Partial<Record<ReportFieldId, ReportField>>;
  /**
   * Fields after whose change the cloud service says what the others may hold, each with those that it must know too.
   * `whole`: it is told all of the form.
   */
  watched?: Partial<Record<ReportFieldId, readonly string[] | 'whole'>>;
}

/**
 * Several headings may share a tab: sales and customers have two each, with separate tests, so an
 * operator may get one and not the other.
 */
interface ReportHeading {
  tab: ReportsGroup;
  title: string;
  when: (context: MenuContext) => boolean;
  reports: readonly Report[];
}

/**
 * Takes the whole context so that it can stand as a report's `when` as it is, or be called from
 * within a heading's test.
 */
const notForSalesmen = ({ settings }: MenuContext) => !settings.isSalesman;

/**
 * Without `as const` these would be plain strings, which `dates` does not accept as field ids.
 */
const DATE_RANGE = ['document_date_range', 'document_date__gte', 'document_date__lte'] as const;
/**
 * Watched entries for reports that have `email: true`; each of those spreads this or the next
 * constant. 'form_class' is no field of the form, which is why the values in `watched` are typed
 * as plain strings and not as field ids.
 */
const EMAIL = { send_email: [], email_language: ['form_class'] };
/**
 * The later `send_email` replaces the empty list from the spread, so ticking it also tells the
 * cloud service which customer is meant. `email_language` stays as it was.
 */
const EMAIL_TO_CUSTOMER = { ...EMAIL, send_email: ['party_id'] };

/**
 * Sets no picker, because some entries that use it pick a customer and one picks a product. An
 * entry that needs another `main` or `watched` writes it in full after the spread: the summary by
 * product does so to watch `product` in place of `party_group`.
 */
const SALES_FIELDS = {
  main: ['location', 'warehouse', 'party_group', 'party_id', 'family', 'sub_family', 'salesman'],
  dates: DATE_RANGE,
  watched: { location: [], party_group: ['party_id'], family: [], document_date_range: [] },
} as const;

const CLOUDS_LABEL = { label: undefined };
const CLOUDS_CHOICES = { label: undefined, empty: undefined };

/**
 * Family, sub-family and product each name the other two, so a change to one also sends what the
 * others hold. An entry with `fields` of its own must spread `STOCK_FIELDS.fields` into them, as
 * the list of stock exits does, or these three overrides are lost.
 */
const STOCK_FIELDS = {
  picker: 'product',
  fields: { warehouse: CLOUDS_CHOICES, family: CLOUDS_CHOICES, sub_family: CLOUDS_CHOICES },
  watched: {
    document_date_range: [],
    location: [],
    family: ['sub_family', 'product'],
    sub_family: ['family', 'product'],
    product: ['sub_family', 'family'],
  },
} as const;
/**
 * Adds the form fields but no `dates`. `reportSections` drops a section without fields, so these
 * forms show no period.
 */
const STOCK_VALUE_FIELDS = {
  ...STOCK_FIELDS,
  main: [
    'price_line',
    'show_subtotals',
    'location',
    'warehouse',
    'family',
    'sub_family',
    'product',
    'order_by',
  ],
} as const;

/** Every report, in the order of its tab. Another one is another entry. */
const HEADINGS: readonly ReportHeading[] = [
  {
    tab: ReportsGroup.sales,
    title: 'Relatórios de Facturação',
    // A salesman with this right still gets the heading, with six of its seven reports: the
    // monthly totals are the one closed to him.
    when: ({ rights }) => rights.hasPermissionSalesInvoicingReportLogs(),
    reports: [
      {
        type: ReportType.monthly_invoicing_totals,
        title: 'Relatório de Faturação Mensal',
        help: 'Mapa com os valores totais de vendas por cada mês do ano seleccionado.',
        when: notForSalesmen,
        main: ['location'],
        dates: ['year'],
        fields: { year: { label: 'Ano' } },
      },
      {
        type: ReportType.product_sales_per_customer,
        title: 'Vendas por Cliente Totalizadora',
        help: 'Relatório que mostra, para cada Cliente, o total de compras por produto, agrupados por família.',
        picker: 'customer',
        ...SALES_FIELDS,
      },
      {
        type: ReportType.discriminated_sales_by_customer,
        title: 'Vendas Discriminadas por Cliente',
        help: 'Relatório com os detalhes, para cada Cliente, dos produtos facturados, discriminados por documento de origem.',
        picker: 'customer',
        ...SALES_FIELDS,
      },
      {
        type: ReportType.customer_sales_summary,
        title: 'Resumo de Vendas por Cliente',
        help: 'Relatório que mostra, para cada Cliente, o total de vendas no período',
        picker: 'customer',
        ...SALES_FIELDS,
        main: ['location', 'warehouse', 'party_id', 'family', 'sub_family', 'salesman', 'order_by'],
        fields: { order_by: { visible: true } },
      },
      {
        type: ReportType.product_sales_summary,
        title: 'Resumo de Vendas por Produto',
        help: 'Relatório que mostra, para cada Produto, o total de vendas no período',
        picker: 'product',
        ...SALES_FIELDS,
        main: ['location', 'warehouse', 'product', 'family', 'sub_family', 'salesman', 'order_by'],
        watched: { location: [], product: [], family: [], document_date_range: [] },
      },
      {
        type: ReportType.estimate_status_by_customer,
        title: 'Orçamentos por Cliente',
        help: 'Relatório que mostra, para cada Cliente, os orçamentos realizados num dado período.',
        picker: 'customer',
        lists: ['party_id'],
        main: ['location', 'party_id', 'document_sub_status', 'include_details', 'salesman'],
        dates: DATE_RANGE,
        watched: { document_date_range: [] },
      },
      {
        type: ReportType.purchase_orders_status_by_customer,
        title: 'Encomendas por Cliente',
        help: 'Relatório que mostra, para cada Cliente, as Encomendas realizadas num dado período.',
        picker: 'customer',
        lists: ['party_id'],
        main: ['location', 'party_id', 'document_sub_status', 'show_only_pending_products', 'salesman'],
        dates: DATE_RANGE,
        watched: { document_date_range: [], document_sub_status: [] },
      },
    ],
  },
  {
    tab: ReportsGroup.sales,
    title: 'Relatórios de Mapas de Impostos',
    // The salesman test stands on the heading and not on its single report. `headingsOf` keeps a
    // heading even when all its reports are filtered out, so a test on the report would leave a
    // salesman with a bare title. The context is not destructured because `notForSalesmen` needs
    // all of it.
    when: (context) => context.rights.hasPermissionSalesInvoicingReportLogs() && notForSalesmen(context),
    reports: [
      {
        type: ReportType.sales_vat_map,
        title: 'Mapa de IVA das Vendas',
        help: 'Relatório dos valores facturados a Clientes num dado período, totalizados por tipo de documento e por taxa de imposto.',
        main: ['location'],
        dates: DATE_RANGE,
        email: true,
        watched: { document_date_range: [], ...EMAIL },
      },
    ],
  },
  {
    tab: ReportsGroup.customers,
    title: 'Relatórios de Contas-Correntes',
    // This right and that of the next heading are separate; either one is enough for the customers
    // tab to appear.
    when: ({ rights }) => rights.hasPermissionSalesCheckingAccountsReportLogs(),
    reports: [
      {
        type: ReportType.customers_balance_summary,
        title: 'Resumo de Saldos de Clientes',
        help: 'Relatório detalhado dos saldos, totalizado por créditos e débitos de cada Cliente.',
        picker: 'customer-code',
        main: ['code__gte', 'code__lte', 'order_by'],
        dates: ['movement_date__lte'],
      },
      {
        type: ReportType.customers_pending_invoices,
        title: 'Documentos Pendentes de Clientes',
        help: 'Relatório detalhado que inclui os documentos com pagamento vencido ou a vencer em X dias, agrupados por Cliente.',
        picker: 'customer',
        lists: ['party_id'],
        main: ['party_id', 'payment_term', 'include_balance_column', 'salesman', 'order_by'],
        dates: ['due_date_helper', 'due_date__lte'],
        email: true,
        watched: { due_date_helper: [], ...EMAIL_TO_CUSTOMER },
      },
      {
        type: ReportType.customers_monthly_summary,
        title: 'Resumo de Pendentes de Clientes',
        picker: 'customer',
        lists: ['party_id', 'year'],
        main: ['party_id', 'salesman'],
        dates: ['year', 'month'],
        fields: { salesman: CLOUDS_LABEL },
        watched: { party_id: [], year: [] },
      },
      {
        type: ReportType.customer_pending_invoices_advice,
        title: 'Avisos de Vencimento a Clientes',
        help: 'Relatório detalhado, modelo tipo ofício, para um determinado Cliente, incluindo os documentos com pagamento vencido à data actual.',
        when: notForSalesmen,
        picker: 'one-customer',
        main: ['party_id', 'include_credit_notes'],
        email: true,
        fields: { party_id: { empty: undefined } },
        watched: EMAIL_TO_CUSTOMER,
      },
      {
        type: ReportType.emited_receipts_rg,
        title: 'Recibos Emitidos - Regime Geral (RG)',
        help: 'Relatório detalhado dos Recibos emitidos a Clientes, num determinado período, abrangidos pelo regime geral.',
        picker: 'customer',
        lists: ['party_id'],
        main: ['location', 'party_id', 'group_customers', 'show_details', 'salesman'],
        dates: ['movement_range', 'document_date__gte', 'document_date__lte'],
        watched: { movement_range: [], group_customers: [] },
      },
    ],
  },
  {
    tab: ReportsGroup.customers,
    title: 'Relatórios de Entidades',
    when: ({ rights }) => rights.hasPermissionTablesEntitiesReportLogs(),
    reports: [
      {
        type: ReportType.entities_info,
        isOfPeople: true,
        title: 'Relatório de Entidades',
        help: 'Clientes ou Fornecedores - seleccionável por Grupos, por Localização e também por intervalo de números de entidades.',
        main: ['party_class', 'code__gte', 'code__lte', 'entity_group', 'location', 'salesman', 'order_by'],
        fields: { salesman: CLOUDS_LABEL },
        watched: { party_class: [] },
      },
      {
        type: ReportType.entities_by_zone_info,
        isOfPeople: true,
        title: 'Relatório de Entidades por Zona',
        help: 'Clientes ou Fornecedores - seleccionável por Zona, por Localização e também por intervalo de números de entidades.',
        main: ['party_class', 'code__gte', 'code__lte', 'location', 'zone', 'salesman', 'order_by'],
        fields: { salesman: CLOUDS_LABEL },
      },
    ],
  },
  {
    tab: ReportsGroup.manager,
    title: 'Relatórios de Gestão',
    // The first two reports carry the placeholder in title and help. It is filled in on each call
    // of `headingsOf`, so the catalogue itself stays the same for every layout.
    when: ({ rights }) => rights.hasPermissionSalesManagementReportLogs(),
    reports: [
      {
        type: ReportType.salesman_sales_per_month,
        title: 'Vendas Mensais por {vendedor}',
        help: 'Relatório com os valores facturados por cada {vendedor}, mensalmente, incluindo valores de custo das mercadorias e margens de lucro.',
        main: ['location', 'salesman'],
        dates: ['year', 'month'],
        fields: { salesman: CLOUDS_LABEL },
        watched: { year: [] },
      },
      {
        type: ReportType.salesman_sales_per_family,
        title: 'Cobranças Mensais por {vendedor} e Família',
        help: 'Relatório com os valores cobrados por cada {vendedor} e por família, mensalmente.',
        main: ['location', 'include_subfamilies', 'salesman'],
        dates: ['year', 'month'],
        fields: { salesman: CLOUDS_LABEL },
        watched: { year: [] },
      },
      {
        type: ReportType.salesman_internal_consumption,
        title: 'Consumos Internos',
        // Depends on a setting, not on a right: with internal consumption turned off, the heading
        // stays with its other two reports.
        when: ({ settings }) => settings.useInternalConsumption,
        main: ['location', 'salesman', 'include_details'],
        dates: DATE_RANGE,
        fields: { salesman: CLOUDS_LABEL, include_details: { visible: true } },
        watched: { document_date_range: 'whole' },
      },
    ],
  },
  {
    tab: ReportsGroup.stocks,
    title: 'Relatórios de Movimentos de Stock',
    // The only test for stock reports: none of the three below has a `when`, so they appear or
    // vanish together.
    when: ({ rights }) => rights.hasPermissionStockMovementsReportLogs(),
    reports: [
      {
        type: ReportType.avail_stck_prods_avrg_price,
        title: 'Produtos em Stock a Preço de Custo',
        help: 'Relatório detalhado das existências por cada produto, agrupados por família, valorizados a Preço Médio de Custo.',
        ...STOCK_VALUE_FIELDS,
      },
      {
        type: ReportType.negative_stck_prods_avrg_price,
        title: 'Produtos com Stock Negativo a Preço de Custo',
        help: 'Relatório detalhado das existências negativas por cada produto, agrupados por família, valorizados a Preço Médio de Custo e Preço de Custo Último.',
        ...STOCK_VALUE_FIELDS,
      },
      {
        type: ReportType.stock_exit_product_list,
        title: 'Relatório de Saídas de Produtos Totalizadora',
        help: 'Relatório com os totais de saídas de stock por cada produto, agrupados por família, valorizados a Preço de Venda.',
        ...STOCK_FIELDS,
        main: [
          'location',
          'warehouse',
          'family',
          'sub_family',
          'product',
          'include_credit_notes',
          'order_by',
        ],
        dates: DATE_RANGE,
        fields: { ...STOCK_FIELDS.fields, include_credit_notes: { value: true } },
      },
    ],
  },
];

/**
 * The word depends on whether the terminal has the restaurant layout. It is looked up for each
 * text that is read, so no word is kept from an earlier call.
 */
const wordOf = ({ settings }: MenuContext) => salesmanWords(settings.terminalPosLayoutModeIsRestaurant).one;

/** What the operator may ask for in a tab, with its texts ready to be read. */
export function headingsOf(tab: string, context: MenuContext): ReportHeading[] {
  // A text as the search pattern replaces the first match only. That is enough as long as no title
  // or help has the placeholder twice; a second one would stay readable as '{vendedor}'. With the
  // word 'Vendedor', 'Vendas Mensais por {vendedor}' becomes 'Vendas Mensais por Vendedor'.
  const read = (text: string) => text.replace('{vendedor}', wordOf(context));
  // A tab that no heading names gives an empty list. Headings and reports are copied before their
  // texts are set, so `HEADINGS` keeps its placeholders for the next call. The heading's own title
  // is not read: a placeholder there would be shown as it stands.
  return HEADINGS.filter((heading) => heading.tab === tab && heading.when(context)).map((heading) => ({
    ...heading,
    reports: heading.reports
      .filter(({ when }) => !when || when(context))
      .map((report) => ({ ...report, title: read(report.title), help: read(report.help ?? '') })),
  }));
}
