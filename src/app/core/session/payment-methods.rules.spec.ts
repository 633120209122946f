/*
 * Checks which payment methods a till offers, by changing single facts of a till that has neither
 * a card terminal nor the payment network. The results are compared as ids.
 */
import { PaymentMechanism } from '../enums';
import { offeredPaymentMethods, type TillPayments } from './payment-methods.rules';

const { cash, multibanco, credit_card } = PaymentMechanism;
/**
 * Ids and codes differ on purpose in one place: id 4 has code 9, which no till offers, although
 * its id is chosen below.
 */
const methods = [
  { id: 1, code: 1, description: 'Numerário', payment_mechanism: cash },
  { id: 2, code: 2, description: 'Máquina de Numerário', payment_mechanism: cash, fintech_code: 'alice' },
  { id: 3, code: 3, description: 'Cartão', payment_mechanism: credit_card },
  { id: 4, code: 9, description: 'Interno', payment_mechanism: credit_card },
  { id: 5, code: 5, description: 'Terminal', payment_mechanism: multibanco, fintech_code: 'tpa' },
  { id: 6, code: 6, description: 'Rede', payment_mechanism: multibanco, fintech_code: 'sibs' },
];

function offered(change: Partial<TillPayments>): number[] {
  // The chosen ids stand in another order than the methods, so the expected ids also show that the
  // order of `methods` is kept.
  const till: TillPayments = {
    methods,
    chosenIds: [3, 1, 2, 4, 5, 6],
    fintechCodes: { alice: 'alice', sibs: 'sibs', tpa: 'tpa' },
    useSibs: false,
    isSibsTablet: false,
    hasCardTerminal: false,
    sibsAllowsCash: false,
    sibsAllowsOthers: false,
  };
  return offeredPaymentMethods({ ...till, ...change }).map((method) => method.id);
}

describe('the payment methods of a till', () => {
  // Method 2 is cash with the cash machine's code, so allowing plain cash on a network tablet adds
  // 1 and not 2. Allowing others adds 3, but neither cash method, and not 5 while there is no card
  // terminal.
  it.each([
    ["the company's choice, without internal and device methods", {}, [1, 2, 3]],
    [
      'the card terminal where there is one, chosen or not',
      { hasCardTerminal: true, chosenIds: [1] },
      [1, 5],
    ],
    ["only the network's method on its tablets", { useSibs: true, isSibsTablet: true }, [6]],
    ['plain cash too where allowed', { useSibs: true, isSibsTablet: true, sibsAllowsCash: true }, [1, 6]],
    [
      'other methods too where allowed',
      { useSibs: true, isSibsTablet: true, sibsAllowsOthers: true },
      [3, 6],
    ],
    ['everything but the network elsewhere', { useSibs: true }, [1, 2, 3]],
  ])('are %s', (_rule, till, ids) => {
    expect(offered(till)).toEqual(ids);
  });
});
