/*
 * Checks what the question for a gratuity yields on each way out: confirmed without one, typed in,
 * or abandoned. The form is replaced by a stub, while the alert is the real one, answered by the
 * test.
 */
import { TestBed } from '@angular/core/testing';
import { FormsService } from '../../components/forms/forms.service';
import { Cancelled } from '../../core/cancelled';
import { LoadersService } from '../../core/overlays/loaders.service';
import { NetworkPaymentsService } from './network-payments.service';

it.each([
  ['nothing, when the payment is confirmed as it is', true, () => Promise.resolve({ gratuity: 5 }), 0],
  ['what the customer gives', false, () => Promise.resolve({ gratuity: 5 }), 5],
  ['nothing, when the operator steps back', false, () => Promise.reject(new Cancelled()), 0],
])('adds %s', async (_what, isWithout, open, gratuity) => {
  TestBed.configureTestingModule({ providers: [{ provide: FormsService, useValue: { open } }] });
  // Not awaited yet: the promise settles only after the alert has been answered on the next line.
  const asked = TestBed.inject(NetworkPaymentsService).askSibsPaymentGratuity();
  TestBed.inject(LoadersService).alerts.answer(isWithout);
  expect(await asked).toBe(gratuity);
});
