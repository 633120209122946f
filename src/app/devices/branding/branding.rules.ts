/*
 * Turns a company's settings into lists of selectors and styles, one function for each place,
 * without touching the page. `valuesOf` reads the settings under the prefix of a place, and
 * `picture` and `sizeOf` shape the values that need more than a text. An empty value means "not
 * set": BrandingService then takes back only what it had set itself.
 */
import { BrandingPlace } from '../../core/enums';
import type { Branding } from '../../core/records/agent.model';

export interface PlaceStyle {
  selector: string;
  styles: Record<string, string>;
}

/** The company's own look of one place; what it does not set stays as it is. */
export const BRANDED: Record<BrandingPlace, (branding: Branding, imageUrl: string) => PlaceStyle[]> = {
  [BrandingPlace.body]: (branding) => [
    {
      selector: 'html, body',
      styles: {
        'font-size': sizeOf(branding.brand_font_size),
        color: String(branding.brand_font_color || ''),
      },
    },
  ],

  [BrandingPlace.intro]: (branding, imageUrl): PlaceStyle[] => {
    const { value, isSet, background } = valuesOf(branding, 'intro');
    // Either a picture or a colour of the company's own replaces the pattern.
    const hasOwnGround = imageUrl !== '' || background !== '';
    const panel = 'app-intro-pos .container-welcome-logo';
    return [
      {
        selector: 'app-pos > component-pos-sidebar',
        styles: { background: value('sidebar_background') },
      },
      {
        selector: panel,
        styles: imageUrl ? picture(imageUrl, value, value('image_background') || 'white') : { background },
      },
      { selector: panel, styles: { color: value('color') } },
      { selector: `${panel} .tk-pattern`, styles: { display: hasOwnGround ? 'none' : '' } },
      { selector: `${panel} .company-name`, styles: { display: isSet('no_company_name') ? 'none' : '' } },
      {
        // The picture has the company's logo.
        selector: `${panel} .brand`,
        styles: { visibility: imageUrl || isSet('no_copyright') ? 'hidden' : '' },
      },
    ];
  },

  // Unlike the intro, no white is put behind a picture. Without a picture, a colour of its own
  // sets `background-image` to "none", so that no other image covers it.
  [BrandingPlace.screensaver]: (branding, imageUrl): PlaceStyle[] => {
    const { value, isSet, background } = valuesOf(branding, 'screensaver');
    const isLogoHidden = isSet('no_company_name') || isSet('no_copyright');
    return [
      {
        selector: '.container-screensaver component-pos-sidebar',
        styles: { background: value('sidebar_background') },
      },
      { selector: '.container-screensaver', styles: { background, '--brand-text': value('color') } },
      {
        selector: '.container-screensaver .container-welcome-logo',
        styles: imageUrl
          ? picture(imageUrl, value, value('image_background'))
          : { 'background-image': background && 'none' },
      },
      { selector: '.container-screensaver .row-logo', styles: { display: isLogoHidden ? 'none' : '' } },
    ];
  },
};

/**
 * `place` becomes part of the key: "intro" and "background" read `brand_intro_background`. With
 * only the second colour set there is no background at all; with only the first it's that plain
 * colour.
 */
function valuesOf(branding: Branding, place: string) {
  const value = (name: string) => String(branding[`brand_${place}_${name}`] || '');
  const [from, to] = [value('background'), value('background2')];
  return {
    value,
    // The text "0" would count as true by itself, so flags are compared with the two accepted
    // texts.
    isSet: (name: string) => ['1', 'true'].includes(value(name)),
    background: from && to ? `linear-gradient(90deg, ${from}, ${to})` : from,
  };
}

const picture = (url: string, value: (name: string) => string, ground: string) => ({
  'background-color': ground,
  'background-image': `url("${url}")`,
  'background-repeat': 'no-repeat',
  'background-position-x': value('image_positionX'),
  'background-position-y': value('image_positionY'),
  'background-size': value('image_size') || '100% 100%',
});

/**
 * "18" and "18px" both give "18px". Null, words, zero and negative numbers give an empty string,
 * as NaN isn't greater than 0 either.
 */
function sizeOf(pixels: unknown): string {
  const size = Number.parseFloat(String(pixels ?? ''));
  return size > 0 ? `${size}px` : '';
}
