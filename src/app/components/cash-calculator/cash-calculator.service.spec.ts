import { TestBed } from '@angular/core/testing';
import { CashCalculatorService } from './cash-calculator.service';

const settled = () => new Promise((done) => setTimeout(done, 60));
const press = async (name: RegExp) => {
  await settled();
  const buttons = Array.from(document.querySelectorAll<HTMLElement>('ion-modal button, ion-modal li'));
  const found = buttons.findLast((button) => name.test(button.textContent!.trim()))!;
  (found.querySelector('button') ?? found).click();
};

it('hands the counted cash over once, and keeps the counts when it is refused', async () => {
  const sent: number[] = [];
  const total = TestBed.inject(CashCalculatorService).open({
    title: 'Contador de Dinheiro',
    submitText: 'Definir Fundo de Maneio',
    confirm: async (sum) => {
      sent.push(sum);
      await settled();
      return sent.length > 1;
    },
  });
  await press(/^0\.10/);
  await press(/^3$/);
  await press(/^Confirmar$/);
  await press(/^Definir/);
  void press(/^Definir/);
  await new Promise((done) => setTimeout(done, 1100));
  expect(sent).toEqual([0.3]);
  await press(/^Definir/);
  expect(await total).toBe(0.3);
  expect(sent).toEqual([0.3, 0.3]);
});
