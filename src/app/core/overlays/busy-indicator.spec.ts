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
    indicator.show(text('A Entrar'));
    expect(indicator.busy()).not.toBeNull();
    vi.advanceTimersByTime(90);
    indicator.hide();
    vi.advanceTimersByTime(10_000);
    expect(indicator.busy()).toBeNull();
    expect(indicator.shown()).toBeNull();
  });

  it('stays long enough to be read, but lets the operator go on', () => {
    indicator.show(text('A Entrar'));
    vi.advanceTimersByTime(110);
    indicator.hide();
    expect(indicator.busy()).toBeNull();
    expect(title()).toBe('A Entrar');
    vi.advanceTimersByTime(300);
    expect(indicator.shown()).toBeNull();
  });

  it('goes from step to step without leaving the screen', () => {
    indicator.show(text('A Guardar'));
    vi.advanceTimersByTime(150);
    indicator.hide();
    indicator.show(text('A Imprimir'));
    expect(title()).toBe('A Imprimir');
    vi.advanceTimersByTime(5_000);
    expect(title()).toBe('A Imprimir');
  });

  it('closes itself after 5 seconds, counted from its last text, when it may be closed', () => {
    indicator.show(text('A Guardar', true));
    vi.advanceTimersByTime(4_000);
    indicator.show(text('A Imprimir', true));
    vi.advanceTimersByTime(4_000);
    expect(title()).toBe('A Imprimir');
    vi.advanceTimersByTime(1_000);
    expect(indicator.shown()).toBeNull();
  });

  it('takes the second half of a double tap for no wish to close it', () => {
    indicator.show(text('A Guardar', true));
    vi.advanceTimersByTime(250);
    indicator.dismiss();
    expect(indicator.busy()).not.toBeNull();
    vi.advanceTimersByTime(500);
    indicator.dismiss();
    expect(indicator.busy()).toBeNull();
  });
});
