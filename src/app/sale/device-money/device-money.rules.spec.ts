import { aPayment, aSale } from '../../../testing/a-sale';
import { PaymentMechanism } from '../../core/enums';
import type { OpenCharge } from '../../core/records/sale.model';
import { deviceMoney, type DeviceMethods } from './device-money.rules';

const methods: DeviceMethods = {
  paymentMethods: [
    {
      id: 2,
      code: 2,
      description: 'Terminal',
      payment_mechanism: PaymentMechanism.multibanco,
      fintech_code: 'tpa',
    },
  ],
  alicePaymentMethodFintechCode: 'alice',
  sibsPaymentMethodFintechCode: 'sibs',
  tpaPaymentMethodFintechCode: 'tpa',
};
const inCash = aPayment({ payment_method: 1 });
const byCard = aPayment({ payment_method: 2 });
const open_charge: OpenCharge = {
  id: 'charge-1',
  device: 'card-terminal',
  isPayBack: false,
  payment: byCard,
  since: '2025-03-14T10:00:00.000Z',
  terminal_id: 1,
  terminal_name: 'Balcão',
};

it.each([
  ['nothing, where the cashier has taken it all', { payments: [inCash] }, []],
  ['what it has taken', { payments: [inCash, byCard] }, [byCard]],
  ['what it may be taking now', { payments: [inCash], open_charge }, [byCard]],
  ['what it may be giving back, once', { payments: [byCard], open_charge }, [byCard]],
])('of a sale, a device holds %s', (_what, sale, money) => {
  expect(deviceMoney(aSale(sale), methods)).toEqual(money);
});
