/*
 * Gives the kitchen sections their list row and their form, from the record or instance passed in
 * and without keeping state.
 */
import type { FormSection, FormValues } from '../../components/forms/form.model';
import type { ListItem } from '../../components/lists/rows/list-item';
import { escapeHtml } from '../../core/formats/markup.rules';
import type { OrderPrinterType } from '../../core/records/restaurant.model';
import { fieldsOf } from '../../master-data/form-field.rules';

/**
 * Description and code pass through `escapeHtml` before they reach the row, while the badge is
 * fixed text. A section usable in products gets a green Sim, another a red Não.
 */
export const sectionRow = ({ description, code, use_in_products }: OrderPrinterType): ListItem => ({
  title: escapeHtml(description),
  subTitle: escapeHtml(code),
  badge: use_in_products ? 'Sim' : 'Não',
  badgeColor: use_in_products ? 'success' : 'danger',
});

/**
 * `use_mirror_order_print` is the field whose change `RestOrdersService` watches, so renaming it
 * here means renaming it there too.
 */
export function sectionSections(instance: FormValues): FormSection[] {
  const field = fieldsOf(instance);
  return [
    {
      title: 'Informação Geral',
      fields: [
        field('text', 'code'),
        field('text', 'description'),
        field('number', 'number_of_copies'),
        field('checkbox', 'use_in_products'),
        field('checkbox', 'use_large_font'),
      ],
    },
    {
      title: 'Refletir Pedido',
      fields: [
        field('checkbox', 'use_mirror_order_print', { label: 'Refletir Pedido noutra Secção' }),
        field('select', 'mirror_print_type', { label: 'Secção a refletir o Pedido' }),
        field('checkbox', 'mirror_print_original', { label: 'Refletir Cópia do Pedido Original' }),
      ],
    },
  ];
}
