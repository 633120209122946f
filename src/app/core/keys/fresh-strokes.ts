import { codeLength, isScanned, patience, type Stroke, type Typing } from './scanner-pace.rules';

const LATE = 10;

export type TextField = HTMLInputElement | HTMLTextAreaElement;

/** What is to happen with a character that a hand has typed: something of a listener, or nothing but what the browser does. */
interface FreshStroke extends Stroke {
  readonly answer: (() => void) | null;
  /** Brings back what stood, and was chosen, in the field into which the browser types it. */
  readonly takeBack: (() => void) | null;
}

/** The characters typed last, which do nothing before it is clear that a hand has typed them and not a scanner. */
export class FreshStrokes {
  private strokes: readonly FreshStroke[] = [];
  private timer?: ReturnType<typeof setTimeout>;

  add(character: string, at: number, answer: (() => void) | null, field: TextField | null): void {
    this.strokes = [...this.strokes, { character, at, answer, takeBack: field && remember(field) }];
    if (answer) this.actLater();
  }

  /** Whether a character of this moment follows the last one as soon as a scanner's. */
  isContinued(at: number): boolean {
    const last = this.strokes.at(-1);
    return last !== undefined && at - last.at <= patience(this.strokes);
  }

  /** Something that was typed has not been done yet: whatever follows has to wait for it. */
  get areWaiting(): boolean {
    return this.strokes.some(({ answer }) => answer !== null);
  }

  /** The length of the code that ends at this moment, if any. */
  codeBefore(at: number, typing: Typing): number {
    return codeLength(this.strokes, at, typing);
  }

  /** Takes away a code of this length, and does what a hand has typed just before it. */
  takeCode(length: number): { text: string; takeBack: () => void } {
    const code = this.strokes.slice(-length);
    this.strokes = this.strokes.slice(0, -length);
    this.release();
    return {
      text: code.map(({ character }) => character).join(''),
      takeBack: () => code.find(({ takeBack }) => takeBack)?.takeBack?.(),
    };
  }

  /** No code, then: what was typed counts as such. */
  release(): void {
    this.act();
    this.strokes = [];
  }

  /** The other hand is on the screen: what was typed first is done first. */
  releaseForTouch(): void {
    if (!isScanned(this.strokes)) this.act();
  }

  stop(): void {
    clearTimeout(this.timer);
  }

  /**
   * A character is done when no other has followed it as quickly as a scanner's. A busy computer may still hand over
   * the next one late, so the strokes are only forgotten when a key was pressed later: its own time says so.
   */
  private actLater(): void {
    clearTimeout(this.timer);
    const wait = patience(this.strokes);
    const due = performance.now() + wait;
    this.timer = setTimeout(() => {
      // Late itself, the till was busy: the next key may still be queued.
      if (performance.now() > due + LATE) this.timer = setTimeout(() => this.act(), LATE);
      else this.act();
    }, wait);
  }

  private act(): void {
    clearTimeout(this.timer);
    const { strokes } = this;
    this.strokes = strokes.map((stroke) => ({ ...stroke, answer: null }));
    strokes.forEach(({ answer }) => answer?.());
  }
}

function remember(field: TextField): () => void {
  const { value, selectionStart, selectionEnd } = field;
  return () => {
    if (field.value === value) return;
    field.value = value;
    field.dispatchEvent(new Event('input', { bubbles: true }));
    // Else the next digit would be added to an amount that it was to replace.
    field.setSelectionRange(selectionStart, selectionEnd);
  };
}
