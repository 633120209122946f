/*
 * Turns an order message linked to a product into the list row that shows it. The row's subtitle
 * joins up to three facts: what the message asks for, whether an answer is compulsory, and where
 * an inherited link comes from.
 */
import type { ListItem } from '../../components/lists/list-item';
import { html } from '../../core/formats/markup.rules';
import type { LinkedOrderMessage, MessageOwner } from '../../core/records/order-message.model';

const INHERITED_FROM: Partial<Record<MessageOwner, string>> = {
  order_group: 'do Grupo de Pedidos',
  family: 'da Família',
  sub_family: 'da Sub-Família',
};

/** Only a link of the product's own can be taken away here. */
export function linkedMessageRow(
  message: LinkedOrderMessage,
  renderPrice: (price: number) => string,
): ListItem {
  const { description, sequence_number, required, applied_to } = message;
  const isOwn = applied_to === 'product';
  // An owner that is missing or not in the table gets the unknown wording. For the product's own
  // link this text goes unused.
  const origin = (applied_to && INHERITED_FROM[applied_to]) ?? 'de Desconhecido';
  const facts = [
    whatItAsks(message, renderPrice),
    required && 'Preenchimento Obrigatório',
    !isOwn && `Herdado ${origin}`,
  ];
  // Facts that are false or empty drop out before joining, so no stray commas appear. A sequence
  // number of 0 still shows as "#0".
  return {
    title: html`${description}`,
    subTitle: facts.filter(Boolean).join(', '),
    badge: `#${sequence_number ?? ''}`,
    badgeColor: 'primary',
    ...(isOwn ? { delete: true } : { dummyIcon: 'close-outline' }),
  };
}

function whatItAsks(
  { has_option, options, product }: LinkedOrderMessage,
  renderPrice: (price: number) => string,
): string {
  if (has_option) return `${options?.length ?? 0} Opções`;
  if (!product) return '';
  const price = product.use_custom_price ? ` a ${renderPrice(product.unit_price_tax_inc ?? 0)}` : '';
  return html`Produto: ${product.code}${price}`;
}
