/*
 * Turns the record of a zone printer into a row for a list and into the single section of its edit
 * form. Both functions only build new objects from what they are given.
 */
import type { FormSection, FormValues } from '../../components/forms/form.model';
import type { ListItem } from '../../components/lists/rows/list-item';
import { escapeHtml } from '../../core/formats/markup.rules';
import type { ZonePrinterRow } from '../../core/records/restaurant.model';
import { fieldsOf } from '../../master-data/form-field.rules';

/**
 * An active printer gets no badge at all, since spreading `false` adds no keys. With `use_kds`
 * set, the monitor is named in place of the hardware.
 */
export const zonePrinterRow = (printer: ZonePrinterRow): ListItem => ({
  title: escapeHtml(printer.order_printer_type),
  ...(!printer.active && { badge: 'Inactiva', badgeColor: 'danger' }),
  badge2: printer.use_kds ? 'Monitor KDS' : printer.pos_hardware,
  badge2Color: printer.use_kds ? 'primary' : 'success',
});

export function zonePrinterSections(instance: FormValues): FormSection[] {
  const field = fieldsOf(instance);
  // A count that is unset, empty or zero is shown as 1, while a 3 stays 3.
  const times = instance['open_cash_drawer_after_order_times'] || 1;
  return [
    {
      title: 'Informação Geral',
      fields: [
        field('select', 'pos_zone'),
        field('select', 'order_printer_type'),
        field('select', 'pos_hardware'),
        field('checkbox', 'use_kds'),
        field('checkbox', 'open_cash_drawer_after_order'),
        field('number', 'open_cash_drawer_after_order_times', { value: times }),
        field('checkbox', 'active'),
      ],
    },
  ];
}
