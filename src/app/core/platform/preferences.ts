import { registerPlugin } from '@capacitor/core';
import type { GetOptions, PreferencesPlugin, RemoveOptions, SetOptions } from '@capacitor/preferences';
import { PreferencesWeb } from '@capacitor/preferences/dist/esm/web';
import type { Failure } from '../http/failure.rules';

const FULL =
  'A memória do navegador para o POS está cheia. Por favor contacte o suporte para libertar espaço.';
const REFUSED =
  'O navegador não deixa o POS guardar dados neste terminal. Por favor permita os dados deste site nas definições do navegador, e inicie o POS de novo.';

/** A browser says "18" where its owner has forbidden it to store anything. */
function explain(error: unknown): never {
  const isFull = error instanceof DOMException && error.name === 'QuotaExceededError';
  throw { kind: 'refused', message: isFull ? FULL : REFUSED } satisfies Failure;
}

class BrowserStore extends PreferencesWeb {
  override async get(options: GetOptions) {
    return super.get(options).catch(explain);
  }
  override async set(options: SetOptions) {
    return super.set(options).catch(explain);
  }
  override async remove(options: RemoveOptions) {
    return super.remove(options).catch(explain);
  }
  override async keys() {
    return super.keys().catch(explain);
  }
}

/**
 * The device's small store. The plug-in's own entrance would fetch the half for browsers in a file of its own, while
 * the whole start waits for the token.
 */
export const Preferences = registerPlugin<PreferencesPlugin>('Preferences', {
  web: () => new BrowserStore(),
});
