/*
 * Runs BusyIndicator on a fake clock and compares its two signals: `busy`, which changes at once
 * with the held waits, and `shown`, which follows with delays. A fresh indicator is built for each
 * test once the timers are faked, so time passes only where a test advances it.
 */
import { BusyIndicator } from './busy-indicator';

const text = (title: string, canDismiss = false) => ({ title, subtitle: '', canDismiss });

describe('the busy indicator', () => {
  let indicator: BusyIndicator;
  const title = () => indicator.shown()?.title;

  beforeEach(() => {
    vi.useFakeTimers();
    indicator = new BusyIndicator();
  });
  afterEach(() => vi.useRealTimers());

  it('never appears for an answer that comes at once', () => {
    const wait = indicator.show(text('A Entrar'));
    expect(indicator.busy()).not.toBeNull();
    // Still 10 ms short of the 100 ms delay: hiding now replaces the pending draw, and the long
    // advance afterwards would reveal one left behind.
    vi.advanceTimersByTime(90);
    wait.hide();
    vi.advanceTimersByTime(10_000);
    expect(indicator.busy()).toBeNull();
    expect(indicator.shown()).toBeNull();
  });

  it('stays long enough to be read, but lets the operator go on', () => {
    const wait = indicator.show(text('A Entrar'));
    vi.advanceTimersByTime(110);
    wait.hide();
    expect(indicator.busy()).toBeNull();
    expect(title()).toBe('A Entrar');
    // Drawn at 100 ms, the text is due until 400; hidden at 110, it has 290 ms left, which this
    // step covers.
    vi.advanceTimersByTime(300);
    expect(indicator.shown()).toBeNull();
  });

  it('goes from step to step without leaving the screen', () => {
    const saving = indicator.show(text('A Guardar'));
    vi.advanceTimersByTime(150);
    saving.hide();
    // The hide at 150 ms left a timer to clear the screen at 400. Showing new text must cancel it,
    // or the second step would vanish midway.
    indicator.show(text('A Imprimir'));
    expect(title()).toBe('A Imprimir');
    vi.advanceTimersByTime(5_000);
    expect(title()).toBe('A Imprimir');
  });

  it('covers a payment until the payment itself has ended, whatever comes and goes meanwhile', () => {
    const payment = indicator.show(text('Pagamento no TPA'));
    vi.advanceTimersByTime(1_000);
    const loading = indicator.show(text('A Carregar Items', true));
    expect(title()).toBe('A Carregar Items');
    loading.hide();
    // Hiding twice is harmless: the handle removes its own wait, not whichever is on top.
    loading.hide();
    expect(title()).toBe('Pagamento no TPA');

    const tappedAway = indicator.show(text('A Carregar Empresas', true));
    vi.advanceTimersByTime(1_000);
    indicator.dismiss();
    // The payment is on top by now and can't be dismissed, so this second touch changes nothing.
    indicator.dismiss();
    expect(tappedAway.isGivenUp).toBe(true);
    expect(title()).toBe('Pagamento no TPA');
    expect(indicator.busy()).not.toBeNull();

    payment.hide();
    expect(indicator.busy()).toBeNull();
    expect(indicator.shown()).toBeNull();
  });

  it('closes itself after 5 seconds, and is waited for until the operator does something else', () => {
    const wait = indicator.show(text('A Carregar Formulário', true));
    // Expiry takes the wait off the screen but only remembers it; `goOn` is what marks it as given
    // up.
    vi.advanceTimersByTime(5_000);
    expect(indicator.shown()).toBeNull();
    expect(wait.isGivenUp).toBe(false);
    indicator.goOn();
    expect(wait.isGivenUp).toBe(true);
  });

  it('takes the second half of a double tap for no wish to close it', () => {
    indicator.show(text('A Guardar', true));
    vi.advanceTimersByTime(250);
    indicator.dismiss();
    expect(indicator.busy()).not.toBeNull();
    // The first touch came at 250 ms, under the limit of 600; this one comes at 750.
    vi.advanceTimersByTime(500);
    indicator.dismiss();
    expect(indicator.busy()).toBeNull();
  });

  it('leaves in time although the clock is set back', () => {
    const wait = indicator.show(text('A Guardar'));
    vi.advanceTimersByTime(1_000);
    // Only the date jumps back an hour. The indicator measures with `performance.now()`, so its
    // minimum time counts as over.
    vi.setSystemTime(Date.now() - 3_600_000);
    wait.hide();
    expect(indicator.shown()).toBeNull();
  });
});
