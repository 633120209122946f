import { Injectable } from '@angular/core';

const DATABASE = 'protected';
const SHELF = 'entries';

interface Entry {
  key: CryptoKey;
  iv: Uint8Array<ArrayBuffer>;
  data: ArrayBuffer;
}

/**
 * Keeps secrets in the browser, encrypted with a key that no script can read out. Pages that were not
 * reached over https or on the own machine have no such keys: there nothing is kept.
 */
@Injectable({ providedIn: 'root' })
export class ProtectedStoreService {
  /** Empty when nothing is kept or it can't be read. */
  async get(name: string): Promise<string> {
    try {
      const entry = await this.onShelf<Entry | undefined>('readonly', (shelf) => shelf.get(name));
      if (!entry) return '';
      const text = await crypto.subtle.decrypt({ name: 'AES-GCM', iv: entry.iv }, entry.key, entry.data);
      return new TextDecoder().decode(text);
    } catch {
      return '';
    }
  }

  async set(name: string, secret: string): Promise<void> {
    if (!secret) return this.remove(name);
    try {
      const key = await crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, [
        'encrypt',
        'decrypt',
      ]);
      const iv = crypto.getRandomValues(new Uint8Array(12));
      const data = await crypto.subtle.encrypt(
        { name: 'AES-GCM', iv },
        key,
        new TextEncoder().encode(secret),
      );
      await this.onShelf('readwrite', (shelf) => shelf.put({ key, iv, data } satisfies Entry, name));
    } catch {
      // What can't be kept safely is not kept; an older secret must not stand for the new one either.
      await this.remove(name);
    }
  }

  async remove(name: string): Promise<void> {
    await this.onShelf('readwrite', (shelf) => shelf.delete(name)).catch(() => undefined);
  }

  private async onShelf<T>(
    mode: IDBTransactionMode,
    work: (shelf: IDBObjectStore) => IDBRequest<T>,
  ): Promise<T> {
    const opening = indexedDB.open(DATABASE, 1);
    opening.onupgradeneeded = () => opening.result.createObjectStore(SHELF);
    const database = await settled(opening);
    try {
      return await settled(work(database.transaction(SHELF, mode).objectStore(SHELF)));
    } finally {
      database.close();
    }
  }
}

function settled<T>(request: IDBRequest<T>): Promise<T> {
  return new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });
}
