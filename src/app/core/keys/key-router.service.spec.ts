/*
 * Sends made-up keydown events through the real KeyRouter and looks at what reaches the screens,
 * fields and alerts. The events carry times of their own, because the router tells scanner from
 * hand by timeStamp; handOver then plays the browser's part for a key that the router lets pass. A
 * typed character's answer waits for a timer or for a later key, so a test either pauses or lets
 * the next key settle it. Two small components stand for a selling screen and an alert, and the
 * screen logs to a static list.
 */
import { ChangeDetectionStrategy, Component, ElementRef, inject } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Cancelled } from '../cancelled';
import { Dialogs } from '../overlays/dialogs.service';
import { LoadersService } from '../overlays/loaders.service';
import { UserRecordStore } from '../session/user-record.store';
import { AudioService } from '../utils/audio.service';
import { KeyRouter, listenToKeys } from './key-router.service';

/** As the line of a selling screen: a field for codes, which takes digits from anywhere, and "+" for one more. */
@Component({
  selector: 'a-till',
  template: '<input /><button>Café</button>',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class TillComponent {
  /**
   * Shared by all instances, so it has to be emptied before each test that compares it.
   */
  static done: string[] = [];

  constructor() {
    const host = inject<ElementRef<Element>>(ElementRef).nativeElement;
    listenToKeys({
      key: ({ key }) => {
        if (key === '+') return () => TillComponent.done.push('one more');
        const field = host.querySelector('input')!;
        // With its own field in focus the listener gives no answer and the browser types the
        // digit; otherwise the digit is added only when the returned function runs.
        if (/^\d$/.test(key) && document.activeElement !== field) return () => (field.value += key);
        return key === 'F4' ? () => TillComponent.done.push('F4') : undefined;
      },
      scan: (code) => void TillComponent.done.push(code),
    });
  }
}

@Component({ selector: 'an-alert', template: '', changeDetection: ChangeDetectionStrategy.OnPush })
class AlertComponent {
  constructor() {
    const { alerts } = inject(LoadersService);
    // Says yes to whatever key reaches it, so a question that is still open proves that no answer
    // was carried out.
    listenToKeys({ isAlert: true, key: () => () => alerts.answer(true) });
  }
}

/**
 * An event's timeStamp is read-only, so an own property covers it.
 */
const keydown = (key: string, at: number): KeyboardEvent =>
  Object.defineProperty(new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true }), 'timeStamp', {
    value: at,
  });

/** All in one moment, however busy the machine is. */
function press(...keys: string[]): void {
  const at = performance.now();
  keys.map((key) => keydown(key, at)).forEach(handOver);
}

/** What the browser does with a key. */
function handOver(event: KeyboardEvent): void {
  const { key } = event;
  const target = document.activeElement ?? document.body;
  // False means that the router has called preventDefault, and then the browser's own action must
  // not follow.
  if (!target.dispatchEvent(event)) return;
  if (key === 'Enter' && target instanceof HTMLButtonElement) target.click();
  else if (target instanceof HTMLInputElement && key.length === 1) target.value += key;
}
/**
 * Real time, for the timer in FreshStrokes to run out and do what was typed.
 */
const pause = () => new Promise((done) => setTimeout(done, 200));

it('refuses a code with a beep while the screen that takes it is still opening', () => {
  const beep = vi.spyOn(TestBed.inject(AudioService), 'errorBeep').mockReturnValue();
  // Creating the router is enough: its constructor starts to listen on the document. With no
  // listener added there is no reader, so handOver falls through to refuse.
  TestBed.inject(KeyRouter);
  press(...'5601234567890', 'Enter');
  expect(beep).toHaveBeenCalledOnce();
});

it('lets a code give up what nobody has to wait for, as a touch does', async () => {
  const fixture = TestBed.createComponent(TillComponent);
  document.body.append(fixture.nativeElement as Node);
  // This work never ends by itself. The digits bring the rejection: the router calls
  // indicator.goOn() for each of them while no alert is up.
  const search = TestBed.inject(LoadersService).untilTouched(() => new Promise(() => undefined));
  press(...'5601234567890', 'Enter');
  await expect(search).rejects.toBeInstanceOf(Cancelled);
  fixture.destroy();
});

it.each([[['Enter']], [['Enter', 'Enter']], [['Tab']], [['Tab', 'Enter']]])(
  'hears one Enter after a code that ends with %j, where codes are typed as by hand',
  (ends) => {
    const keys: string[] = [];
    const leave = TestBed.inject(KeyRouter).add({
      host: document.body,
      typesCodes: () => true,
      key: (event) => () => keys.push(event.key),
    });
    // Whichever key ends the code, the listener is asked with the constant ENTER, so a Tab arrives
    // as "Enter" too. A second end key at the same moment is dropped by isRestOfCode.
    press(...'1234', ...ends);
    leave();
    expect(keys).toEqual([...'1234', 'Enter']);
  },
);

it('brings also labels of two or three signs where nobody types', () => {
  const codes: string[] = [];
  // A listener with scan but no key, and no field in focus, makes typing() give "nothing": then
  // even "25" counts as a code instead of as typing.
  const leave = TestBed.inject(KeyRouter).add({ host: document.body, scan: (code) => codes.push(code) });
  press(...'A12', 'Enter', ...'25', 'Enter', ...'5601234567890', 'Enter');
  leave();
  expect(codes).toEqual(['A12', '25', '5601234567890']);
});

it('refuses a code with a beep that was scanned before the lock came up, where it would have to be typed', () => {
  const beep = vi.spyOn(TestBed.inject(AudioService), 'errorBeep').mockReturnValue();
  const router = TestBed.inject(KeyRouter);
  // This listener is found as the reader, but it has no scan to give a finished code to, so
  // handOver refuses it.
  const leave = router.add({ host: document.body, typesCodes: () => true });
  router.handOver('5601234567890');
  leave();
  expect(beep).toHaveBeenCalledOnce();
});

it('writes no PIN on the screen that a card reader types while a question hides the pad', () => {
  const leave = TestBed.inject(KeyRouter).add({
    host: document.body,
    typesCodes: () => true,
    asksPin: () => true,
  });
  // The question puts the pad out of reach, so the code is refused. mayBePin still asks every
  // listener, also those out of reach, and the notice says "o código" instead of 1234.
  void TestBed.inject(LoadersService).confirmActionAlert();
  press(...'1234', 'Enter');
  leave();
  expect(TestBed.inject(LoadersService).toast()?.message).toBe('Leia o código de novo com a venda à frente.');
});

it('writes none of a card either that is read before anybody has said who he is', () => {
  // No listener asks for a PIN here; that sign-in is demanded and no salesman is active has to be
  // enough to keep the number out of the notice.
  TestBed.inject(UserRecordStore).merge({ config_system__pos_use_salesman_authentication: true });
  TestBed.inject(KeyRouter).refuse('7301');
  expect(TestBed.inject(LoadersService).toast()?.message).not.toContain('7301');
});

it.each(['7301', '2222'])('takes the PIN %s of a card as typed, though another key has the focus', (pin) => {
  const keys: string[] = [];
  const leave = TestBed.inject(KeyRouter).add({
    host: document.body,
    typesCodes: () => true,
    key: (event) => () => keys.push(event.key),
  });
  const button = document.body.appendChild(document.createElement('button'));
  button.onclick = () => keys.push('Cancelar');
  button.focus();
  // The Enter first releases the waiting digits, which keeps the order. It is asked as ENTER,
  // which has no target, and may not pass to the browser, so the focused button is never clicked.
  press(...pin, 'Enter');
  leave();
  button.remove();
  expect(keys).toEqual([...pin, 'Enter']);
});

describe('the keys of a screen', () => {
  let page: HTMLElement;

  beforeEach(() => {
    TillComponent.done = [];
    page = TestBed.createComponent(TillComponent).nativeElement as HTMLElement;
    document.body.append(page);
  });
  afterEach(() => page.remove());

  it('brings each code whole, however they follow each other and whatever has the focus', async () => {
    const button = page.querySelector('button')!;
    button.onclick = () => TillComponent.done.push('Café');
    button.focus();
    // The "+" and the digits each have an answer waiting; takeCode cuts them off with the code, so
    // no "one more" is logged.
    press(...'+AB-1X2', 'Enter', ...'1000', 'Enter', ...'5601234567890', 'Enter');
    const field = page.querySelector('input')!;
    // With this field in focus the browser types the digits, and it reads "125601234567890" before
    // the Enter. The first stroke remembers "12" and brings it back.
    field.value = '12';
    field.focus();
    press(...'5601234567890', 'Enter');
    await pause();
    expect(TillComponent.done).toEqual(['+AB-1X2', '1000', '5601234567890', '5601234567890']);
    expect(field.value).toBe('12');
  });

  it('brings a code whole that a busy computer hands over in pieces', async () => {
    const at = performance.now();
    const keys = [...'5601234567890', 'Enter'].map((key) => keydown(key, at));
    keys.slice(0, 3).forEach(handOver);
    // The timer acts on the first three characters, but act() keeps the strokes. The rest carry
    // the same time, so they still join them.
    await pause();
    keys.slice(3).forEach(handOver);
    expect(TillComponent.done).toEqual(['5601234567890']);
  });

  it('brings a code whole from a scanner that stutters after its first characters', () => {
    // The characters come at 1008, 1016, 1024 and then 1114: the long wait follows three quick
    // ones, which already look like a scanner's.
    const waits = [8, 8, 8, 90, 8, 8, 8, 8];
    let at = 1000;
    [...'5601234', 'Enter'].forEach((key, index) => handOver(keydown(key, (at += waits[index]!))));
    expect(TillComponent.done).toEqual(['5601234']);
  });

  it('sells nothing again, nor answers a question, when a label of three signs is scanned', async () => {
    const button = page.querySelector('button')!;
    button.onclick = () => TillComponent.done.push('Café');
    button.focus();
    // Beside a listener with keys these three signs are not read as a code, but the Enter still
    // counts as part of a burst and may not press the focused button.
    press(...'A12', 'Enter');
    TestBed.createComponent(AlertComponent);
    const { alerts } = TestBed.inject(LoadersService);
    void TestBed.inject(LoadersService).confirmActionAlert('Confirma Cancelar Venda?');
    // Under an alert the same signs do count as a code, and their waiting answers, each of which
    // would confirm the question, are thrown away.
    press(...'A12', 'Enter');
    await pause();
    expect([TillComponent.done, alerts.current()?.title]).toEqual([[], 'Confirma Cancelar Venda?']);
    alerts.answer(false);
  });

  it('does what a hand presses, in its order', async () => {
    press('+');
    await pause();
    // F4 is no character and doesn't wait, so the router releases the waiting "+" before it acts.
    press('+', 'F4');
    expect(TillComponent.done).toEqual(['one more', 'one more', 'F4']);
  });

  it('writes nothing into a field before what was typed sooner is done', async () => {
    const field = page.querySelector('input')!;
    field.focus();
    // The browser would write the 5 at once. As the "+" still waits, the router keeps the event
    // and queues typeHere behind it.
    press('+', '5');
    expect([TillComponent.done, field.value]).toEqual([[], '']);
    await pause();
    expect([TillComponent.done, field.value]).toEqual([['one more'], '5']);
  });

  it('leaves the shortcuts of the browser alone', async () => {
    const copy = new KeyboardEvent('keydown', { key: '5', ctrlKey: true, bubbles: true, cancelable: true });
    document.body.dispatchEvent(copy);
    await pause();
    expect([copy.defaultPrevented, page.querySelector('input')!.value]).toEqual([false, '']);
  });

  it('leaves the amount chosen into which a code was scanned', () => {
    const amount = document.body.appendChild(document.createElement('input'));
    // Without this mark the field would count as somebody else's and keep the scanned digits.
    amount.dataset['noCodes'] = '';
    amount.value = '0,90';
    amount.focus();
    amount.select();
    press(...'5601234567890', 'Enter');
    const { value, selectionStart, selectionEnd } = amount;
    amount.remove();
    expect([value, selectionStart, selectionEnd]).toEqual(['0,90', 0, 4]);
  });

  it('leaves alone what is typed into a field of somebody else', async () => {
    const other = document.body.appendChild(document.createElement('input'));
    other.focus();
    // While a field outside every listener has the focus, inReach() is empty: the screen is not
    // asked about the "+", nor given a code.
    press(...'+351 912', 'Enter');
    await pause();
    other.remove();
    expect([other.value, TillComponent.done]).toEqual(['+351 912', []]);
  });

  it('brings nothing while a question waits, nor answers it', async () => {
    TestBed.createComponent(AlertComponent);
    const answer = TestBed.inject(LoadersService).confirmActionAlert();
    press(...'5601234567890', 'Enter', ...'1000', 'Enter');
    expect(TestBed.inject(LoadersService).alerts.current()).not.toBeNull();
    TestBed.inject(LoadersService).alerts.answer(true);
    expect(await answer).toBe(true);
    expect(TillComponent.done).toEqual([]);
  });

  it('answers one question with a double press of Enter, and leaves the next one to be read', async () => {
    TestBed.createComponent(AlertComponent);
    const loaders = TestBed.inject(LoadersService);
    const first = loaders.confirmActionAlert('Confirma Cancelar Venda?');
    void loaders.confirmActionAlert('Confirma Fechar Caixa?');
    // The second Enter comes 0 ms after the first, within the 400 of DOUBLE_PRESS, and is dropped
    // because an alert is up again.
    press('Enter', 'Enter');
    expect(await first).toBe(true);
    expect(loaders.alerts.current()?.title).toBe('Confirma Fechar Caixa?');
  });

  it('lets an alert go that somebody answers with one Enter after the other, and presses nothing beneath it', async () => {
    TestBed.createComponent(AlertComponent);
    document.body.append(page);
    const button = page.querySelector('button')!;
    button.focus();
    const pressAt = (at: number) => handOver(keydown('Enter', at));
    pressAt(1000);
    // Set only after the press at 1000, which reaches the button too and would be logged.
    button.onclick = () => TillComponent.done.push('Café');
    const answer = TestBed.inject(LoadersService).confirmActionAlert();
    // 1200 is within 400 ms of 1000 and is dropped, 1400 is not and answers the alert. 1600, 1800
    // and 2000 each follow the last by 200 and push the limit on.
    [1200, 1400, 1600, 1800, 2000].forEach(pressAt);
    expect([await answer, TillComponent.done]).toEqual([true, []]);
    // 500 ms after the last press the pause is long enough, and Enter presses the button again.
    pressAt(2500);
    expect(TillComponent.done).toEqual(['Café']);
  });

  it('sells nothing more with an Enter that was pressed twice to confirm a dialog', async () => {
    const button = page.querySelector('button')!;
    button.onclick = () => TillComponent.done.push('Café');
    const dialog = TestBed.inject(Dialogs).open(AlertComponent, { label: 'Quantidade' });
    // The router notes which dialog was in front. Once that one has closed, the next Enter counts
    // as a second half and presses nothing.
    press('Enter');
    void dialog.close();
    button.focus();
    press('Enter');
    expect(TillComponent.done).toEqual([]);
    // Any other key clears the remembered Enter, so this one counts although no time has passed.
    press('1', 'Enter');
    expect(TillComponent.done).toEqual(['Café']);
    await dialog.closed;
  });

  it('sells nothing more with an Enter that was pressed twice, or held, to answer an alert', async () => {
    TestBed.createComponent(AlertComponent);
    // The alert has taken its place.
    document.body.append(page);
    const button = page.querySelector('button')!;
    button.onclick = () => TillComponent.done.push('Café');
    button.focus();
    const answer = TestBed.inject(LoadersService).confirmActionAlert();
    press('Enter', 'Enter');
    // A held key is dropped by its repeat flag, whatever its time; this event keeps its real one.
    handOver(new KeyboardEvent('keydown', { key: 'Enter', repeat: true, bubbles: true, cancelable: true }));
    expect([await answer, TillComponent.done]).toEqual([true, []]);
    press('1', 'Enter');
    expect(TillComponent.done).toEqual(['Café']);
  });
});
