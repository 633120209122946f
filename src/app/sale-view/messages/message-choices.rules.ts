/*
 * Turns the message definitions of a product into groups and keys, and applies touches on those
 * keys to the notes of a sale line. Definitions pass through inOrder, groupsOf and choicesOf on
 * their way to the screen; a touched key comes back as a Choice to withChoice, which raises an
 * entry or appends one. Additions and steps give back a new list and leave the old one as it was.
 * Entries are matched with definitions by their ids, not by their texts.
 */
import type { OrderMessage, OrderMessageOption } from '../../core/records/order-message.model';
import type { DetailOrderMessage } from '../../core/records/sale.model';
import { isSameId, multiFieldComparator } from '../../core/utils/values.rules';
import {
  type ExtraProductPrice,
  messageText,
  SEPARATOR_CHARACTERS,
  separatorOf,
} from '../../sale/kitchen/messages.rules';
import { messageQuantity } from '../../sale/lines/line-units.rules';

type Messages = readonly DetailOrderMessage[];

/** What stands behind one key of the editor. */
export type Choice =
  | { kind: 'message'; message: OrderMessage }
  | { kind: 'answer'; message: OrderMessage; option: OrderMessageOption }
  | { kind: 'separator'; character: string };

/** A question with its answers, or one of the two general groups. */
export type GroupId = number | 'messages' | 'separators';

export interface Group {
  id: GroupId;
  text: string;
  isMandatory?: boolean;
}

/**
 * Sorts a copy, so the array of the caller keeps its order. The order of the groups follows from
 * this one.
 */
export const inOrder = (messages: readonly OrderMessage[]): OrderMessage[] =>
  messages.toSorted(multiFieldComparator(['sequence_number', 'description']));

/** Questions first, each by itself; then all plain messages together. */
export function groupsOf(messages: readonly OrderMessage[], isMenuChild: boolean): Group[] {
  // Inside a menu no question is marked as mandatory, whatever its definition says.
  const questions = messages.filter(isQuestion).map(({ id, description, is_mandatory }) => ({
    id,
    text: description,
    isMandatory: Boolean(is_mandatory) && !isMenuChild,
  }));
  const hasPlain = messages.some((message) => !isQuestion(message));
  return [...questions, ...(hasPlain ? [{ id: 'messages' as const, text: 'Lista de Mensagens' }] : [])];
}

export function choicesOf(messages: readonly OrderMessage[], group: GroupId | undefined): Choice[] {
  if (group === 'separators')
    return SEPARATOR_CHARACTERS.map((character) => ({ kind: 'separator', character }));
  if (group === 'messages')
    return messages
      .filter((message) => !isQuestion(message))
      .map((message) => ({ kind: 'message', message }));
  // An undefined or unknown group finds no question here and so gives no keys.
  const question = messages.find(({ id }) => id === group);
  return (question?.options ?? []).map((option) => ({ kind: 'answer', message: question!, option }));
}

/**
 * A message flagged as a question but without options counts as a plain one, or it would be a
 * group without keys.
 */
function isQuestion({ has_option, options }: OrderMessage): boolean {
  return Boolean(has_option && options?.length);
}

export function choiceText(choice: Choice): string {
  switch (choice.kind) {
    case 'message':
      return choice.message.description;
    case 'answer':
      return choice.option.description;
    case 'separator':
      return choice.character.repeat(10);
  }
}

/** How often the line has it. */
export function chosenTimes(messages: Messages, choice: Choice): number {
  // Adds up quantities, not entries: two entries of 1 and one entry of 2 both give 2. A separator
  // matches no entry and gives 0.
  return messages
    .filter((message) => isChoice(message, choice))
    .reduce((sum, message) => sum + messageQuantity(message), 0);
}

/** With `grouped`, the same once more counts on the entry that is there. */
export function withChoice(
  messages: Messages,
  choice: Choice,
  { extra, grouped }: { extra: ExtraProductPrice; grouped: boolean },
): Messages {
  // Separators match nothing, so each touch on one appends another, grouped or not.
  const index = grouped ? messages.findIndex((message) => isChoice(message, choice)) : -1;
  if (index >= 0) return stepped(messages, index, 1);
  return [...messages, marked(newMessage(choice, extra))];
}

/**
 * The caller supplies the time, which keeps the result predictable: 5 gives the id $$custom_5 and
 * the sequence number 5.
 */
export function withText(messages: Messages, text: string, now: number): Messages {
  return [...messages, marked({ id: `$$custom_${now}`, sequence_number: now, description: text })];
}

/** One more, or one less; with none left it goes. */
export function stepped(messages: Messages, index: number, step: 1 | -1): Messages {
  // An empty array makes flatMap drop the entry: 2 less 1 stays as 1, 1 less 1 disappears.
  return messages.flatMap((message, at) => {
    if (at !== index) return message;
    const quantity = messageQuantity(message) + step;
    return quantity > 0 ? { ...message, quantity } : [];
  });
}

/** A text that only draws a line across the ticket is a separator, whoever wrote it. */
export function marked(message: DetailOrderMessage): DetailOrderMessage {
  // Both fields are written anew, so an entry that is no separator ends with false and no
  // character.
  const character = separatorOf(message);
  return { ...message, is_separator: character !== null, separator_char: character ?? '' };
}

/** The definition behind an entry, as long as the product still has it. */
export function choiceOf(definitions: readonly OrderMessage[], entry: DetailOrderMessage): Choice | null {
  const message = definitions.find(({ id }) => isSameId(id, entry.id));
  if (!message) return null;
  if (!entry.has_option) return { kind: 'message', message };
  const option = message.options?.find(({ id }) => isSameId(id, entry.option_id));
  // An answer whose option has gone gives null even while its question is still defined.
  return option ? { kind: 'answer', message, option } : null;
}

/**
 * Separators are shown without a count, other entries as "2 x Mal passado"; an answer without a
 * description shows "--".
 */
export function entryText(entry: DetailOrderMessage): string {
  if (entry.is_separator) return messageText(entry);
  return `${messageQuantity(entry)} x ${entry.has_option ? entry.option_description || '--' : entry.description}`;
}

function isChoice(entry: DetailOrderMessage, choice: Choice): boolean {
  if (choice.kind === 'separator') return false;
  if (!isSameId(entry.id, choice.message.id)) return false;
  // An entry with has_option is an answer, so it must not count for the plain message with the
  // same id.
  return choice.kind === 'message' ? !entry.has_option : isSameId(entry.option_id, choice.option.id);
}

/**
 * The price of the extra is copied at the touch. When withChoice later raises this entry, the
 * copied price stays.
 */
function newMessage(choice: Choice, extra: ExtraProductPrice): DetailOrderMessage {
  if (choice.kind === 'separator')
    return {
      id: `$$separator_${choice.character}`,
      sequence_number: 1,
      description: choiceText(choice),
    };
  const { message } = choice;
  return {
    id: message.id,
    sequence_number: message.sequence_number,
    description: message.description,
    quantity: 1,
    has_option: choice.kind === 'answer',
    ...(choice.kind === 'answer' && {
      option_id: choice.option.id,
      option_description: choice.option.description,
      option_value: choice.option.value,
    }),
    extraProductId: extra.productId,
    extraProductPrice: extra.price,
  };
}
