/*
 * Turns one folder listing of the picture album into rows, and brings folder paths into one form.
 * The first row names the folder and, below the top, leads back up; subfolders and then pictures
 * follow.
 */
import type { ListItem } from '../../components/lists/rows/list-item';
import { html } from '../../core/formats/markup.rules';
import type { ImageBucketListing } from '../../core/records/product.model';

/** A row is a picture, or leads to another folder. */
export type AlbumRow = ListItem & { opens?: string; path?: string };

const TOP = './';

export function albumRows(
  { base_path = '', base_url = '', folders = [], files = [] }: ImageBucketListing,
  folder: string,
): AlbumRow[] {
  const isTop = folder === TOP;
  return [
    {
      title: html`Pasta: ${folder}`,
      ...(isTop ? {} : { id: base_path, icon: 'arrow-back-outline', opens: folderAbove(base_path) }),
    },
    ...folders.map((name) => ({
      id: name,
      title: html`${name}`,
      icon: 'file-tray-outline',
      opens: albumFolder(base_path + name),
    })),
    ...files.map((file) => {
      // Leaves one slash between address and name: "/x.png" loses its own after a base ending in
      // "/", and keeps it otherwise.
      const name = (base_url.endsWith('/') ? file.replace(/^\//, '') : file).replace(/\/$/, '');
      return {
        id: name,
        title: html`${name}`,
        image: base_url + name,
        path: (base_path + name).replace('//', '/'),
      };
    }),
  ];
}

/** The cloud service knows its folders as "./name/". */
export function albumFolder(path: string): string {
  // So "a" becomes "./a/", while "./a/b/" stays as it is.
  const closed = path.endsWith('/') ? path : `${path}/`;
  return !path || path === '.' ? TOP : closed.startsWith(TOP) ? closed : TOP + closed;
}

function folderAbove(path: string): string {
  // "./a/b/" gives "./a/", and "./a/" gives "." and so the top.
  return albumFolder(path.replace(/\/$/, '').split('/').slice(0, -1).join('/'));
}
