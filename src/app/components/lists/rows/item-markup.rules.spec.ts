/*
 * Checks the title and subtitle markup by the text that remains without tags, and the empty lines
 * by their class names.
 */
import { itemSubTitle, itemTitle } from './item-markup.rules';

/** The markup as it is drawn: hidden parts are not there. */
function drawn(markup: string): string {
  // Only empty hidden spans are taken out here, so a hidden part that still carried text would
  // show up in the result.
  return markup
    .replace(/<span class="[^"]*hidden[^"]*"><\/span>/g, '')
    .replace(/<[^>]*>/g, '')
    .replace(/\s+/g, ' ')
    .trim();
}

it.each([
  [{ title: 'Ana' }, 'Ana'],
  [{ title: 'Ana', titleRight: 'Pago' }, 'AnaPago'],
  [{ title: 'Ana', titleRight: '', titleRightAux: 'Pago' }, 'AnaPago'],
  [
    { title: 'Ana', titleRight: '7,35 €', titleRightAux: 'Pago', titleRightAuxLabel: 'Estado' },
    'Ana7,35 € | Estado: Pago',
  ],
])('title %o reads %s', (title, text) => {
  expect(drawn(itemTitle(title))).toBe(text);
});

// A 0 counts as no value, so its label stays away too.
it.each([
  [{ line1: 0, line1Label: 'Idade' }, ''],
  [{ line1: 'Porto', line1Label: 'Cidade', line1Right: 3 }, 'Cidade: Porto3'],
  [
    {
      line1: 'a',
      line2: '',
      line2Label: 'NIF',
      line3: '',
      line3Right: 'c',
      line3RightAux: 'd',
      line3RightAuxLabel: 'D',
    },
    'ac | D: d',
  ],
])('subtitle %o reads %s', (subTitle, text) => {
  expect(drawn(itemSubTitle(subTitle))).toBe(text);
});

it('keeps the place of the empty lines before the last, which closes with a margin', () => {
  const lines = itemSubTitle({ line4: 'fim' }).split('<span class="full-width').slice(1);
  expect(lines.map((line) => /^[^"]*hidden/.test(line))).toEqual([true, true, true, false]);
  expect(lines[3]).toContain('mb-6');
});
