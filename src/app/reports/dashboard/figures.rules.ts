import type { Shortcuts } from './shortcuts.rules';

/** One amount or quantity: the cloud service's text to be read, and the number behind it to be compared. */
export interface Figure {
  text: string;
  /** Without one, no bar is drawn. */
  value?: number;
  label: string;
  /** Colour name. */
  color?: string;
}

/** A row: what is measured, and its figures, the current one first. */
export interface Metric {
  title: string;
  /** Colour name of the title. */
  color?: string;
  /** Of a location's day: open or closed. */
  isOpen?: boolean;
  figures: readonly Figure[];
  /** Marks whether the current figure is above or below the one before. */
  isCompared?: boolean;
  /** Its figures count something else than those of its neighbours: their bars are no measure for each other. */
  standsAlone?: boolean;
  /** What a touch offers. */
  shortcuts?: Shortcuts;
}

export interface FiguresSection {
  title: string;
  subTitle?: string;
  /** What its print key offers. */
  shortcuts?: Shortcuts;
  metrics: readonly Metric[];
}

/** Figures in a dialog of their own. */
export interface FiguresDialog {
  title: string;
  subTitle: string;
  sections: readonly FiguresSection[];
}

export const WITH_TAX = 'Valores c/IVA';
export const WITHOUT_TAX = 'Valores s/IVA';

/** Reads figures by name: `total_amount` is the text, `total_amount_raw` the number. */
export function reader<Stats extends object>(stats: Stats) {
  const all = stats as Record<string, unknown>;
  return (name: Exclude<keyof Stats & string, `${string}_raw`>, label: string, color?: string): Figure => {
    const value = all[`${name}_raw`];
    return {
      text: String(all[name] ?? ''),
      ...(typeof value === 'number' && { value }),
      label,
      ...(color && { color }),
    };
  };
}

/** The mark beside the current figure. The texts say nothing: they are rounded. */
export function trend({ isCompared, figures: [current, before] }: Metric): 'up' | 'down' | null {
  const difference = (current?.value ?? 0) - (before?.value ?? 0);
  return isCompared && difference ? (difference > 0 ? 'up' : 'down') : null;
}

/** The first figure that is measured at all: a loss has no bar, but those before it don't become the current one. */
export const currentFigure = ({ figures }: Metric): number =>
  figures.findIndex(({ value }) => value !== undefined);

/** How long each figure's bar is, beside the largest of the section; null where there is none to draw. */
export function barsOf(metrics: readonly Metric[]): (number | null)[][] {
  const largest = (some: readonly Metric[]) =>
    Math.max(0, ...some.flatMap(({ figures }) => figures.map(({ value }) => value ?? 0)));
  const common = largest(metrics.filter(({ standsAlone }) => !standsAlone));
  return metrics.map((metric) => {
    const whole = metric.standsAlone ? largest([metric]) : common;
    return metric.figures.map(({ value }) =>
      value === undefined || value < 0 ? null : whole && value / whole,
    );
  });
}
