/*
 * Drives the keyboard through the buttons that the library draws, as a finger would, and checks
 * what is handed over on leaving. Time is faked, since the component closes only after a delay.
 */
import { TestBed } from '@angular/core/testing';
import { KeyboardModalComponent } from './keyboard-modal.component';

function open(inputs: { input?: string; numeric?: boolean; masked?: boolean } = {}) {
  // Has to come before the component is made, so that its closing timer is a faked one.
  vi.useFakeTimers();
  const fixture = TestBed.createComponent(KeyboardModalComponent);
  for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
  const entered: string[] = [];
  let isLeft = false;
  fixture.componentInstance.enter.subscribe((text) => entered.push(text));
  fixture.componentInstance.dismiss.subscribe(() => (isLeft = true));
  // The keys are drawn after the first render; without this there would be no button to find.
  TestBed.tick();

  const page = fixture.nativeElement as HTMLElement;
  const press = (...keys: string[]) => {
    for (const key of keys) {
      const button = page.querySelector(`[data-skbtn="${key}"]`)!;
      for (const type of ['pointerdown', 'pointerup'])
        button.dispatchEvent(new PointerEvent(type, { bubbles: true }));
      // Longer than the 50 ms that the component waits before it closes, so what Enter or Esc sets
      // off has happened when `press` returns.
      vi.advanceTimersByTime(60);
    }
  };
  return { press, entered, isLeft: () => isLeft };
}

describe('the on-screen keyboard', () => {
  afterEach(() => vi.useRealTimers());

  it('types, keeps capitals until Shift or Caps is pressed again, and hands the text over', () => {
    const { press, entered, isLeft } = open({ input: 'x' });
    press('{shift}', 'A', 'B', '{lock}', 'c', '{space}', '.com', '{bksp}', '{enter}');
    // 'x' is the starting text; '.com' goes in as one key but Backspace takes only its last
    // letter.
    expect(entered).toEqual(['xABc .co']);
    expect(isLeft()).toBe(true);
  });

  it.each([
    ['Enter before any key', {}, ['{enter}'], []],
    ['Enter on an untouched numeric keyboard', { numeric: true }, ['{enter}'], []],
    ['Esc', {}, ['a', '{esc}'], []],
    ['the Esc of the capitals', {}, ['{shift}', 'A', '{tab}'], []],
    ['Enter after Del', { input: 'old' }, ['{clear}', '{enter}'], ['']],
  ])('%s hands over %4$j', (_keys, inputs, keys, expected) => {
    const { press, entered, isLeft } = open(inputs);
    press(...keys);
    expect([entered, isLeft()]).toEqual([expected, true]);
  });
});
