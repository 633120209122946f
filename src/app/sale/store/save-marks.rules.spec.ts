/*
 * Saves one sale 100 times and checks that just the last 20 marks, `save 80` to `save 99`, are
 * still found.
 */
import { aSale } from '../../../testing/a-sale';
import { hasSaveMark, withSaveMark } from './save-marks.rules';

it('keeps the mark of a save however many others follow a moment later, and not those of all times', () => {
  const marks = Array.from({ length: 100 }, (_, at) => `save ${at}`);
  const sale = marks.reduce(withSaveMark, aSale());
  expect(marks.filter((mark) => hasSaveMark(sale, mark))).toEqual(marks.slice(-20));
});
