/*
 * Keeps order messages, their options, and the links that attach them to products, families,
 * sub-families and order groups. A link names its owner by kind and id, and a record also gets the
 * messages of the owners above it, so `linkRoutes` is given a function that works out that chain
 * for each request. Lists go through `messagesOf` with such owners, while changes go through
 * `entityRoutes`. The `-changed` routes answer which form fields open or close as somebody fills
 * in the form.
 */
import type {
  LinkedOrderMessage,
  MessageOwner,
  OrderMessage,
  OrderMessageOption,
} from '../../../src/app/core/records/order-message.model.ts';
import type { Call, Routes } from '../call.ts';
import { entityRoutes, rowOf, type Fields, type ServerForm } from '../forms.ts';
import { told } from '../lists.ts';
import { refuse } from '../refusal.ts';
import type { MessageLink, StoredFamily, StoredMessage, StoredMessageOption } from '../tables.ts';
import { messageOwners, messageRecord, messagesOf, type OwnerId } from './library.ts';

const MESSAGE: Fields<StoredMessage> = {
  code: { label: 'Código', required: true },
  description: { label: 'Descrição', required: true },
  has_options: { label: 'Tem Opções', is: 'flag' },
  is_freehand: { label: 'Mensagem Livre', is: 'flag' },
  product: { label: 'Produto', refersTo: 'products' },
  use_message_price: { label: 'Usar Preço da Mensagem', is: 'flag' },
  unit_price_tax_inc: { label: 'Preço (c/IVA)', is: 'number' },
};
const OPTION: Fields<StoredMessageOption> = {
  description: { label: 'Descrição', required: true },
  product: { label: 'Produto', refersTo: 'products' },
  use_message_option_price: { label: 'Usar Preço da Opção', is: 'flag' },
  unit_price_tax_inc: { label: 'Preço (c/IVA)', is: 'number' },
};
const LINK: Fields<MessageLink> = {
  order_message: { label: 'Mensagem', refersTo: 'order_messages', required: true },
  sequence_number: { label: 'Sequência', is: 'number' },
  is_mandatory: { label: 'Mensagem Obrigatória', is: 'flag' },
  open_popup: { label: 'Abrir ao Lançar o Produto', is: 'flag' },
};

/** Which fields a change leaves open, and which it closes and empties. */
const fieldsBy = (isOpen: boolean, ...names: string[]): ServerForm => ({
  form: Object.fromEntries(names.map((name) => [name, { disabled: !isOpen }])),
  instance: isOpen ? {} : Object.fromEntries(names.map((name) => [name, null])),
});

/** A price belongs to a product, and is typed only where the message has one of its own. */
const priceRoutes = (path: string, usesOwnPrice: string): Routes => ({
  // The field name loses its underscores in the route: 'use_message_price' on 'rest-order-message'
  // gives 'GET rest-order-message-onusemessageprice-changed'.
  [`GET ${path}-onproduct-changed`]: ({ query }) => fieldsBy(!!query.get('product'), usesOwnPrice),
  [`GET ${path}-on${usesOwnPrice.replaceAll('_', '')}-changed`]: ({ query }) =>
    fieldsBy(query.get(usesOwnPrice) === 'true', 'unit_price_tax_inc'),
});

const listed = (message: OrderMessage): OrderMessage =>
  told(message, ['id', 'description', 'has_option', 'options', 'product']);

/**
 * Gives the owners whose links reach the record in the route, its own and those it inherits from.
 */
type Owners = (call: Call) => OwnerId[];

/** Messages of a family, a product …: its own, which can be taken away, and those it inherits. */
function linkRoutes(path: string, owner: MessageOwner, ownersOf: Owners): Routes {
  // Built in full but not registered in full: only the two 'new' routes are picked below, and
  // deletion is wrapped in a check of its own.
  const form = entityRoutes({
    path: `${path}/:id/message`,
    key: 'message',
    // This is the whole link table, not just this owner's rows, which is why deletion has to
    // compare the owner itself.
    rows: ({ company }) => company.tables.message_links,
    fields: LINK,
    // A new link belongs to the record in the route, never to one it inherits from.
    fresh: ({ params }) => ({ owner, owner_id: Number(params.id), sequence_number: 1 }),
  });
  // The key must match one made by `entityRoutes` letter for letter, because the `!` hides a
  // missing handler from the type checker.
  const pick = (name: string) => ({ [name]: form[name]! });
  return {
    // The link's id replaces the message's, since deletion expects a link id; the spread must
    // therefore come first. `applied_to` tells the kind of owner the message comes from.
    [`GET ${path}/:id/messages`]: (call): { results: LinkedOrderMessage[] } => ({
      results: messagesOf(call.company, ownersOf(call)).map(({ link, message }) => ({
        ...listed(message),
        id: link.id,
        sequence_number: link.sequence_number,
        required: link.is_mandatory,
        applied_to: link.owner,
      })),
    }),
    ...pick(`GET ${path}/:id/message/new`),
    ...pick(`POST ${path}/:id/message/new`),
    [`POST ${path}/:id/message/:message/delete`]: (call) => {
      // Despite its name, the `:message` parameter is looked up among the links.
      const { owner: linkedTo, owner_id } = rowOf(call.company, 'message_links', call.params.message);
      // Kind and id must both agree. A link of family 3 also shows on a product of that family,
      // but deleting it through the product is refused because 'family' is not 'product'.
      if (linkedTo !== owner || owner_id !== Number(call.params.id))
        throw refuse('A mensagem é herdada: só pode ser removida onde foi associada.');
      return form[`POST ${path}/:id/message/:message/delete`]!(call);
    },
  };
}

/**
 * A family passes on its own messages and those of its order group.
 */
const familyOwners = (family: StoredFamily): OwnerId[] => [
  ['family', family.id],
  ['order_group', family.order_group],
];

/** Without a filter every message; with filters those that reach the family, product … named. */
function list({ company, query }: Call): OrderMessage[] {
  // Filters that are absent or empty are dropped, so an empty `family=` counts as no filter at
  // all.
  const owners = (['order_group', 'family', 'sub_family', 'product'] as const)
    .filter((owner) => query.get(owner))
    .map((owner): OwnerId => [owner, Number(query.get(owner))]);
  // Several filters together add owners to the search instead of each narrowing the result of the
  // one before.
  return owners.length
    ? messagesOf(company, owners).map(({ message }) => listed(message))
    : company.tables.order_messages.map((message) => listed(messageRecord(company, message)));
}

/**
 * Gives the stored options for editing, whereas the options listing answers those of
 * `messageRecord`.
 */
const optionsOf = ({ company, params }: Call): StoredMessageOption[] =>
  rowOf(company, 'order_messages', params.id).options;

export const orderMessageRoutes: Routes = {
  ...linkRoutes('product', 'product', ({ company, params }) =>
    messageOwners(company, rowOf(company, 'products', params.id)),
  ),
  ...linkRoutes('family', 'family', ({ company, params }) =>
    familyOwners(rowOf(company, 'families', params.id)),
  ),
  ...linkRoutes('sub_family', 'sub_family', ({ company, params }) => {
    // The chain climbs from the sub-family to its family and on to the order group: sub-family 4
    // in family 2 of group 1 gives those three owners in that order.
    const subFamily = rowOf(company, 'sub_families', params.id);
    return [['sub_family', subFamily.id], ...familyOwners(rowOf(company, 'families', subFamily.family))];
  }),
  ...linkRoutes('rest/order_group', 'order_group', ({ params }) => [['order_group', Number(params.id)]]),
  'GET rest/order_messages': list,
  ...entityRoutes({
    path: 'rest/order_message',
    rows: ({ company }) => company.tables.order_messages,
    fields: MESSAGE,
    // The option routes work on this array, so a new message needs one even while it is empty.
    fresh: () => ({ options: [] }),
    // Links refer to a message by id, so one that is still linked gives a reason against deleting
    // it; otherwise a link would point at nothing.
    usedBy: (company, message) =>
      company.tables.message_links.some((link) => link.order_message === message.id)
        ? 'A mensagem está associada a produtos ou famílias.'
        : undefined,
  }),
  // A message is a text, a question with options or what somebody types: never two of them.
  'GET rest-order-message-onisfreehand-changed': ({ query }) =>
    fieldsBy(query.get('is_freehand') !== 'true', 'has_options', 'product'),
  'GET rest-order-message-onhasoptions-changed': ({ query }) =>
    fieldsBy(query.get('has_options') !== 'true', 'is_freehand', 'product'),
  ...priceRoutes('rest-order-message', 'use_message_price'),
  ...priceRoutes('rest-order-message-option', 'use_message_option_price'),
  'GET rest/order_message/:id/options': ({ company, params }): OrderMessageOption[] =>
    messageRecord(company, rowOf(company, 'order_messages', params.id)).options ?? [],
  ...entityRoutes({ path: 'rest/order_message/:id/option', key: 'option', rows: optionsOf, fields: OPTION }),
};
