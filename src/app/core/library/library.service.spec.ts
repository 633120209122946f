/*
 * Checks how the service loads pictures and how `clearLibrary` ends that, both in the middle of a
 * load and before its timer has fired. Image requests are stubbed, so the first test decides when
 * each one finishes.
 */
import { TestBed } from '@angular/core/testing';
import { ImagesService } from '../images/images.service';
import { LibraryService } from './library.service';

it('fetches the pictures of a company six at a time, and stops when another takes over', async () => {
  const pending: (() => void)[] = [];
  const loadImageBase64 = vi.fn(
    (address: string) => new Promise<string>((done) => pending.push(() => done(`small ${address}`))),
  );
  TestBed.configureTestingModule({ providers: [{ provide: ImagesService, useValue: { loadImageBase64 } }] });
  const library = TestBed.inject(LibraryService);
  library.loadLibraryImages = true;
  library.library = Array.from({ length: 20 }, (_, id) => ({
    id,
    code: `${id}`,
    short_description: '',
    pos_image_path: `${id}.png`,
  }));

  const loaded = library.loadProductsLibraryImages();
  expect(pending).toHaveLength(6);
  // One finished picture frees one of the six loops, which takes the seventh address from the
  // iterator they share.
  pending.shift()?.();
  await vi.waitFor(() => expect(loadImageBase64).toHaveBeenCalledTimes(7));
  expect(library.photosLibrary().get('0.png')).toBe('small 0.png');

  library.clearLibrary();
  // The six open requests must still finish: `loaded` resolves only after each loop has woken,
  // seen the newer count and returned.
  pending.forEach((finish) => finish());
  await loaded;
  expect(loadImageBase64).toHaveBeenCalledTimes(7);
  expect(library.photosLibrary().size).toBe(0);
});

it('leaves the pictures alone when their company has gone before they were asked for', () => {
  vi.useFakeTimers();
  try {
    const loadImageBase64 = vi.fn();
    TestBed.configureTestingModule({
      providers: [{ provide: ImagesService, useValue: { loadImageBase64 } }],
    });
    const library = TestBed.inject(LibraryService);
    library.loadLibraryImages = true;
    library.library = [{ id: 1, code: '1', short_description: '', pos_image_path: '1.png' }];

    library.loadPicturesSoon();
    // This leaves `library` filled, so only the cancelled timer keeps the picture from being asked
    // for.
    library.clearLibrary();
    vi.runAllTimers();

    expect(loadImageBase64).not.toHaveBeenCalled();
  } finally {
    vi.useRealTimers();
  }
});
