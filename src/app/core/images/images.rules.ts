export const NO_IMAGE = 'assets/icons/no_image.png';

const isShownAsItIs = (reference: string) =>
  (reference.includes('data:image') && reference.includes('base64,')) || reference.includes('assets/');

/**
 * Where a picture of a record is found. Shops get references that already fit; while developing,
 * the cloud service is another origin, whose media files are meant.
 */
export function imagePath(
  reference: string | null | undefined,
  { isProduction, baseUrl }: { isProduction: boolean; baseUrl: string },
): string {
  if (!reference) return NO_IMAGE;
  if (isProduction || isShownAsItIs(reference) || reference.startsWith('http')) return reference;
  return baseUrl + (reference.startsWith('/media/') ? reference : `/media/${reference}`);
}

/** The size that fills the box without changing the proportions; small pictures grow. */
export function fitInto(
  picture: { width: number; height: number },
  box: { width: number; height: number },
): { width: number; height: number } {
  return {
    width: Math.floor(Math.min(box.width, (picture.width * box.height) / picture.height)),
    height: Math.floor(Math.min(box.height, (picture.height * box.width) / picture.width)),
  };
}
