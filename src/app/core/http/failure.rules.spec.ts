/*
 * Fixes how raw replies of the cloud service, the device agent and the cash machine turn into a
 * `Failure`. The kind matters most: `refused` means that nothing was done, `unanswered` that it
 * may have been. The functions take a status and a body, so no request is made here.
 */
import { agentFailure, cashMachineFailure, cloudFailure, Failure } from './failure.rules';

const GENERAL =
  'Erro de Ligação ao Tessaro. Caso o erro persista, por favor contacte o suporte através dos canais disponíveis!';

// The rows follow the order of the checks in `cloudFailure`: status 0, then a code, then a status
// outside 400 to 499, then a message, and 404 last. So a code turns even a 500 into a refusal, and
// a 404 with a reason keeps that reason. An empty `errors` object yields no message and gets the
// general text, but stays `refused` because the status is 400.
it.each<[string, number, unknown, Partial<Failure>]>([
  [
    'the first of several reasons',
    400,
    { errors: { non_field_errors: ['Palavra-passe errada.', 'x'] } },
    { kind: 'refused', message: 'Palavra-passe errada.' },
  ],
  ['a single reason', 400, { errors: 'Sem stock.' }, { message: 'Sem stock.' }],
  ['a list of reasons', 400, { errors: ['Sem stock.', 'x'] }, { message: 'Sem stock.' }],
  [
    'a reason with a code',
    400,
    { errors: { non_field_errors: 'Valor excedido.', error_code: 'total_amount_exceeded' } },
    { message: 'Valor excedido.', code: 'total_amount_exceeded' },
  ],
  ['wrong fields', 400, { errors: { name: ['Obrigatório.'] } }, { message: '{"name":["Obrigatório."]}' }],
  ['a record that is gone', 404, null, { kind: 'refused', message: 'Registo não encontrado!', code: 404 }],
  ['a reason although the record is gone', 404, { errors: 'Mesa fechada.' }, { message: 'Mesa fechada.' }],
  [
    'a server that broke down: the order may have been carried out',
    500,
    null,
    { kind: 'unanswered', message: GENERAL },
  ],
  [
    'a server that broke down, and says why',
    503,
    { errors: { non_field_errors: 'Em manutenção.' } },
    { kind: 'unanswered', message: 'Em manutenção.', isExplained: true },
  ],
  [
    'a code, which is a refusal whatever the status',
    500,
    { errors: { non_field_errors: 'Valor excedido.', error_code: 'total_amount_exceeded' } },
    { kind: 'refused', message: 'Valor excedido.', code: 'total_amount_exceeded' },
  ],
  ['a page of a proxy', 502, '<html>Bad gateway</html>', { kind: 'unanswered', message: GENERAL }],
  ['an answer that is no JSON', 200, { error: {}, text: '<html>' }, { kind: 'unanswered', message: GENERAL }],
  ['empty reasons', 400, { errors: {} }, { kind: 'refused', message: GENERAL }],
  ['no answer', 0, null, { kind: 'unanswered', message: 'Erro de Ligação ao Tessaro!', isSilent: true }],
])('the cloud service answers with %s', (_title, status, body, expected) => {
  // `toMatchObject` compares only the keys that a row names, so further keys in the result go
  // unnoticed.
  expect(cloudFailure(status, body, true)).toMatchObject(expected);
});

it('blames the network only when there was no answer at all', () => {
  expect(cloudFailure(0, null, false).message).toContain('verifique a ligação de internet');
  // The online flag counts only for status 0; any other status proves that something answered, so
  // the reason is shown even when the browser believes it is offline.
  expect(cloudFailure(400, { errors: 'Sem stock.' }, false).message).toBe('Sem stock.');
});

it('hands on all that the device agent says', () => {
  const reply = { error_code: 'sale_out_of_date', locked_by: 'Caixa 2' };
  // `error_code` is copied to `code`, and the whole body stays in `reply`, so that a caller can
  // still read `locked_by`.
  expect(agentFailure(400, reply)).toMatchObject({ code: 'sale_out_of_date', reply });
  // A body that is no object becomes an empty `reply`, so callers may look up keys without
  // checking it for null.
  expect(agentFailure(500, null)).toMatchObject({ kind: 'agent', reply: {} });
});

// Several messages are joined by `<br>`. Without a readable body the code falls back to 0 and the
// text to the general one.
it.each([
  [{ code: 5, messages: ['Porta aberta', 'Sem notas'] }, 'Erro <b>5</b>: Porta aberta<br>Sem notas'],
  [null, 'Erro <b>0</b>: Falha de Comunicação'],
])('reads what the cash machine says: %o', (reply, message) => {
  // `toEqual` compares the whole object, unlike the partial matches above, so an extra key with a
  // value would fail here.
  expect(cashMachineFailure(400, reply)).toEqual({ kind: 'cash-machine', message });
});

it('never takes a silent device for one that refused: it may have printed, or taken money', () => {
  // Status 0 changes the kind for both devices. The cash machine keeps its usual wording, so a
  // caller has to look at `kind`, not at the message, before it repeats anything.
  expect([agentFailure(0, null), cashMachineFailure(0, null)]).toMatchObject([
    { kind: 'unanswered' },
    { kind: 'unanswered', message: 'Erro <b>0</b>: Falha de Comunicação' },
  ]);
});
