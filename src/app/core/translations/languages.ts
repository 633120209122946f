/**
 * Lists the language codes and names the one that translations start with.
 */
export const LANGUAGES: readonly string[] = ['en', 'pt'];
export const DEFAULT_LANGUAGE = 'pt';
