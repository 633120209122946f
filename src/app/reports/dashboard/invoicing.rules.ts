/*
 * Turns the monthly and annual invoicing replies into the sections that the dashboard draws.
 * `month` and `year` take a reply once and then build rows from it, putting together the names
 * under which `stats` holds the figures, with the current period first. Each exported function
 * draws one segment and adds shortcuts where there are any. Nothing is asked or kept here: the
 * same reply gives the same sections.
 */
import type { AnnualInvoicing, MonthlyInvoicing } from '../../core/records/dashboard.model';
import { type FiguresSection, type Metric, reader, WITHOUT_TAX } from './figures.rules';
import {
  annualInvoicingReports,
  annualProfitReports,
  profitReports,
  profitsOfLocation,
  salesOfLocation,
  salesReports,
  type Shortcuts,
  vatReports,
} from './shortcuts.rules';

type MonthFigure = 'total_amount' | 'cost_total_amount' | 'total_vat_amount' | 'profit_amount';
/**
 * The end of a figure's name: nothing for all locations together, `_id_7` for the location whose
 * value is 7.
 */
type Place = '' | `_id_${number}`;

/** This month beside the one before. */
const month =
  ({ stats }: MonthlyInvoicing) =>
  (title: string, name: MonthFigure, place: Place = ''): Metric => {
    // For 'profit_amount' and `_id_7` the text is read from `current_month_profit_amount_id_7`,
    // and the number from the same name with `_raw` at its very end.
    const figure = reader(stats);
    return {
      title,
      figures: [
        figure(`current_month_${name}${place}`, 'Este Mês'),
        figure(`last_month_${name}${place}`, 'Mês Anterior'),
      ],
      isCompared: true,
    };
  };

export function monthTotals(invoicing: MonthlyInvoicing): FiguresSection[] {
  const metric = month(invoicing);
  return [
    {
      title: 'Resumo de Vendas',
      subTitle: WITHOUT_TAX,
      shortcuts: perLocation(invoicing),
      metrics: [
        { ...metric('Vendas Mês', 'total_amount'), shortcuts: salesReports },
        metric('Custos Mês', 'cost_total_amount'),
        { ...metric('Valor do IVA', 'total_vat_amount'), shortcuts: vatReports },
      ],
    },
  ];
}

export function monthProfits(invoicing: MonthlyInvoicing): FiguresSection[] {
  const profit = invoicing.stats.current_month_profit_amount_raw;
  // Goes by the raw number, as the text is rounded: -0.004 is a 'Saldo Negativo' even if its text
  // reads as zero. A number that is missing is neither above nor below 0 and ends as 'Saldo a 0'.
  const [title, color] =
    profit > 0
      ? ['Saldo Positivo', 'success']
      : profit < 0
        ? ['Saldo Negativo', 'danger']
        : ['Saldo a 0', 'dark'];
  return [
    {
      title: 'Lucros do Mês',
      metrics: [{ ...month(invoicing)(title, 'profit_amount'), color, shortcuts: profitReports(invoicing) }],
    },
  ];
}

export function monthPerLocation({ locations, stats }: MonthlyInvoicing): FiguresSection[] {
  const figure = reader(stats);
  // Here a section is a month and a row is a location. The figures beside each other are of
  // different kinds, so the row is not marked as compared.
  const ofMonth = (title: string, name: 'current_month' | 'last_month'): FiguresSection => {
    const metric = (title: string, place: Place): Metric => ({
      title,
      figures: [
        figure(`${name}_total_amount${place}`, 'Vendas'),
        figure(`${name}_total_vat_amount${place}`, 'IVA'),
        figure(`${name}_profit_amount${place}`, 'Lucros'),
      ],
    });
    // The last row reads the figures without a place, as the cloud service gives them. They are
    // not added up from the rows above.
    return {
      title,
      subTitle: WITHOUT_TAX,
      metrics: [...locations.map(({ text, value }) => metric(text, `_id_${value}`)), metric('Totais', '')],
    };
  };
  return [ofMonth('Mês Corrente', 'current_month'), ofMonth('Mês Anterior', 'last_month')];
}

/**
 * Both dialogs are built together with the totals, from the reply at hand, so opening one asks
 * nothing. The entries are offered to everyone who sees the totals; the shortcuts inside bring
 * conditions of their own.
 */
const perLocation = (invoicing: MonthlyInvoicing): Shortcuts => {
  const entry = (what: 'sales' | 'profits', text: string) => ({
    id: `${what}-location`,
    text,
    show: {
      title: text,
      subTitle: `Mês: ${invoicing.month_label} (s/IVA)`,
      sections: locationsOfMonth(invoicing, what),
    },
  });
  return {
    when: () => true,
    entries: [entry('sales', 'Vendas por Loja'), entry('profits', 'Lucros por Loja')],
  };
};

/**
 * One section for each location, and none if the reply has no locations. The location's value
 * picks both its figures and the reports offered for it, so the two always belong together.
 */
function locationsOfMonth(invoicing: MonthlyInvoicing, what: 'sales' | 'profits'): FiguresSection[] {
  const metric = month(invoicing);
  return invoicing.locations.map(({ text, value }) =>
    what === 'sales'
      ? {
          title: text,
          shortcuts: salesOfLocation(value),
          metrics: [
            metric('Vendas Mês', 'total_amount', `_id_${value}`),
            metric('Valor do IVA', 'total_vat_amount', `_id_${value}`),
          ],
        }
      : {
          title: text,
          shortcuts: profitsOfLocation(invoicing, value),
          metrics: [metric('Lucros Mês', 'profit_amount', `_id_${value}`)],
        },
  );
}

/**
 * Allows 'total', the bare id of a month, and profit or VAT with or without such an id: `3`,
 * `total_vat_amount` or `total_vat_amount_3`.
 */
type YearFigure = 'total' | `${number}` | `${'total_profit_amount' | 'total_vat_amount'}${'' | `_${number}`}`;

/** This year beside the one before. */
const year =
  ({ stats, year, last_year }: AnnualInvoicing) =>
  (title: string, name: YearFigure): Metric => {
    // For the name `3`, `invoicing_3` is set beside `invoicing_last_year_3`. The years serve only
    // as labels and are no part of the names.
    const figure = reader(stats);
    return {
      title,
      figures: [
        figure(`invoicing_${name}`, `Ano: ${year}`),
        figure(`invoicing_last_year_${name}`, `Ano: ${last_year}`),
      ],
      isCompared: true,
    };
  };

export function yearTotals(invoicing: AnnualInvoicing): FiguresSection[] {
  const metric = year(invoicing);
  return [
    {
      title: 'Totais do Ano',
      subTitle: WITHOUT_TAX,
      shortcuts: annualInvoicingReports(invoicing),
      metrics: [
        metric('Vendas do Ano', 'total'),
        metric('Lucro do Ano', 'total_profit_amount'),
        metric('IVA do Ano', 'total_vat_amount'),
      ],
    },
  ];
}

/**
 * The first section has no rows: it carries the heading and the reports for the sections of the
 * months that follow.
 */
export function yearProfits(invoicing: AnnualInvoicing): FiguresSection[] {
  const metric = year(invoicing);
  return [
    {
      title: 'Lucros e Impostos',
      subTitle: WITHOUT_TAX,
      shortcuts: annualProfitReports(invoicing),
      metrics: [],
    },
    ...invoicing.months_ids.map((id) => ({
      title: invoicing.stats[`${id}_label`] ?? '',
      metrics: [metric('IVA', `total_vat_amount_${id}`), metric('Lucro', `total_profit_amount_${id}`)],
    })),
  ];
}

/**
 * A month is a row here, while `yearProfits` gives it a section of its own. A month without a
 * label keeps its row, under an empty title.
 */
export function yearPerMonth(invoicing: AnnualInvoicing): FiguresSection[] {
  const metric = year(invoicing);
  return [
    {
      title: 'Facturação por Mês',
      subTitle: WITHOUT_TAX,
      metrics: invoicing.months_ids.map((id) => metric(invoicing.stats[`${id}_label`] ?? '', `${id}`)),
    },
  ];
}
