/*
 * Turns order messages and their options into list rows and form sections, without calling a
 * service or keeping state. Prices are rendered by a function that the caller passes in, which
 * keeps currency formatting out of these rules. The two tables of change endpoints belong with the
 * form sections: their keys are ids of fields that those sections build.
 */
import type { FormChangeEndpoint, FormSection, FormValues } from '../../components/forms/form.model';
import type { ListItem } from '../../components/lists/rows/list-item';
import { html } from '../../core/formats/markup.rules';
import type { OrderMessage, OrderMessageOption } from '../../core/records/order-message.model';
import { fieldsOf } from '../../master-data/form-field.rules';
import { whatItAsks } from '../../master-data/messages/linked-messages.rules';

type RenderPrice = (price: number) => string;

/** First the texts that are chosen, then those that whoever sells may complete. */
export function messageRows(messages: readonly OrderMessage[], renderPrice: RenderPrice): ListItem[] {
  // The id is set here because a tap or a delete in the list hands back just that id, which
  // `RecordDialogsService.choose` turns into a number.
  const row = (message: OrderMessage): ListItem => ({
    id: message.id,
    title: html`${message.description}`,
    subTitle: whatItAsks(message, renderPrice),
    delete: true,
    ...(message.has_option && { badge: 'Tem Opções', badgeColor: 'secondary' }),
  });
  // A group without members yields no items at all, so its header does not stand over nothing.
  const group = (header: ListItem, members: readonly OrderMessage[]): ListItem[] =>
    members.length ? [{ type: 'header', ...header }, ...members.map(row)] : [];

  // Needed apart from the groups below: with no messages both would be empty, and the list would
  // show nothing instead of this sentence.
  if (!messages.length)
    return [
      { type: 'header', title: 'Mensagens' },
      { title: 'Não existem mensagens.', align: 'center', color: 'dark' },
    ];
  // Each message lands in exactly one group, and `filter` keeps the order in which they came. Two
  // fixed texts and one freehand message give five items: header, two rows, header, one row.
  return [
    ...group(
      { title: 'Mensagens de Pedidos', subTitle: 'Tem Opções?' },
      messages.filter((message) => !message.is_freehand),
    ),
    ...group(
      { title: 'Mensagens Livres' },
      messages.filter((message) => message.is_freehand),
    ),
  ];
}

/**
 * Unlike the rows of `messageRows`, this one carries no id.
 */
export const optionRow = (option: OrderMessageOption, renderPrice: RenderPrice): ListItem => ({
  title: html`${option.description}`,
  subTitle: whatItAsks(option, renderPrice),
  delete: true,
});

/**
 * The name of the price flag differs between messages and options, so it is passed to
 * `productSection`; the rest of that section is the same for both.
 */
export function messageSections(instance: FormValues): FormSection[] {
  const field = fieldsOf(instance);
  return [
    {
      title: 'Informação Geral',
      fields: [
        field('text', 'code'),
        field('text', 'description'),
        field('checkbox', 'has_options'),
        field('checkbox', 'is_freehand', { label: 'Mensagem Livre' }),
      ],
    },
    productSection(instance, 'use_message_price'),
  ];
}

export function optionSections(instance: FormValues): FormSection[] {
  return [
    { title: 'Informação Geral', fields: [fieldsOf(instance)('text', 'description')] },
    productSection(instance, 'use_message_option_price'),
  ];
}

/** What is charged when the message is chosen. */
function productSection(instance: FormValues, usesOwnPrice: string): FormSection {
  const field = fieldsOf(instance);
  return {
    title: 'Produto',
    fields: [
      field('select', 'product'),
      field('checkbox', usesOwnPrice),
      field('number', 'unit_price_tax_inc', { label: 'Preço (c/IVA)', format: 'price' }),
    ],
  };
}

/**
 * Keyed by field id. The keys also serve as the list of watched fields, so an entry added here is
 * watched without further change, and a renamed field needs its key renamed too.
 */
export const MESSAGE_CHANGES: Record<string, FormChangeEndpoint> = {
  is_freehand: { url: 'rest-order-message-onisfreehand-changed' },
  has_options: { url: 'rest-order-message-onhasoptions-changed' },
  product: { url: 'rest-order-message-onproduct-changed' },
  use_message_price: { url: 'rest-order-message-onusemessageprice-changed' },
};
/**
 * Kept apart from the message endpoints, even for `product`, which both forms have but which is
 * answered at a different address for each.
 */
export const OPTION_CHANGES: Record<string, FormChangeEndpoint> = {
  product: { url: 'rest-order-message-option-onproduct-changed' },
  use_message_option_price: { url: 'rest-order-message-option-onusemessageoptionprice-changed' },
};
