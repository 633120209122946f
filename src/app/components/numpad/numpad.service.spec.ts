/*
 * Drives the numpad service from outside: a request opens the real dialog, simulated keys fill it,
 * and the returned promise or the document shows the outcome. The cases follow an answer from
 * typing through confirmation to closing, with the timing in between: keys during the opening, a
 * slow confirmation, and bursts that come from a scanner.
 */
import { TestBed } from '@angular/core/testing';
import { Cancelled } from '../../core/cancelled';
import { typeKeys } from '../../../testing/type-keys';
import { NumpadRequest, NumpadService } from './numpad.service';

/**
 * Gives the dialog and pending promises 50 ms of real time.
 */
const settled = () => new Promise((done) => setTimeout(done, 50));
const isOpen = () => document.querySelector('component-numpad-modal') !== null;
const open = (request: Partial<NumpadRequest> = {}) =>
  TestBed.inject(NumpadService).open({ options: [{ field: 'amount', type: 'numpad' }], ...request });

describe('NumpadService', () => {
  it('answers with what is typed while the dialog still opens, and closes', async () => {
    // The 4 replaces the preset 1 and the 2 is appended. Data without a field, such as `kept`,
    // comes back because the answer is assigned onto the data given.
    const answer = open({ data: { amount: 1, kept: 'as it was' } });
    typeKeys('4', '2', 'Enter');
    expect(await answer).toEqual({ amount: '42', kept: 'as it was' });
    await vi.waitFor(() => expect(isOpen()).toBe(false));
  });

  // The second numpad is opened as soon as the first has answered, without waiting for it to leave
  // the document.
  it('loses no key between one question and the next', async () => {
    const first = open();
    typeKeys('1', 'Enter');
    await first;
    const second = open();
    typeKeys('2', 'Enter');
    expect(await second).toEqual({ amount: '2' });
  });

  it('sends a value once, however often Enter is pressed, and stays open with it after a refusal', async () => {
    const sent: unknown[] = [];
    // Refuses the first value and accepts the second. The second Enter falls into the 50 ms wait
    // and must not send again.
    const answer = open({
      confirm: async ({ amount }) => {
        sent.push(amount);
        await settled();
        return sent.length > 1;
      },
    });
    typeKeys('5', 'Enter', 'Enter');
    await settled();
    await settled();
    expect(sent).toEqual(['5']);
    expect(isOpen()).toBe(true);

    // After the refusal the field still holds the typed 5, so 0 is appended to give 50.
    typeKeys('0', 'Enter');
    expect(await answer).toEqual({ amount: '50' });
  });

  it('ends as cancelled with Escape, unless an answer is needed', async () => {
    // With `useDismiss` false, Escape emits nothing and the promise stays pending until a value is
    // confirmed.
    const needed = open({ useDismiss: false });
    await settled();
    typeKeys('Escape');
    await settled();
    expect(isOpen()).toBe(true);
    typeKeys('1', 'Enter');
    await needed;

    const answer = open();
    await settled();
    typeKeys('Escape');
    await expect(answer).rejects.toBeInstanceOf(Cancelled);
  });

  it.each(['quantity', 'currency', 'percentage', 'number', 'numpad'] as const)(
    'takes typed digits and no scanned code into a field of type %s',
    async (type) => {
      const answer = open({ options: [{ field: 'amount', type }], data: { amount: 1 } });
      // The burst must leave the field pristine and its Enter must not confirm. So 2 replaces the
      // preset 1, and after the pause 0 makes it 20.
      typeKeys(...'5601234567890', 'Enter');
      typeKeys('2');
      await new Promise((done) => setTimeout(done, 300));
      typeKeys('0', 'Enter');
      expect(await answer).toEqual({ amount: '20' });
    },
  );

  it.each([
    ['the PIN of a card', { usePin: true }, 'text', '1234'],
    ['a scanned tax number', {}, 'string', '509442013'],
  ] as const)('takes %s as if it were typed', async (_what, request, type, code) => {
    const answer = open({ options: [{ field: 'amount', type }], ...request });
    typeKeys(...code, 'Enter');
    expect(await answer).toEqual({ amount: code });
  });

  it('writes down what is typed and scanned before its text has the focus', async () => {
    const answer = open({ options: [{ field: 'note', type: 'textarea' }], data: { note: 'Sem ' } });
    // The keys can be written only once the text area exists; before that there is no element to
    // add them to.
    await vi.waitFor(() => expect(document.querySelector('component-numpad-modal textarea')).not.toBeNull());
    typeKeys('g', 'e', 'l', 'o', ' ');
    // Enter is no single character, so it is not added to the text, and in a text area it doesn't
    // confirm either. The answer therefore needs a click on the last footer button.
    typeKeys(...'5601', 'Enter');
    const save = Array.from(
      document.querySelectorAll<HTMLElement>('component-numpad-modal .tk-footer button'),
    );
    save.at(-1)!.click();
    expect(await answer).toEqual({ note: 'Sem gelo 5601' });
  });
});
