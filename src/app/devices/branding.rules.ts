/** The look that a company has given its stations, as its agent keeps it. */
export type Branding = Partial<Record<`brand_${string}`, string | number | boolean | null>>;

/**
 * An empty string among the styles stands for something that the company hasn't set.
 */
export interface PlaceStyle {
  selector: string;
  styles: Record<string, string>;
}

/**
 * Only builds a list and touches no element. `imagesUrl` is put straight before the encoded file
 * name, so it has to bring its own closing slash.
 */
export function screensaverStyles(branding: Branding, imagesUrl: string): PlaceStyle[] {
  // Missing, null, false and the number 0 all become an empty string, but the text "0" stays "0".
  const value = (name: string) => String(branding[`brand_screensaver_${name}`] || '');
  // Comparing texts lets 1, "1", true and "true" count alike, while "0" and "false" don't.
  const isSet = (name: string) => ['1', 'true'].includes(value(name));
  const [from, to, image] = [value('background'), value('background2'), value('image')];
  // Name and logo share one row here, so either flag hides both.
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
      styles: image
        ? {
            'background-color': value('image_background'),
            'background-image': `url("${imagesUrl}${encodeURIComponent(image)}")`,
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
