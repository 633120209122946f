/*
 * Checks the style lists of `BRANDED` as plain data, without a page. Each row gives a place, its
 * branding and a picture's address; `stylesOf` gathers what the rules say for one selector, and
 * the row names the properties that matter.
 */
import { BrandingPlace } from '../../core/enums';
import type { Branding } from '../../core/records/agent.model';
import { BRANDED } from './branding.rules';

/**
 * Selectors are compared by their end, so "welcome-logo" finds the panel but not the elements
 * inside it. Several entries for one selector are merged, and a later one wins where they set the
 * same property.
 */
const stylesOf = (place: BrandingPlace, branding: Branding, selector: string, image = '') =>
  Object.assign(
    {},
    ...BRANDED[place](branding, image)
      .filter((style) => style.selector.endsWith(selector))
      .map(({ styles }) => styles),
  );

describe("the company's own look", () => {
  it.each<[string, BrandingPlace, Branding, string, string, Record<string, string>]>([
    [
      'two colours make a gradient',
      BrandingPlace.intro,
      { brand_intro_background: '#111111', brand_intro_background2: '#222222' },
      '',
      'welcome-logo',
      { background: 'linear-gradient(90deg, #111111, #222222)' },
    ],
    ['a picture hides the logo', BrandingPlace.intro, {}, 'a.png', '.brand', { visibility: 'hidden' }],
    [
      'a flag of "0" hides nothing',
      BrandingPlace.intro,
      { brand_intro_no_copyright: '0' },
      '',
      '.brand',
      { visibility: '' },
    ],
    [
      'home puts white behind its picture',
      BrandingPlace.intro,
      {},
      'a.png',
      'welcome-logo',
      { 'background-color': 'white' },
    ],
    [
      'the screensaver does not',
      BrandingPlace.screensaver,
      {},
      'a.png',
      'welcome-logo',
      { 'background-color': '' },
    ],
    [
      'letters get their size alone',
      BrandingPlace.body,
      { brand_font_size: '18' },
      '',
      'body',
      { 'font-size': '18px', color: '' },
    ],
  ])('%s', (_rule, place, branding, image, selector, styles) => {
    // Properties that a row doesn't name are ignored, so an empty string has to be written out to
    // be checked.
    expect(stylesOf(place, branding, selector, image)).toMatchObject(styles);
  });
});
