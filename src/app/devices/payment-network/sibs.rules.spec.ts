/*
 * Checks both directions of the talk with the payment application: the activity that is sent, with
 * its package, amounts and credentials, and the reading of the status that comes back. The
 * settings describe a real terminal, and single tests change what they need.
 */
import { centsOf, endOf, errorText, paymentActivity, resultOf } from './sibs.rules';

const settings = {
  terminalSibsPaymentsEAT: 'SIBS',
  terminalSibsPaymentsTestEnvironment: false,
  terminalSibsPaymentsLockAmount: true,
  terminalSibsPaymentsApiToken: 'API_TOKEN',
  terminalSibsPaymentsApiTokenID: 'API_TOKEN_ID',
};

it('asks the application for cents', () => {
  const payment = { amount: 12.5, reference: 'Consumidor Final' };
  const { extras, ...activity } = paymentActivity(payment, settings, true);
  expect(activity).toEqual({
    package: 'pt.sibs.android.mpos.sibsPagamentosPrd.NexGo',
    class: 'pt.sibs.android.mpos.activities.MainActivity',
    flags: 536870912,
  });
  // Taken out and decoded on its own, so that the amounts can be read: 12.5 goes out as the text
  // "1250", and a missing gratuity as "0".
  const { BASE64REFERENCE, ...data } = extras['DATA_MPOS'] as Record<string, unknown>;
  expect(atob(String(BASE64REFERENCE))).toBe(
    '{"reference":"Consumidor Final","ammount":"1250","gratuityAmount":"0"}',
  );
  expect(data).toEqual({
    PACKAGE_ID: activity.package,
    RETURN_VALUE_BOOLEAN: true,
    lockAmountValue: true,
    API_TOKEN_ID: 'API_TOKEN_ID',
    API_TOKEN: 'API_TOKEN',
    REQUEST_KEY: 100,
  });
});

// Each row turns off one of the two conditions for real money while the other still holds.
it.each([
  ['a developer’s build', false, {}],
  ['the test environment', true, { terminalSibsPaymentsTestEnvironment: true }],
])('charges no real money in %s', (_where, isProduction, change) => {
  const payment = { amount: 1, reference: '' };
  expect(paymentActivity(payment, { ...settings, ...change }, isProduction).package).toContain('Qly');
});

it('counts halves of a cent up', () => {
  // 0.125 is 12.5 cents and becomes 13; 1.005 would give 100 if it were rounded without the step
  // through toFixed.
  expect([1.005, 0.125, 8.7].map(centsOf)).toEqual([101, 13, 870]);
});

// An empty error reads "Unknown", and one that holds markup is shown escaped.
it.each([
  ['Declined', '', 'not-paid', 'Erro: Unknown<br>Mensagem: Rejeitado'],
  ['UserCancelled', 'U1', 'not-paid', 'Erro: U1<br>Mensagem: Pagamento Cancelado pelo Utilizador'],
  ['CommError', '<b>', 'unknown', 'Erro: &lt;b&gt;<br>Mensagem: Erro de Comunicação'],
  ['DeviceError', '', 'unknown', 'Erro: Unknown<br>Mensagem: Erro do Dispositivo'],
])('reads the answer "%s"', (status, error, end, text) => {
  const result = resultOf({ extras: { CALL_IN_STATUS: status, CALL_IN_ERROR: error } });
  expect(endOf(result)).toBe(end);
  expect(errorText(result)).toContain(text);
});

it('knows nothing of a payment whose application was left without an answer', () => {
  // An answer without extras has an empty status, which must not pass for a payment that was
  // refused.
  expect(endOf(resultOf({}))).toBe('unknown');
  expect(errorText(resultOf({}))).toBe('Erro: Unknown<br>Mensagem: Erro Desconhecido');
});
