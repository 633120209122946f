import { ApplicationRef } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ImagesService } from '../../core/images/images.service';
import type { LibraryProduct } from '../../core/records/product.model';
import { UserRecordStore } from '../../core/session/user-record.store';
import { aUserRecord } from '../../../testing/a-user-record';
import { LibraryService } from './library.service';

const aProduct = (id: number): LibraryProduct => ({
  id,
  code: `P${id}`,
  short_description: '',
  pos_image_path: `${id}.png`,
});

function setUp(products: LibraryProduct[], providers: unknown[] = []) {
  TestBed.configureTestingModule({ providers: providers as [] });
  const store = TestBed.inject(UserRecordStore);
  store.replace(aUserRecord({ terminal__mobile_products_library: products }));
  const library = TestBed.inject(LibraryService);
  return { store, library, settle: () => TestBed.inject(ApplicationRef).tick() };
}

it('fetches the pictures of a company six at a time, and stops when another takes over', async () => {
  vi.useFakeTimers();
  try {
    const pending: (() => void)[] = [];
    const loadImageBase64 = vi.fn(
      (address: string) => new Promise<string>((done) => pending.push(() => done(`small ${address}`))),
    );
    const { store, library, settle } = setUp(
      Array.from({ length: 20 }, (_, id) => aProduct(id + 1)),
      [{ provide: ImagesService, useValue: { loadImageBase64 } }],
    );
    // The tick runs the effect that sets the timer; the 2000 ms that follow outlast its delay of
    // 1000.
    settle();
    await vi.advanceTimersByTimeAsync(2000);
    expect(pending).toHaveLength(6);
    // Finishing the first of six downloads frees one loader, which takes the seventh address.
    pending.shift()?.();
    await vi.advanceTimersByTimeAsync(0);
    expect(loadImageBase64).toHaveBeenCalledTimes(7);
    expect(library.photosLibrary().get('1.png')).toBe('small 1.png');

    store.beginSession();
    settle();
    // Five old downloads and the seventh are still open. They finish after the stop, so their
    // results must neither be stored nor lead to another request.
    pending.forEach((finish) => finish());
    await vi.advanceTimersByTimeAsync(2000);
    expect(loadImageBase64).toHaveBeenCalledTimes(7);
    expect(library.photosLibrary().size).toBe(0);
  } finally {
    vi.useRealTimers();
  }
});
