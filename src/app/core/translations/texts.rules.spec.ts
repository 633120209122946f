/*
 * Checks that only leading section names in capitals are cut off, while dots within a sentence
 * stay.
 */
import { textOfKey } from './texts.rules';

it.each([
  ['INTRO.Sair Da Aplicação', 'Sair Da Aplicação'],
  ['LOGIN.FORM.Palavra-Passe', 'Palavra-Passe'],
  ['INTRO.POS', 'POS'],
  ['Sem secção. Com ponto.', 'Sem secção. Com ponto.'],
])('%s shows "%s"', (key, text) => {
  expect(textOfKey(key)).toBe(text);
});
