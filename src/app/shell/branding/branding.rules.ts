/*
 * Translates the stored screensaver branding into CSS: a list of selectors, each with the styles
 * to set there. Nothing is applied here.
 */
import type { Branding } from '../../core/records/agent.model';

export interface PlaceStyle {
  selector: string;
  styles: Record<string, string>;
}

export function screensaverStyles(branding: Branding, imageUrl: string): PlaceStyle[] {
  // Missing, null, false and zero all become an empty string, so that no style receives the text
  // 'undefined'.
  const value = (name: string) => String(branding[`brand_screensaver_${name}`] || '');
  // Flags may be stored as a number, a boolean or text: 1, true, '1' and 'true' all count.
  const isSet = (name: string) => ['1', 'true'].includes(value(name));
  // Two colours make a gradient; the first alone is a plain background.
  const [from, to] = [value('background'), value('background2')];
  // Either flag hides the whole logo row.
  const isLogoHidden = isSet('no_company_name') || isSet('no_copyright');

  return [
    {
      selector: '.container-screensaver component-pos-sidebar',
      styles: { background: value('sidebar_background') },
    },
    {
      selector: '.container-screensaver',
      styles: {
        background: from && to ? `linear-gradient(90deg, ${from}, ${to})` : from,
        '--brand-text': value('color'),
      },
    },
    {
      selector: '.container-screensaver .container-welcome-logo',
      styles: imageUrl
        ? {
            'background-color': value('image_background'),
            'background-image': `url("${imageUrl}")`,
            'background-repeat': 'no-repeat',
            'background-position-x': value('image_positionX'),
            'background-position-y': value('image_positionY'),
            'background-size': value('image_size') || '100% 100%',
          }
        : { 'background-image': from && 'none' },
    },
    { selector: '.container-screensaver .row-logo', styles: { display: isLogoHidden ? 'none' : '' } },
  ];
}
