/*
 * Runs the hand-over of sold tickets against a fake turnstile device and a fake printer, with the
 * alerts in between answered as an operator would. Each row gives the device's answers in order
 * and the number of prints expected after them.
 */
import { TestBed } from '@angular/core/testing';
import { aSale } from '../../../testing/a-sale';
import { LoadersService } from '../../core/overlays/loaders.service';
import { DevicesService } from '../../devices/devices.service';
import { SalePrintsService } from '../../sale/printing/sale-prints.service';
import { SoldTicketsService } from './sold-tickets.service';

it.each([
  ['gets his paper once the turnstiles know him, at the second try too', [null, [{ created: true }]], 1],
  ['gets none that would not open them', [null, null], 0],
])('a visitor %s', async (_, answers, papers) => {
  // Each call takes the next answer off the row's list, so null meets the first attempt.
  const devices = { addTickets: vi.fn(() => Promise.resolve(answers.shift())) };
  const prints = { onSendPrintSale: vi.fn().mockResolvedValue(undefined) };
  TestBed.configureTestingModule({
    providers: [
      { provide: DevicesService, useValue: devices },
      { provide: SalePrintsService, useValue: prints },
    ],
  });
  const { alerts } = TestBed.inject(LoadersService);
  const reply = { id: 1, tickets: [{}], print_ticket_commands: ['BILHETE'] };
  const handed = TestBed.inject(SoldTicketsService).hand(aSale(), reply, {
    options: { print_mode: 'receipt_printer' },
  });
  await vi.waitFor(() => expect(alerts.current()?.text).toBe('Deseja tentar novamente?'));
  alerts.answer(true);
  // The service pauses 1000 ms before its second attempt, which is already the default limit of
  // `waitFor`.
  await vi.waitFor(() => expect(devices.addTickets).toHaveBeenCalledTimes(2), 3000);
  // A second failure raises an alert that must be answered too, or `handed` stays pending.
  if (!papers) await vi.waitFor(() => expect(alerts.current()).not.toBeNull());
  alerts.answer(true);
  await handed;
  expect(prints.onSendPrintSale).toHaveBeenCalledTimes(papers);
});
