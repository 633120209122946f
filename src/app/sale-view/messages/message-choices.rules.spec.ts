/*
 * Checks how touched keys and typed texts change the notes of a sale line, using plain lists and a
 * question with two answers.
 */
import type { OrderMessage } from '../../core/records/order-message.model';
import type { DetailOrderMessage } from '../../core/records/sale.model';
import { type Choice, chosenTimes, entryText, stepped, withChoice, withText } from './message-choices.rules';

const extra = { price: 0.5, custom: false, productId: 9 };
/**
 * The empty options do no harm, since withChoice goes by the answer it is handed.
 */
const question: OrderMessage = { id: 1, description: 'Ponto?', has_option: true, options: [] };
const rare: Choice = {
  kind: 'answer',
  message: question,
  option: { id: 1, description: 'Mal passado', value: 'MAL' },
};
const well: Choice = { kind: 'answer', message: question, option: { id: 2, description: 'Bem passado' } };

const touched = (choices: Choice[], grouped: boolean) =>
  choices.reduce<readonly DetailOrderMessage[]>(
    (messages, choice) => withChoice(messages, choice, { extra, grouped }),
    [],
  );

it.each([
  [true, ['2 x Mal passado', '1 x Bem passado']],
  [false, ['1 x Mal passado', '1 x Bem passado', '1 x Mal passado']],
])('a second touch on the same answer, grouped: %s', (grouped, texts) => {
  // Grouped, the third touch raises the first entry to 2; ungrouped, it appends a third entry. The
  // sums are 2 and 1 either way.
  const messages = touched([rare, well, rare], grouped);
  expect(messages.map(entryText)).toEqual(texts);
  expect([chosenTimes(messages, rare), chosenTimes(messages, well)]).toEqual([2, 1]);
});

it('makes a separator of a text that only draws a line, and lets it go at once', () => {
  const messages = withText(touched([rare], true), '====', 5);
  // The 5 handed in as the time ends up in the id.
  expect(messages[1]).toMatchObject({ id: '$$custom_5', is_separator: true, separator_char: '=' });
  expect(stepped(messages, 1, -1)).toEqual([messages[0]]);
});
