/*
 * Checks in two tables how a busy text is split into title and subtitle, and how a failure becomes
 * the title and text of an alert. Each row is one call compared with the whole object it returns,
 * so no test bed is needed.
 */
import { busyText, errorAlertText } from './overlay-texts.rules';

// Where a text holds both spellings of the break, the one with the slash in front splits it:
// "Quase!" and "x" stay together, and a full stop follows because "x" ends without one. A missing
// second line gets none.
it.each([
  ['', false, 'A Carregar Dados...', 'Por Favor Aguarde.'],
  ['Lista de Clientes', false, 'A Carregar Lista de Clientes...', 'Por Favor Aguarde.'],
  ['A Terminar Sessão...<br>Por Favor Aguarde.', true, 'A Terminar Sessão...', 'Por Favor Aguarde.'],
  ['A Remover...<br>Por Favor Aguarde', true, 'A Remover...', 'Por Favor Aguarde.'],
  ['A Remover...<br />Por Favor Aguarde', true, 'A Remover...', 'Por Favor Aguarde.'],
  ['A Sincronizar...</br>Quase!<br>x', true, 'A Sincronizar...', 'Quase!<br>x.'],
  ['A Imprimir', true, 'A Imprimir', ''],
])('the busy text "%s" (ready: %s)', (text, isReady, title, subtitle) => {
  expect(busyText(text, isReady)).toEqual({ title, subtitle });
});

// An empty failure leaves no text, so the would-be title moves below "Aviso!". From a JSON record
// only the values are read, and the error_code entry is dropped with its "x".
it.each<[string, string, unknown, string, string]>([
  ['a text', 'Guardar', 'sem stock. tente depois', 'Erro ao Guardar', 'Sem stock.<br>tente depois'],
  ['several texts', 'Guardar', ['sem nome', 'sem preço'], 'Erro ao Guardar', 'Sem nome.<br>sem preço'],
  ['nothing', 'Carregar Clientes', '', 'Aviso!', 'Erro ao Carregar Clientes'],
  ['no action', '', 'x!', 'Erro ao Carregar Dados', 'X!'],
  [
    'a code',
    'Guardar',
    { kind: 'refused', code: 404, message: 'Registo não encontrado!' },
    'Erro ao Guardar',
    'Erro: 404<br>Mensagem: Registo não encontrado!',
  ],
  [
    'wrong fields',
    'Guardar',
    { kind: 'refused', message: '{"name":["Nome em falta."],"error_code":"x"}' },
    'Erro ao Guardar',
    'Nome em falta.',
  ],
  [
    'an error of our own code',
    'Guardar',
    new TypeError('x is undefined'),
    'Erro ao Guardar',
    'Caso o erro persista, por favor contacte o suporte através dos canais disponíveis!',
  ],
])('an alert about %s', (_title, action, error, title, text) => {
  expect(errorAlertText(action, error)).toEqual({ title, text });
});
