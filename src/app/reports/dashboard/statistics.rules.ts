/*
 * Turns customers' debts and the sales of products into sections of titles, figures and shortcuts,
 * ready to be shown. Totals are read by field name through `reader`, while the top lists become
 * one row for each record and may be missing from the service's answer. Rankings of customers drop
 * rows without a positive amount; those of products and families keep each row they get.
 */
import type { CustomerDebts, DebtAge, ProductSales } from '../../core/records/dashboard.model';
import { type Figure, type FiguresSection, reader } from './figures.rules';
import { pendingInvoices, productSales, productStocks } from './shortcuts.rules';

/** "#3. Hotel Miradouro": those without an amount keep their place in the count, but get no row. */
const ranked = <Row>(
  rows: readonly Row[] | null | undefined,
  name: (row: Row) => string,
  figure: (row: Row) => Figure,
) =>
  (rows ?? [])
    .map((row, index) => ({ title: `#${index + 1}. ${name(row)}`, figures: [figure(row)] }))
    .filter(({ figures }) => figures[0]!.value! > 0);

export function customerDebts(debts: CustomerDebts): FiguresSection[] {
  // The limits between the ages of debts are values of the record, so the titles are built from
  // them. With 30, 45 and 60 the rows read 'Até 30 Dias', 'De 30 Até 45 Dias', 'De 45 Até 60 Dias'
  // and '+ 60 Dias'.
  const { stats, month_label, working_balance_value1, working_balance_value2, working_balance_value3 } =
    debts;
  const figure = reader(stats);
  // Built once and shared by the first two sections.
  const shortcuts = pendingInvoices(debts);
  // One name leads to two fields: 'to_value1' reads `balance_debt_to_value1` and
  // `balance_to_receive_to_value1`, so both must exist for each age.
  const age = (title: string, name: DebtAge) => ({
    title,
    figures: [
      figure(`balance_debt_${name}`, 'Saldos Vencidos', 'danger'),
      figure(`balance_to_receive_${name}`, 'Recebimentos', 'primary'),
    ],
  });
  // Without `top_customers` the last section is left out altogether, whereas missing debtors leave
  // their section standing with no rows.
  return [
    {
      title: 'Total em Dívida',
      shortcuts,
      metrics: [
        {
          title: 'Valor em Dívida',
          figures: [figure('total_cust_debt', 'Total em Dívida à sua Empresa')],
        },
      ],
    },
    {
      title: 'Resumo de Idades & Previsões',
      shortcuts,
      metrics: [
        age(`Até ${working_balance_value1} Dias`, 'to_value1'),
        age(`De ${working_balance_value1} Até ${working_balance_value2} Dias`, 'from_value1_to_value2'),
        age(`De ${working_balance_value2} Até ${working_balance_value3} Dias`, 'from_value2_to_value3'),
        age(`+ ${working_balance_value3} Dias`, 'from_value3'),
      ],
    },
    {
      title: 'Top 10 de Clientes em Dívida',
      metrics: ranked(
        stats.top_cust_debtors,
        ({ customer_name }) => customer_name,
        (row) => reader(row)('cust_debt', 'Total em Dívida'),
      ),
    },
    ...(stats.top_customers
      ? [
          {
            title: `Top 10 de Melhores Clientes - ${month_label}`,
            metrics: ranked(
              stats.top_customers,
              ({ customer_name }) => customer_name,
              (row) => reader(row)('total_amount', 'Total do Mês'),
            ),
          },
        ]
      : []),
  ];
}

/** `read` knows the company's separators: the cloud service sends quantities of single products as texts only. */
export function productStatistics(
  { stats, month_label }: ProductSales,
  read: (text: string) => number,
): FiguresSection[] {
  // `reader` serves the totals of the first section; the rows below show the service's texts as
  // they are and use `read` just for numbers. A stock of '-1,50' or '0,00' is read as -1.5 or 0
  // and coloured 'danger', while '1.200,00' gets no `color` at all. A plain `Number` would make
  // NaN of '-1,50', and since NaN <= 0 is false, the colour would be missing.
  const figure = reader(stats);
  return [
    {
      title: `Vendas de Produtos - ${month_label}`,
      shortcuts: productSales,
      metrics: [
        {
          title: 'Produtos Vendidos',
          figures: [
            figure('monthly_products_sold', 'Este Mês'),
            figure('last_month_products_sold', 'Mês Anterior'),
          ],
          isCompared: true,
          standsAlone: true,
        },
        {
          title: 'Preço Médio dos Produtos',
          figures: [
            figure('monthly_products_average_price', 'Este Mês'),
            figure('last_month_products_average_price', 'Mês Anterior'),
          ],
          isCompared: true,
          standsAlone: true,
        },
      ],
    },
    {
      title: `Top 10 Produtos - ${month_label}`,
      shortcuts: productStocks,
      metrics: (stats.top_selling_products ?? []).map((product, index) => ({
        title: `#${index + 1}. ${product.code}: ${product.description}`,
        figures: [
          { text: product.product_average_price, label: 'Preço Médio' },
          {
            text: product.monthly_top_5_products,
            value: read(product.monthly_top_5_products),
            label: 'Vendas',
          },
          {
            text: product.physical_qty,
            label: 'Stock',
            ...(read(product.physical_qty) <= 0 && { color: 'danger' }),
          },
        ],
      })),
    },
    {
      title: `Top 5 de Famílias - ${month_label}`,
      metrics: (stats.top_selling_families ?? []).map(
        ({ description, monthly_top_5_families: sold }, index) => ({
          title: `#${index + 1}. ${description}`,
          figures: [{ text: `${sold} Vendas`, value: read(sold), label: 'Total do Mês' }],
        }),
      ),
    },
  ];
}
