/*
 * Compares the texts for the customer's display as whole strings, blanks included, because every
 * place of a 20-character line counts. The total reaches the rules already formatted, so the cases
 * vary that text and not a number.
 */
import { aLine, aSale } from '../../../testing/a-sale';
import { deletedLineOnPole, lineOnPole, WELCOME } from './pole-texts.rules';

const formats = {
  thousandsSeparator: '.',
  unitValue: (value: number) => value.toFixed(2).replace('.', ','),
};

describe('the two lines that face the customer', () => {
  const latte = aLine({ short_description: 'Café com Leite Grande', base_qty: 2, line_unit_value: 1.5 });
  const sale = aSale({ _total_amount: '3,00 €' });

  it('greet the next one in the middle', () => {
    expect(WELCOME).toEqual(['   SEJA BEM-VINDO   ', '  CLIENTE SEGUINTE  ']);
  });

  it('say what was added, and what was taken away', () => {
    // " 2X1,50" takes 7 of the 20 places and leaves 13 for the name; " APAGADO" takes 8 and leaves
    // 12.
    expect(lineOnPole(latte, sale, formats)).toEqual(['CAFE COM LEIT 2X1,50', 'TOTAL:      3,00 EUR']);
    expect(deletedLineOnPole(latte, sale, formats)[0]).toBe('CAFE COM LEI APAGADO');
  });

  it.each([
    ['12.345,00 €', 'TOTAL: 12.345,00 EUR'],
    ['1.000.000,00 €', 'TOTAL:  1.000.000,00'],
    ['1.000.000.000,00 €', 'TOTAL: 1000000000,00'],
  ])('never lose a figure of the total %s', (_total_amount, shown) => {
    expect(lineOnPole(latte, aSale({ _total_amount }), formats)[1]).toBe(shown);
  });
});
