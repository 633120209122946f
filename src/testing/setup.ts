// jsdom lacks these two; Ionic's parts only ask that they exist.
class NoObserver {
  observe(): void {}
  unobserve(): void {}
  disconnect(): void {}
  takeRecords(): [] {
    return [];
  }
}
Object.assign(globalThis, { IntersectionObserver: NoObserver, ResizeObserver: NoObserver });

// A busy machine may take seconds for what a screen does at once.
const waitFor = vi.waitFor;
vi.waitFor = (callback, options) =>
  waitFor(callback, typeof options === 'number' ? options : { timeout: 10_000, ...options });

// What a screen has begun to fetch must be there before its file of tests ends: those after it would miss it.
afterAll(() => vi.dynamicImportSettled());

// A dialog that another test has left open would keep the focus for itself.
beforeEach(() => document.body.replaceChildren());
