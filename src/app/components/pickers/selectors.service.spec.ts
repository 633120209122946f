/*
 * Opens real dialogs in the document, clicks their buttons by name and checks how the returned
 * promise settles. Dialogs appear and vanish asynchronously, so the helpers poll for elements
 * instead of reading them once. The tests for phones replace the platform service before the
 * picker is first injected.
 */
import { TestBed } from '@angular/core/testing';
import { Cancelled } from '../../core/cancelled';
import { PlatformService } from '../../core/platform/platform.service';
import { SelectorsService } from './selectors.service';

const dialog = () => document.querySelector('ion-modal');
/**
 * The failing expectation inside is what makes `waitFor` try again until a wanted element is
 * there.
 */
const shown = (selector: string, isWanted: (element: HTMLElement) => boolean = () => true) =>
  vi.waitFor(() => {
    const found = [...document.querySelectorAll<HTMLElement>(`ion-modal ${selector}`)].find(isWanted);
    expect(found).toBeDefined();
    return found!;
  });
/**
 * A label for screen readers goes before the visible text, so keys that show only an icon can be
 * found too.
 */
const nameOf = (key: HTMLElement) => (key.getAttribute('aria-label') ?? key.textContent).trim();
const press = async (name: string) => (await shown('button', (key) => nameOf(key) === name)).click();
const options = [
  { value: 'a', text: 'Primeira' },
  { value: 'b', text: 'Segunda' },
];

/** The form factor is read once at the start; a phone uses the layout with tabs. */
function onPhone(): void {
  // Builds on the prototype to keep its methods without running the constructor. It has to come
  // before the first injection, as providers can't be overridden once the injector exists.
  TestBed.overrideProvider(PlatformService, {
    useValue: Object.assign(Object.create(PlatformService.prototype), {
      isWeb: false,
      isTablet: false,
      isMobile: true,
    }),
  });
}
const picker = () => TestBed.inject(SelectorsService);

describe('SelectorsService', () => {
  // The queries search the whole document, so a dialog still closing would be found by the next
  // test.
  afterEach(() => vi.waitFor(() => expect(dialog()).toBeNull()));

  it('answers with the option that is touched first, and closes', async () => {
    const choice = picker().openSelectOptionModal(options);
    await press('Segunda');
    expect(await choice).toBe('b');
    await vi.waitFor(() => expect(dialog()).toBeNull());
  });

  it('ends as cancelled when closed without a choice', async () => {
    const choice = picker().openSelectOptionModal(options);
    // Not awaited, so that the expectation below already handles the rejection when the click
    // causes it.
    void press('Fechar');
    await expect(choice).rejects.toBeInstanceOf(Cancelled);
  });

  it('asks nothing when there is only one option, except on a phone', async () => {
    expect(await picker().openSelectOptionModal([options[0]!])).toBe('a');
    expect(dialog()).toBeNull();

    // The first half has already created the injector, which must go before the platform can be
    // replaced.
    TestBed.resetTestingModule();
    onPhone();
    const choice = picker().openSelectOptionModal([options[0]!]);
    (await shown('component-list-items button')).click();
    expect(await choice).toBe('a');
  });

  it('on a phone waits for a marked choice before it confirms', async () => {
    onPhone();
    const choice = picker().openSelectOptionModal(options, null, {}, true);
    // Nothing is marked yet, so this must leave the dialog open; otherwise the radio button below
    // would never be found.
    await press('Confirmar');
    (await shown('#radio-select-b')).click();
    await press('Confirmar');
    expect(await choice).toBe('b');
  });
});
