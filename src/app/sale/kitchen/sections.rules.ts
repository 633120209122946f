import type { ZonePrinter } from '../../core/records/restaurant.model';
import type { SaleDetail } from '../../core/records/sale.model';
import type { KitchenSettings } from './kitchen-settings.model';

/** A line as one section gets it. */
export interface SectionLine extends SaleDetail {
  /** Another section prepares it: it is printed small, beside own lines only. */
  is_mirror?: boolean;
  /** Says which section that is. */
  mirror_description?: string;
}

/** The lines of each order section, by its code. */
export type SectionLines = ReadonlyMap<string, readonly SectionLine[]>;

type Printers = Pick<KitchenSettings, 'getRestPrinter'>;

/** The section that gets a copy of what this printer prints. */
export function mirrorOf(
  printer: ZonePrinter | null,
  zone: number | undefined,
  { getRestPrinter }: Printers,
): { section: string; useKds: boolean } | null {
  const section = printer?.use_mirror_order_print && printer.mirror_print_type;
  return section ? { section, useKds: Boolean(getRestPrinter(zone, section)?.use_kds) } : null;
}

/** Lines without a section go to nobody: the sale knows them as sent, and that is all. */
export function bySection(
  lines: readonly SaleDetail[],
  zone: number | undefined,
  settings: Printers,
): SectionLines {
  const sections = new Map<string, SectionLine[]>();
  const add = (section: string, line: SectionLine) => {
    const others = sections.get(section);
    if (others) others.push(line);
    else sections.set(section, [line]);
  };
  for (const line of lines) {
    const section = line.order_printer_type;
    if (!section) continue;
    add(section, line);
    const printer = settings.getRestPrinter(zone, section);
    const mirror = mirrorOf(printer, zone, settings);
    if (mirror && !mirror.useKds && mirror.section !== section)
      add(mirror.section, mirrorCopy(line, printer));
  }
  return sections;
}

function mirrorCopy(line: SaleDetail, printer: ZonePrinter | null): SectionLine {
  if (printer?.mirror_print_original) return { ...line, is_mirror: false, mirror_description: '' };
  const section = printer?.order_printer_type_description ?? '';
  return {
    ...line,
    is_mirror: true,
    mirror_description: line.base_qty < 0 ? `** Pedido Anulado a: ${section} **` : `Pedido a: ${section}`,
  };
}
