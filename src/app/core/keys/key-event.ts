const PREPARE_THE_NEXT = ['Shift', 'Control', 'Alt', 'AltGraph', 'Meta', 'CapsLock', 'NumLock', 'Dead'];

/** A shortcut of the browser or the system, a key that only prepares the next one, an unfinished accent. */
export function isForBrowser(event: KeyboardEvent): boolean {
  const isShortcut = (event.ctrlKey || event.altKey || event.metaKey) && !event.getModifierState('AltGraph');
  return isShortcut || event.isComposing || PREPARE_THE_NEXT.includes(event.key);
}

export function isCharacter({ key }: KeyboardEvent): boolean {
  return [...key].length === 1;
}

/** Where the browser types what comes now, if anywhere. */
export function focusedField(): HTMLInputElement | HTMLTextAreaElement | null {
  const focused = document.activeElement;
  const isField =
    focused instanceof HTMLTextAreaElement ||
    (focused instanceof HTMLInputElement && !/^(button|checkbox|radio|range|submit)$/.test(focused.type));
  return isField ? focused : null;
}

/** Enter and the space bar press what has the focus. */
export function presses({ key, target }: KeyboardEvent): boolean {
  const pressed = 'button, a, select, summary, [role="button"], ion-button, ion-item, ion-select';
  return (key === 'Enter' || key === ' ') && target instanceof Element && target.closest(pressed) !== null;
}

/** A key reached with the Tab key is pressed by keyboard; a tab of a segment has nothing left to do. */
export function pressesChosenKey(event: KeyboardEvent): boolean {
  const { target } = event;
  return (
    presses(event) &&
    target instanceof HTMLElement &&
    target.role !== 'radio' &&
    target.matches(':focus-visible')
  );
}
