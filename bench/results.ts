/** The table that is printed at the end: what was measured, how it should be, and whether it is. */
export class Results {
  private readonly rows: Record<string, Record<'till' | 'beside' | 'result' | 'aim' | 'good', string>> = {};

  /** A figure of the till's by itself. */
  add(what: string, value: number, unit: string, atMost: number): void {
    const text = `${tidy(value)} ${unit}`;
    this.write(what, [text, '', text, `${atMost} ${unit}`], value <= atMost);
  }

  /** A time of the till's (in ms) beside another one of the same run: what counts is how many times as long it took. */
  compare(what: string, ours: number, other: number, atMost: number): void {
    const times = ours / other;
    const texts = [`${tidy(ours)} ms`, `${tidy(other)} ms`, `${times.toFixed(2)} times`, `${atMost} times`];
    this.write(what, texts, times <= atMost);
  }

  print(): void {
    console.table(this.rows);
  }

  private write(what: string, [till, beside, result, aim]: string[], isGood: boolean): void {
    this.rows[what] = {
      till: till!,
      beside: beside!,
      result: result!,
      aim: `at most ${aim}`,
      good: isGood ? 'yes' : 'NO',
    };
  }
}

function tidy(value: number): string {
  if (Number.isInteger(value)) return String(value);
  return value.toFixed(value < 0.1 ? 4 : value < 10 ? 1 : 0);
}
