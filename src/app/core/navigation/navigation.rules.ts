/** Address of a tab of the shell, with or without slashes in its parts. */
export function tabAddress(tab: string, sub: string): string {
  return [
    '/pos',
    ...[tab, sub].filter(Boolean).map((part) => (part.startsWith('/') ? part : `/${part}`)),
  ].join('');
}

/**
 * Where a start at `path` goes instead, or null when it may stand. Every start of a shop's till passes through the
 * intro; while developing, a page under "/pos" and the pages of the build itself may be opened directly.
 */
export function startAddress(
  path: string,
  isProduction: boolean,
  developersPages: readonly string[],
): string | null {
  if (/^\/?(login\/?)?$/.test(path)) return null;
  const isDevelopersPage = ['pos', ...developersPages].some((page) => path.split('/')[1] === page);
  return isProduction || !isDevelopersPage ? '/' : null;
}
