/*
 * Checks that folder paths come out in one form, and that a listing becomes rows for going back,
 * opening a folder or picking a picture.
 */
import { albumFolder, albumRows } from './picture-album.rules';

it.each([
  ['', './'],
  ['.', './'],
  ['a', './a/'],
  ['./a/b/', './a/b/'],
])('the folder "%s" is %s', (path, folder) => {
  expect(albumFolder(path)).toBe(folder);
});

it('leads back, into folders and to pictures', () => {
  // The file's leading slash must go, as the base address already ends in one.
  const listing = { base_path: './a/', base_url: 'https://album/a/', folders: ['b'], files: ['/x.png'] };
  expect(albumRows(listing, './a/')).toMatchObject([
    { opens: './' },
    { opens: './a/b/' },
    { title: 'x.png', image: 'https://album/a/x.png', path: './a/x.png' },
  ]);
});

it('is shown also where it has no pictures or no folders', () => {
  expect(albumRows({ base_path: './a/' }, './a/')).toMatchObject([{ opens: './' }]);
});
