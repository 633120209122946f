import { DestroyRef, ElementRef, inject, Injectable } from '@angular/core';
import { html } from '../formats/markup.rules';
import { type DialogHandle, Dialogs } from '../overlays/dialogs.service';
import { LoadersService } from '../overlays/loaders.service';
import { Settings } from '../session/settings';
import { AudioService } from '../utils/audio.service';
import {
  endsCodes,
  focusedField,
  isCharacter,
  isEnterOnDigit,
  isForBrowser,
  isLineFeed,
  presses,
  pressesChosenKey,
  typeInto,
} from './key-event';
import { FreshStrokes } from './fresh-strokes';
import { STUTTER, type Typing } from './scanner-pace.rules';

const DOUBLE_PRESS = 400;
const NOT_SOLD = 'Código Não Lançado';
const ENTER = new KeyboardEvent('keydown', { key: 'Enter' });

/** What a key does: something of the listener's own, or what the browser makes of it in the field with the focus. */
export type KeyAnswer = (() => void) | 'browser';

interface KeyListener {
  /**
   * Answers what the key does, or nothing when it is for somebody else. A character is done a moment later, or never
   * when it turns out to be part of a scanner's code: so decide here, and act in the answer.
   */
  key?(event: KeyboardEvent): KeyAnswer | undefined;
  /** A scanner has read a code. What it typed meanwhile into a field of the listener has been taken out again. */
  scan?(code: string): void;
  /** A code is typed here as if by hand, up to its Enter. Without this and `scan`, codes are refused with a beep. */
  typesCodes?(): boolean;
  /** A PIN is typed here: while this is open, whatever lies above it, no notice may repeat what was read. */
  asksPin?(): boolean;
  /** Answers an alert, which stands above every dialog. */
  isAlert?: boolean;
}

interface Listener extends KeyListener {
  readonly host: Element;
}

/**
 * Hands the component the keys of the keyboard and the codes of a scanner wherever the focus is, as long as it is in
 * sight and no dialog lies above it. Only a field of somebody else that has the focus keeps what is typed there.
 */
export function listenToKeys(listener: KeyListener): void {
  const host = inject<ElementRef<Element>>(ElementRef).nativeElement;
  inject(DestroyRef).onDestroy(inject(KeyRouter).add({ ...listener, host }));
}

/** The one place that tells a scanner from a hand, and that decides who gets the code or the key. */
@Injectable({ providedIn: 'root' })
export class KeyRouter {
  private readonly dialogs = inject(Dialogs);
  private readonly loaders = inject(LoadersService);
  private readonly audio = inject(AudioService);
  private readonly settings = inject(Settings);

  private listeners: readonly Listener[] = [];
  private readonly strokes = new FreshStrokes();
  private codeEndedAt = -Infinity;
  /** The last key, when it was Enter. One that an alert has dropped doesn't count. */
  private lastEnter: {
    readonly at: number;
    readonly wasForAlert: boolean;
    readonly dialog: DialogHandle | undefined;
  } | null = null;

  constructor() {
    const route = (event: KeyboardEvent) => this.route(event);
    const touch = () => this.strokes.releaseForTouch();
    document.addEventListener('keydown', route, true);
    // Before the touched key hears of it: what was typed first counts first.
    window.addEventListener('pointerdown', touch, true);
    inject(DestroyRef).onDestroy(() => {
      this.strokes.stop();
      document.removeEventListener('keydown', route, true);
      window.removeEventListener('pointerdown', touch, true);
    });
  }

  /** Gives the function that ends the listening. */
  add(listener: Listener): () => void {
    this.listeners = [listener, ...this.listeners];
    return () => (this.listeners = this.listeners.filter((one) => one !== listener));
  }

  /** Gives codes to whatever takes them now. The lock, where one can only be typed, has come up after the scan. */
  handOver(...codes: readonly string[]): void {
    const reader = this.reader();
    if (reader?.scan) codes.forEach((code) => reader.scan?.(code));
    else this.refuse(...codes);
  }

  /** Aloud and, if it can't be a PIN, by name: whoever scans looks at the goods, not whether a question hides the sale. */
  refuse(...codes: readonly string[]): void {
    this.audio.errorBeep();
    const text = html`Leia ${this.nameOf(codes)} de novo com a venda à frente.`;
    this.loaders.showErrorMessage(NOT_SOLD, text);
  }

  /** Codes that were kept for the next sale. Something else is read first, and a notice would be gone by then. */
  refuseKept(...codes: readonly string[]): void {
    this.audio.errorBeep();
    const text = html`Leia <b>${this.nameOf(codes)}</b> de novo na próxima venda.`;
    void this.loaders.showAlert(NOT_SOLD, text);
  }

  private nameOf(codes: readonly string[]): string {
    return this.mayBePin() ? 'o código' : codes.join(', ');
  }

  /** Whoever has not said who he is may have a card with his PIN in his hand; so may a cook, whom no display asks. */
  private mayBePin(): boolean {
    const { posUseSalesmanAuthentication, activeSalesmanId } = this.settings;
    const isNobodyHere = posUseSalesmanAuthentication && !activeSalesmanId;
    return isNobodyHere || this.listeners.some(({ asksPin }) => asksPin?.());
  }

  private route(event: KeyboardEvent): void {
    if (this.isRestOfCode(event)) return keepFromAll(event);
    if (isForBrowser(event) || this.dialogs.isElsewhere(document.activeElement)) return;
    const { key, timeStamp: at } = event;
    const codeLength = endsCodes(event) ? this.codeBefore(at) : 0;
    const endsCode = codeLength > 0;
    this.codeEndedAt = endsCode ? at : -Infinity;
    if (endsCode && !this.reader()?.typesCodes) return this.read(event, codeLength);

    const isTyped = isCharacter(event) && !event.repeat;
    const isContinued = isTyped && this.strokes.isContinued(at);
    // A label of two or three signs can't be told from typing, but its Enter sells nothing of what was touched last.
    const isInBurst = isContinued || this.strokes.codeBefore(at, 'nothing') > 0;
    if (!isContinued) this.strokes.release();
    if (this.isHasty(event)) return keepFromAll(event);
    // Nobody else hears of a key that is answered here.
    if (!this.loaders.alerts.current()) this.loaders.indicator.goOn();

    // Whoever takes codes as typed by hand waits for their Enter. It presses nothing: any key may have the focus.
    const answer = this.ask(endsCode ? ENTER : event);
    let act = typeof answer === 'function' ? answer : null;
    let mayPass = !act && this.mayPass(event, isInBurst || endsCode);
    // In "CAFE*3" the star leads to the quantity: the 3 must not be written before.
    if (mayPass && isTyped && this.strokes.areWaiting && focusedField()) {
      act = () => typeHere(key);
      mayPass = false;
    }
    if (!mayPass) keepFromAll(event);
    if (isTyped) this.strokes.add(key, at, act, mayPass ? focusedField() : null);
    else act?.();
  }

  /** Many scanners send two keys after a code: the second one would press what was touched last, or answer a question. */
  private isRestOfCode(event: KeyboardEvent): boolean {
    const { key, timeStamp: at } = event;
    const isRest = (endsCodes(event) || isLineFeed(event)) && at - this.codeEndedAt <= STUTTER;
    if (isRest) this.codeEndedAt = at;
    // In a form, such a scanner goes on to the next field.
    return isRest && !(key === 'Tab' && this.isInOtherField());
  }

  /**
   * An Enter that stays down counts once: it would sell what was touched last, thirty times a second. The second half of
   * a double press neither answers an alert unread, nor presses what lay under the alert or dialog that the first half
   * has answered.
   */
  private isHasty(event: KeyboardEvent): boolean {
    const isForAlert = this.loaders.alerts.current() !== null;
    const isEnter = event.key === 'Enter';
    if (isEnter && event.repeat) return isForAlert || !(event.target instanceof HTMLTextAreaElement);
    if (isEnter && this.isSecondHalf(event, isForAlert)) {
      // Whoever keeps pressing gets rid of an alert, and presses nothing of what lay under it before he pauses.
      if (!isForAlert && this.lastEnter) this.lastEnter = { ...this.lastEnter, at: event.timeStamp };
      return true;
    }
    const dialog = this.dialogs.front();
    this.lastEnter = isEnter ? { at: event.timeStamp, wasForAlert: isForAlert, dialog } : null;
    return false;
  }

  private isSecondHalf(event: KeyboardEvent, isForAlert: boolean): boolean {
    const last = this.lastEnter;
    if (!last || event.timeStamp - last.at >= DOUBLE_PRESS) return false;
    if (isForAlert || last.wasForAlert) return true;
    // The next pad takes its Enter at once, also an empty one.
    const hasLeft = last.dialog !== undefined && last.dialog !== this.dialogs.front();
    return hasLeft && presses(event) && this.isOnTop(event.target);
  }

  private ask(event: KeyboardEvent): KeyAnswer | undefined {
    const { alerts, indicator } = this.loaders;
    // Typing and scanning go on while work is under way; confirming and leaving wait for its end.
    const isBusy = !alerts.current() && indicator.busy() !== null;
    const isTooEarly = isBusy && (event.key === 'Enter' || event.key === 'Escape');
    if (pressesChosenKey(event) && this.isOnTop(event.target)) return undefined;
    for (const listener of this.inReach()) {
      if (isTooEarly && !this.endsTypedCode(event, listener)) continue;
      const answer = listener.key?.(event);
      if (answer) return answer;
    }
    return undefined;
  }

  /** Who may be asked now: first whoever has the focus, then the newest. */
  private inReach(): readonly Listener[] {
    const isAlert = this.loaders.alerts.current() !== null;
    const listeners = this.listeners.filter((listener) =>
      isAlert || listener.isAlert ? isAlert && listener.isAlert : this.isInSight(listener.host),
    );
    const hasFocus = ({ host }: Listener) => host.contains(document.activeElement);
    const focused = listeners.filter(hasFocus);
    // A field that belongs to none of them keeps its keys.
    if (!isAlert && !focused.length && focusedField()) return [];
    return [...focused, ...listeners.filter((listener) => !hasFocus(listener))];
  }

  private isInSight(host: Element): boolean {
    return !host.closest('[inert], .ion-page-hidden') && this.dialogs.isOnTop(host);
  }

  /** Enter in the field of whoever reads a scanner's codes now: the next code would else be added to the typed one. */
  private endsTypedCode({ key }: KeyboardEvent, listener: Listener): boolean {
    const field = focusedField();
    const isItsField = field !== null && listener.host.contains(field);
    return key === 'Enter' && isItsField && listener.scan !== undefined && listener === this.reader();
  }

  private reader(): Listener | undefined {
    return this.inReach().find(({ scan, typesCodes }) => scan ?? typesCodes?.());
  }

  /** Somebody else's field has the focus, and takes a code as it takes any typing. Not so an amount. */
  private isInOtherField(): boolean {
    const field = focusedField();
    return field !== null && !field.matches('[data-no-codes]') && !this.inReach().length;
  }

  /** The length of the code that ends now. */
  private codeBefore(at: number): number {
    return this.strokes.codeBefore(at, this.typing());
  }

  /** Where a code is neither read nor typed, it may be an amount. Beside tiles without a field there are only codes. */
  private typing(): Typing {
    const reader = this.reader();
    if (this.loaders.alerts.current() || (reader?.scan && !reader.key && !focusedField())) return 'nothing';
    return reader ? 'text' : 'amount';
  }

  private read(event: KeyboardEvent, codeLength: number): void {
    const { text, takeBack } = this.strokes.takeCode(codeLength);
    // A text gets its line break, too.
    if (this.isInOtherField() || focusedField() instanceof HTMLTextAreaElement) return;
    keepFromAll(event);
    takeBack();
    this.handOver(text);
  }

  /** Whether the browser may do with the key what it does by itself. */
  private mayPass(event: KeyboardEvent, isInBurst: boolean): boolean {
    const { alerts, indicator } = this.loaders;
    if (isEnterOnDigit(event)) return false;
    if (presses(event))
      return !isInBurst && this.isOnTop(event.target) && !(indicator.busy() && !alerts.current());
    return !alerts.current() || (this.isOnTop(event.target) && !isCharacter(event));
  }

  /** What has the focus may lie under a dialog that has just opened. */
  private isOnTop(target: EventTarget | null): boolean {
    if (!(target instanceof Element)) return false;
    if (!this.loaders.alerts.current()) return this.dialogs.isOnTop(target);
    return this.listeners.some(({ isAlert, host }) => isAlert && host.contains(target));
  }
}

function typeHere(character: string): void {
  const field = focusedField();
  if (field) typeInto(field, character);
}

function keepFromAll(event: Event): void {
  event.preventDefault();
  event.stopImmediatePropagation();
}
