import { readHistory, withEmail } from './credentials.rules';

it.each([
  ['nothing stored', '', []],
  ['a broken text', '["ana@', []],
  ['something else than a list', '{"0":"ana@loja.pt"}', []],
  ['foreign entries among e-mails', '["ana@loja.pt","",null,7]', ['ana@loja.pt']],
])('reads %s as the e-mails that are really there', (_what, text, history) => {
  expect(readHistory(text)).toEqual(history);
});

it('keeps an e-mail once, in the place of its first sign-in', () => {
  expect(withEmail(['ana@loja.pt', 'rui@loja.pt'], 'ana@loja.pt')).toEqual(['ana@loja.pt', 'rui@loja.pt']);
  expect(withEmail(['ana@loja.pt'], 'rui@loja.pt')).toEqual(['ana@loja.pt', 'rui@loja.pt']);
});
