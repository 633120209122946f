import type { SaleDetail } from '../../core/records/sale.model';
import { withIdentity } from './line-identity.rules';
import { withUnits } from './line-units.rules';

interface SerialNumber {
  value: string;
  /** As it is read on the goods. */
  text: string;
}

/** The goods that a line sells, one by one. */
export function serialNumbersOf({ serial_number, _serial_number }: SaleDetail): SerialNumber[] {
  const values = (serial_number ?? '').split(',').filter(Boolean);
  const texts = (_serial_number ?? '').split(',');
  const isNamed = texts.length === values.length;
  return values.map((value, index) => ({ value, text: isNamed ? texts[index]! : value }));
}

/** One of these goods stays in the shop. */
export function withoutSerialNumber(line: SaleDetail, gone: string): SaleDetail {
  const left = serialNumbersOf(line).filter(({ value }) => value !== gone);
  return {
    ...withUnits(line, left.length),
    serial_number: left.map(({ value }) => value).join(','),
    _serial_number: left.map(({ text }) => text).join(','),
  };
}

/** Each of these goods in a line of its own: a part of the sale takes just those that it pays. */
export function withNumbersApart(line: SaleDetail): SaleDetail[] {
  const numbers = serialNumbersOf(line);
  if (numbers.length < 2 || numbers.length !== line.base_qty) return [line];
  const one = withUnits(line, 1);
  return numbers.map(({ value, text }) =>
    withIdentity({ ...one, serial_number: value, _serial_number: text }),
  );
}
