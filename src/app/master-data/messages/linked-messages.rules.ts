import type { FormSection, FormValues } from '../../components/forms/form.model';
import type { ListItem } from '../../components/lists/rows/list-item';
import { html } from '../../core/formats/markup.rules';
import type { LinkedOrderMessage, MessageOwner, OrderMessage } from '../../core/records/order-message.model';
import { fieldsOf } from '../form-field.rules';

/** How a message is linked to a product, or to all products of a group. */
export function linkSections(instance: FormValues): FormSection[] {
  const field = fieldsOf(instance);
  return [
    {
      title: 'Informação Geral',
      fields: [
        field('select', 'order_message'),
        field('number', 'sequence_number'),
        field('checkbox', 'is_mandatory', { label: 'Mensagem Obrigatória' }),
        field('checkbox', 'open_popup'),
      ],
    },
  ];
}

/** Leads from the form of a product or family to its messages; one that isn't saved yet has none. */
export const showMessages = (isNew: boolean): FormSection => ({
  title: 'Mensagens',
  tab: 'tab-rest',
  isOwn: true,
  fields: [
    {
      id: SHOW_MESSAGES,
      type: 'button',
      title: 'Ver Mensagens Associadas',
      color: 'primary',
      disabled: isNew,
      visible: true,
    },
  ],
});

export const SHOW_MESSAGES = 'show-messages';

const INHERITED_FROM: Partial<Record<MessageOwner, string>> = {
  order_group: 'do Grupo de Pedidos',
  family: 'da Família',
  sub_family: 'da Sub-Família',
};

/** In the list of its `owner`, only a link of the owner's own can be taken away. */
export function linkedMessageRow(
  message: LinkedOrderMessage,
  owner: MessageOwner,
  renderPrice: (price: number) => string,
): ListItem {
  const { description, sequence_number, required, applied_to } = message;
  const isOwn = applied_to === owner;
  const origin = (applied_to && INHERITED_FROM[applied_to]) ?? 'de Desconhecido';
  const facts = [
    whatItAsks(message, renderPrice),
    required && 'Preenchimento Obrigatório',
    !isOwn && `Herdado ${origin}`,
  ];
  return {
    title: html`${description}`,
    subTitle: facts.filter(Boolean).join(', '),
    badge: `#${sequence_number ?? ''}`,
    badgeColor: 'primary',
    delete: isOwn,
    ...(!isOwn && { dummyIcon: 'close-outline' }),
  };
}

/** How many options a message offers, or what it charges. */
export function whatItAsks(
  { has_option, options, product }: Partial<OrderMessage>,
  renderPrice: (price: number) => string,
): string {
  if (has_option) return `${options?.length ?? 0} Opções`;
  if (!product) return '';
  const price = product.use_custom_price ? ` a ${renderPrice(product.unit_price_tax_inc ?? 0)}` : '';
  return html`Produto: ${product.code}${price}`;
}
