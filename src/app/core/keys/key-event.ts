import type { TextField } from './fresh-strokes';

const PREPARE_THE_NEXT = ['Shift', 'Control', 'Alt', 'AltGraph', 'Meta', 'CapsLock', 'NumLock', 'Dead'];

/** A shortcut of the browser or the system, a key that only prepares the next one, an unfinished accent. */
export function isForBrowser(event: KeyboardEvent): boolean {
  const isShortcut = (event.ctrlKey || event.altKey || event.metaKey) && !event.getModifierState('AltGraph');
  return isShortcut || event.isComposing || PREPARE_THE_NEXT.includes(event.key);
}

export function isCharacter({ key }: KeyboardEvent): boolean {
  return [...key].length === 1;
}

/** The key for decimals beside the digits says one sign and sends another, by the keyboard's country: the company's counts. */
export function numberKey({ key, code }: KeyboardEvent, decimalSign: string): string {
  return code === 'NumpadDecimal' && /^[.,]$/.test(key) ? decimalSign : key;
}

/** Where the browser types what comes now, if anywhere. */
export function focusedField(): TextField | null {
  const focused = document.activeElement;
  const isField =
    focused instanceof HTMLTextAreaElement ||
    (focused instanceof HTMLInputElement && !/^(button|checkbox|radio|range|submit)$/.test(focused.type));
  return isField ? focused : null;
}

/** With these scanners end a code, some with both or with one of them twice. */
export function endsCodes({ key }: KeyboardEvent): boolean {
  return key === 'Enter' || key === 'Tab';
}

/** Ctrl+J, which some scanners send after Enter, and which has the browser show its downloads. */
export function isLineFeed({ key, ctrlKey }: KeyboardEvent): boolean {
  return ctrlKey && key.toLowerCase() === 'j';
}

/** Writes it where the cursor stands, as the browser does with a key. */
export function typeInto(field: HTMLInputElement | HTMLTextAreaElement, text: string): void {
  field.setRangeText(text, field.selectionStart ?? 0, field.selectionEnd ?? 0, 'end');
  field.dispatchEvent(new Event('input', { bubbles: true }));
}

/** Enter and the space bar press what has the focus. */
export function presses({ key, target }: KeyboardEvent): boolean {
  const pressed = 'button, a, select, summary, [role="button"], ion-button, ion-item, ion-select';
  return (key === 'Enter' || key === ' ') && target instanceof Element && target.closest(pressed) !== null;
}

/** Whoever has typed an amount confirms it with Enter, which would type one more digit where a pad's key has the focus. */
export function isEnterOnDigit({ key, target }: KeyboardEvent): boolean {
  return key === 'Enter' && target instanceof Element && target.closest('component-keypad') !== null;
}

/** A key reached with the Tab key is pressed by keyboard; a tab of a segment has nothing left to do. */
export function pressesChosenKey(event: KeyboardEvent): boolean {
  const { target } = event;
  return (
    presses(event) &&
    !isEnterOnDigit(event) &&
    target instanceof HTMLElement &&
    target.role !== 'radio' &&
    target.matches(':focus-visible')
  );
}
