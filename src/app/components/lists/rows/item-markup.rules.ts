/*
 * Builds the markup of a row's title and subtitle as strings of nested spans. Empty, null, false
 * and the number 0 all count as no value, while the string "0" is shown. A title without
 * right-hand values is a single span; a subtitle has one span per line, and its empty lines stay
 * in the markup as hidden ones.
 */
import type { ColorName } from './list-item';

type Text = string | number | false | null | undefined;

/** Values go into the markup unchanged: who fills the record escapes what comes from outside. */
export interface ItemTitle {
  title?: Text;
  titleColor?: ColorName | null;
  titleRight?: Text;
  titleRightColor?: ColorName | null;
  /** The right part becomes a filled pill. */
  titleRightColorUseBg?: boolean;
  titleRightAux?: Text;
  titleRightAuxLabel?: Text;
  titleRightAuxColor?: ColorName | null;
}

type LineNumber = 1 | 2 | 3 | 4;
/**
 * For N = 2 the keys are line2, line2Label, line2Right and so on, which lets subTitleLine put a
 * key together from a line number and still have it type-checked.
 */
type LineOf<N extends LineNumber> = {
  [
    K in
      | `line${N}`
      | `line${N}Label`
      | `line${N}Right`
      | `line${N}RightLabel`
      | `line${N}RightAux`
      | `line${N}RightAuxLabel`
  ]?: Text;
} & { [K in `line${N}Color` | `line${N}RightColor` | `line${N}RightAuxColor`]?: ColorName | null } & {
  [K in `line${N}Bold` | `line${N}RightBold` | `line${N}RightAuxBold`]?: boolean;
};
export type ItemSubTitle = LineOf<1> & LineOf<2> & LineOf<3> & LineOf<4>;

const span = (classes: readonly (string | false | null | undefined)[], content: string) => {
  // Falsy entries drop out, so callers can pass conditions such as bold && 'text-bold' directly.
  const names = classes.filter(Boolean).join(' ');
  return names ? `<span class="${names}">${content}</span>` : `<span>${content}</span>`;
};
const inColor = (color: ColorName | null | undefined) => color && `text-${color}`;
const text = (value: Text) => (value ? String(value) : '');
/** A hidden part carries no text, or a search in the list would find the label of a value that the row doesn't have. */
const label = (value: Text, color?: ColorName | null) =>
  value ? `${span([inColor(color)], `${value}:`)} ` : span(['hidden'], '');

export function itemTitle(item: ItemTitle): string {
  const title = span([inColor(item.titleColor)], text(item.title));
  if (!item.titleRight && !item.titleRightAux) return title;

  const { titleRightColor: color, titleRightAuxColor: auxColor } = item;
  // As a pill the colour fills the background and the text gets no colour class; otherwise it
  // colours the text.
  const look = !color
    ? []
    : item.titleRightColorUseBg
      ? [`bg-${color}`, 'border-radius', 'pl-5', 'pr-5']
      : [inColor(color)];
  // The bar only separates two values: "7,35 €" and "Pago" read "7,35 € | Pago", but "Pago" alone
  // has no bar.
  const separator = item.titleRight ? span(['text-tertiary', 'text-weight-light'], ' | ') : '';
  const aux = item.titleRightAux
    ? span(
        [],
        separator +
          label(item.titleRightAuxLabel, auxColor) +
          span([inColor(auxColor)], text(item.titleRightAux)),
      )
    : span(['hidden'], '');
  // The auxiliary part sits inside the right span, so a pill encloses both.
  return (
    title + span(['float-right', 'text-size-tiny', 'ml-5', 'mt-5', ...look], text(item.titleRight) + aux)
  );
}

export function itemSubTitle(item: ItemSubTitle): string {
  // The presence of the key counts, not its value: { line3: '' } makes three lines, and line3Right
  // without a line3 key doesn't add one.
  const count = 'line4' in item ? 4 : 'line3' in item ? 3 : 'line2' in item ? 2 : 1;
  return ([1, 2, 3, 4] as const)
    .slice(0, count)
    .map((line) => subTitleLine(item, line, line === count))
    .join('');
}

function subTitleLine(item: ItemSubTitle, line: LineNumber, isLast: boolean): string {
  const left = item[`line${line}`];
  const right = item[`line${line}Right`];
  const aux = item[`line${line}RightAux`];
  // An auxiliary value alone doesn't make the line visible.
  if (!left && !right) return span(['full-width', 'mb-2', 'hidden'], '');

  const value = (content: Text, bold: boolean | undefined, color: ColorName | null | undefined) =>
    span([bold && 'text-bold', inColor(color)], text(content));
  const part = (classes: string[], content: Text, inner: string) =>
    span(['text-regular', ...classes, isLast && 'mb-6', !content && 'hidden'], content ? inner : '');

  // Goes inside the right part, which is drawn only with a right value, so the bar needs no
  // condition here.
  const auxPart = aux
    ? span(
        [],
        ' | ' +
          label(item[`line${line}RightAuxLabel`]) +
          value(aux, item[`line${line}RightAuxBold`], item[`line${line}RightAuxColor`]),
      )
    : span(['hidden'], '');
  return span(
    ['full-width', 'mb-2'],
    part(
      [],
      left,
      label(item[`line${line}Label`]) + value(left, item[`line${line}Bold`], item[`line${line}Color`]),
    ) +
      part(
        ['float-right'],
        right,
        label(item[`line${line}RightLabel`]) +
          value(right, item[`line${line}RightBold`], item[`line${line}RightColor`]) +
          auxPart,
      ),
  );
}
