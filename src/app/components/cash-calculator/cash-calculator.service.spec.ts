/*
 * Plays an operator's whole visit to the cash counter through the real dialogs, finding keys by
 * their visible text. The test holds the promise behind `confirm` open, so it decides when the
 * total is refused or accepted.
 */
import { TestBed } from '@angular/core/testing';
import { CashCalculatorService } from './cash-calculator.service';

const settled = () => new Promise((done) => setTimeout(done, 60));
const press = async (name: RegExp) => {
  await settled();
  const buttons = Array.from(document.querySelectorAll<HTMLElement>('ion-modal button, ion-modal li'));
  // The last match in the document wins, so a key of a dialog added later goes before one beneath
  // it.
  const found = buttons.findLast((button) => name.test(button.textContent!.trim()))!;
  (found.querySelector('button') ?? found).click();
};

it('hands the counted cash over once, and keeps the counts when it is refused', async () => {
  const sent: number[] = [];
  let answer!: (isAccepted: boolean) => void;
  const total = TestBed.inject(CashCalculatorService).open({
    title: 'Contador de Dinheiro',
    submitText: 'Definir Fundo de Maneio',
    confirm: (sum) => {
      sent.push(sum);
      return new Promise<boolean>((resolve) => (answer = resolve));
    },
  });
  await press(/^0,10/);
  await press(/^3$/);
  await press(/^Confirmar$/);
  await press(/^Definir/);
  await press(/^Definir/);
  // The second press came while the first answer was still pending, so three coins of 0.10 were
  // sent only once.
  expect(sent).toEqual([0.3]);
  answer(false);
  await press(/^Definir/);
  answer(true);
  expect(await total).toBe(0.3);
  expect(sent).toEqual([0.3, 0.3]);
});
