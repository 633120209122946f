/*
 * Checks the order of the lookup: the language asked for, then Portuguese, then the key without
 * its sections. There is no French dictionary, so 'COMMON.USER' gives 'Utilizador'.
 */
import { textIn, type TextKey } from './dictionary.rules';

it.each<[string, TextKey, string]>([
  ['en', 'COMMON.COPYRIGHT_TEXT', '© 2024 Tessaro. All rights reserved.'],
  ['pt', 'COMMON.COPYRIGHT_TEXT', '© 2024 Tessaro. Todos os direitos reservados.'],
  ['pt', 'INTRO.Sair Da Aplicação', 'Sair Da Aplicação'],
  ['pt', 'LOGIN.FORM.Palavra-Passe', 'Palavra-Passe'],
  ['pt', 'INTRO.POS', 'POS'],
  ['fr', 'COMMON.USER', 'Utilizador'],
])('in %s, %s shows "%s"', (language, key, text) => {
  expect(textIn(language, key, { year: 2024 })).toBe(text);
});
