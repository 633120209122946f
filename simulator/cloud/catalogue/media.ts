/*
 * Handles product pictures from both ends. The routes decode an uploaded photo, hand it to
 * `world.publish` and keep the result on the product, and they also list the album by folder.
 * `serveMedia` answers requests under `/media/`, looking among the uploads first and then asking
 * `picture` for a drawing.
 */
import type { FastifyInstance } from 'fastify';
import type { Control } from '../../control.ts';
import { ALBUM, picture } from '../../data/pictures.ts';
import type { Routes } from '../call.ts';
import { rowOf } from '../forms.ts';
import { refuse } from '../refusal.ts';

/** In base64, which takes a third more. */
const LARGEST = (5_000_000 * 4) / 3;
const DATA_URL = /^data:(image\/[\w+.-]+);base64,(.+)$/s;

export const pictureRoutes: Routes = {
  'POST product/:id/upload_image': ({ world, company, params, body }) => {
    // A missing image becomes an empty text, which fails the pattern, so both parts stay undefined
    // and the request is refused.
    const [, type, content] = DATA_URL.exec(String(body.image ?? '')) ?? [];
    if (!type || !content) throw refuse('A imagem não é válida.');
    if (content.length > LARGEST) throw refuse('A imagem tem mais de 5 MB.');
    const product = rowOf(company, 'products', params.id);
    product.photo_image_path = world.publish(`product-${product.id}`, Buffer.from(content, 'base64'), type);
  },
  'POST product/:id/clear_image': ({ company, params }) => {
    rowOf(company, 'products', params.id).photo_image_path = '';
    return {};
  },
  'GET products_pos_image_bucket': ({ query }) => {
    const root = query.get('root') ?? './';
    // './' becomes '' and lists the folders, while './x/' becomes 'x' and lists that folder's
    // files.
    const folder = root.replace(/^\.\/|\/$/g, '');
    return {
      base_path: root,
      base_url: `/media/album/${folder && `${folder}/`}`,
      folders: folder ? [] : Object.keys(ALBUM),
      files: (ALBUM[folder] ?? []).map((name) => `${name}.svg`),
    };
  },
};

/** Pictures live on the till's own origin, as in production. */
export function serveMedia(server: FastifyInstance, control: Control): void {
  server.get('/media/*', (request, reply) => {
    const path = decodeURIComponent(request.url.split('?')[0]!);
    const upload = control.world.uploads.get(path);
    if (upload) return reply.type(upload.type).send(upload.content);
    // Names other than lower-case letters leave an empty name to look up.
    const drawing = picture(/\/([a-z]+)\.svg$/.exec(path)?.[1] ?? '');
    return drawing
      ? reply.type('image/svg+xml').header('cache-control', 'max-age=3600').send(drawing)
      : reply.code(404).send();
  });
}
