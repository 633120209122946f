import type { NumpadData, NumpadOption } from '../../components/numpad/numpad.rules';
import type { SaleDetail } from '../../core/records/sale.model';
import { withUnits } from '../../sale/lines/line-units.rules';

export type LineField = 'base_qty' | 'line_unit_value' | 'line_discount1' | 'long_description';

export interface EditorFacts {
  isValued: boolean;
  isTaxIncluded: boolean;
  /** The kitchen has the line: its quantity stays. */
  isWithKitchen: boolean;
  canChangeUnitPrice: boolean;
  canChangeLineDiscounts: boolean;
  useLongDescription: boolean;
  /** A waiter's device, where "Editar" asks for the quantity alone: of a dish that was sent, what it costs. */
  isWaiter: boolean;
}

type LineEditor =
  | { is: 'refused'; why: 'menu' | 'sent' | 'nothing-to-edit' }
  | { is: 'open'; option: LineField; options: NumpadOption[] };

/** Which fields of a line the numpad offers. `only` leaves nothing but the field that was asked for. */
export function lineEditor(
  line: SaleDetail,
  asked: LineField | undefined,
  only: boolean,
  facts: EditorFacts,
): LineEditor {
  const { isValued, canChangeUnitPrice, canChangeLineDiscounts, isWithKitchen: isSent } = facts;
  if (only && asked === 'base_qty' && line.is_menu) return { is: 'refused', why: 'menu' };
  const mayReprice = isValued && (canChangeUnitPrice || canChangeLineDiscounts);
  if (only && asked === 'base_qty' && isSent && !(facts.isWaiter && mayReprice))
    return { is: 'refused', why: 'sent' };

  const hasFixedUnits = isSent || line.use_serial_number || line.is_menu;
  let option = asked ?? 'base_qty';
  if (isSent && mayReprice) option = canChangeUnitPrice ? 'line_unit_value' : 'line_discount1';
  else if (option === 'base_qty' && hasFixedUnits) option = 'line_unit_value';

  const offered: Record<LineField, boolean | undefined> = {
    base_qty: !hasFixedUnits,
    line_unit_value: isValued && (canChangeUnitPrice || asked === 'line_unit_value'),
    line_discount1: isValued && canChangeLineDiscounts,
    long_description: isValued && facts.useLongDescription,
  };
  const options = fields(facts.isTaxIncluded).filter(
    ({ field }) => offered[field] && (!only || field === option),
  );
  return options.length ? { is: 'open', option, options } : { is: 'refused', why: 'nothing-to-edit' };
}

const fields = (isTaxIncluded: boolean): (NumpadOption & { field: LineField })[] => [
  { field: 'base_qty', type: 'quantity', text: 'Quantidade', label: 'Quant' },
  {
    field: 'line_unit_value',
    type: 'currency',
    text: 'Preço Unitário',
    label: `P.Unit ${isTaxIncluded ? 'c/IVA' : 's/IVA'}`,
  },
  { field: 'line_discount1', type: 'percentage', text: 'Desconto' },
  { field: 'long_description', type: 'textarea', text: 'Descrição Longa' },
];

export type LineValues = Partial<Pick<SaleDetail, LineField>>;

/** The line with what was typed; extras and menu items follow its units, as they do at every step. */
export function withLineValues(line: SaleDetail, values: LineValues): SaleDetail {
  return { ...withUnits(line, values.base_qty ?? line.base_qty), ...values };
}

interface RefusedValue {
  action: string;
  text: string;
}

/** Reads what was typed into the fields that were offered. What is no number is refused like a wrong one. */
export function readLineValues(
  data: NumpadData,
  options: readonly NumpadOption[],
  formats: {
    getFloat(value: unknown): number;
    getPrice(value: unknown): number;
    round2Quantity(value: number): number;
  },
): LineValues | RefusedValue {
  const values: { -readonly [K in keyof LineValues]: LineValues[K] } = {};
  for (const { field } of options) {
    if (field === 'long_description') {
      values.long_description = String(data[field] ?? '');
      continue;
    }
    const value = numberOf(data[field], (typed) =>
      field === 'line_unit_value' ? formats.getPrice(typed) : formats.getFloat(typed),
    );
    const [isRight, refusal] = TESTS[field as keyof typeof TESTS];
    // 0.0004 would be sold as "0 UNI".
    const counted = field === 'base_qty' ? formats.round2Quantity(value) : value;
    if (!Number.isFinite(value) || !isRight(counted)) return refusal;
    values[field as keyof typeof TESTS] = value;
  }
  return values;
}

/** An empty field counts as 0, a lone "." as no number. */
function numberOf(value: unknown, getFloat: (value: unknown) => number): number {
  const text = String(value ?? '').trim();
  return text && !/\d/.test(text) ? NaN : getFloat(value);
}

const TESTS: Record<Exclude<LineField, 'long_description'>, [(value: number) => boolean, RefusedValue]> = {
  base_qty: [
    (value) => value > 0,
    { action: 'Lançar Qtd 0', text: 'Não é possível lançar linha com quantidade 0.' },
  ],
  line_unit_value: [
    (value) => value >= 0,
    {
      action: 'Lançar Preço inferior a 0',
      text: 'Não é possível lançar linha com preço unitário inferior a 0.',
    },
  ],
  line_discount1: [
    (value) => value >= 0 && value <= 100,
    {
      action: 'Lançar Desconto',
      text: 'Não é possível lançar um desconto com valor menor que 0 e maior que 100.',
    },
  ],
};

export function isRefusedValue(values: LineValues | RefusedValue): values is RefusedValue {
  return 'action' in values;
}
