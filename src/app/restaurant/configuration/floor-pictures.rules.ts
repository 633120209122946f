/*
 * Builds the lists from which furniture and backgrounds for a floor plan are chosen, each row with
 * a picture. Tables and other objects have titles written out, while decorations and textures are
 * found by the prefix of their enum value and numbered. The picture comes from the furniture
 * rules: a texture is used as it is, and other shapes are drawn as a small SVG. All rows are made
 * once, when the module loads.
 */
import type { ListItem } from '../../components/lists/rows/list-item';
import { TableType } from '../../core/enums/tables';
import { furnitureOf } from '../tables/furniture.rules';

const TABLES: [TableType, string][] = [
  [TableType.CHAIR, 'Cadeira'],
  [TableType.SQUARE_2, 'Mesa Quadrada (2 lugares)'],
  [TableType.SQUARE_4, 'Mesa Quadrada (4 lugares)'],
  [TableType.RECTANGULAR_4, 'Mesa Rectangular (4 lugares)'],
  [TableType.RECTANGULAR_6, 'Mesa Rectangular (6 lugares)'],
  [TableType.RECTANGULAR_8, 'Mesa Rectangular (8 lugares)'],
  [TableType.ROUND_4, 'Mesa Redonda (4 lugares)'],
  [TableType.ROUND_6, 'Mesa Redonda (6 lugares)'],
  [TableType.ROUND_8, 'Mesa Redonda (8 lugares)'],
];
const OTHERS: [TableType, string][] = [
  [TableType.COUNTER, 'Balcão'],
  [TableType.PILAR_SQUARE, 'Pilar Quadrado'],
  [TableType.PILAR_ROUND, 'Pilar Redondo'],
  [TableType.PILAR_RECTANGULAR, 'Pilar Rectangular'],
  [TableType.DOOR, 'Porta'],
];
/**
 * Numbers follow the order of the enum, starting at 1 within each prefix: the third value that
 * begins with 'decor_' is 'Decoração 3'. A new enum member put between others shifts the titles
 * after it, but not the ids.
 */
const numbered = (kind: string, text: string): [TableType, string][] =>
  Object.values(TableType)
    .filter((type) => type.startsWith(kind))
    .map((type, index) => [type, `${text} ${index + 1}`]);

/**
 * The view box takes the furniture's own width and height, so the drawing scales to any row. The
 * seats are painted first and the top over them; swapping the two paths would let seats cover the
 * table.
 */
function pictureOf(type: TableType): string {
  const { width, height, seats, top, texture } = furnitureOf(type);
  if (texture) return texture;
  const drawing =
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}" stroke="#667" stroke-width="2">` +
    `<path fill="#fff" d="${seats}"/><path fill="#bdd" d="${top}"/></svg>`;
  // Encoding is needed because the colours contain '#', which would otherwise start the fragment
  // of the URL and cut the drawing off.
  return `data:image/svg+xml,${encodeURIComponent(drawing)}`;
}

const rows = (types: [TableType, string][]): ListItem[] =>
  types.map(([id, title]) => ({ id, title, image: pictureOf(id), imageIsSign: true }));

/**
 * Both exported lists share these row objects, so changing one in place would show in the other as
 * well.
 */
const TEXTURES = rows(numbered('texture_', 'Textura'));

/** All that can stand on a floor plan. */
export const FURNITURE_ROWS: ListItem[] = [
  { type: 'header', title: 'Mesas e Cadeiras:' },
  ...rows(TABLES),
  { type: 'header', title: 'Outros Objectos:' },
  ...rows(OTHERS),
  { type: 'header', title: 'Elementos Decorativos:' },
  ...rows(numbered('decor_', 'Decoração')),
  { type: 'header', title: 'Texturas e Padrões:' },
  ...TEXTURES,
];

/** A blank stands for no background: a row without an id could not be chosen. */
export const BACKGROUND_ROWS: ListItem[] = [{ id: ' ', title: 'Sem Fundo' }, ...TEXTURES];
