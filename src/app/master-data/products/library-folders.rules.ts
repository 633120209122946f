/*
 * Shows the terminal's products as folders: families, then sub-families, then products. Nothing is
 * remembered here; the caller passes the folder that is open, and rows that lead elsewhere carry
 * the folder to open next. Going back is such a row too. Entries disabled for touch are left out
 * before the rows are made.
 */
import type { ListItem } from '../../components/lists/rows/list-item';
import { html } from '../../core/formats/markup.rules';
import type { Family } from '../../core/records/family.model';
import type { LibraryProduct, PriceField } from '../../core/records/product.model';
import { findByField, isSameId } from '../../core/utils/values.rules';
import { productPriceText } from '../../sale/library/products.rules';

/** Where in the folders of the terminal's products somebody stands. */
export interface Folder {
  family?: number | null;
  /**
   * Counts only together with a family; without one the top level is shown.
   */
  subFamily?: number | null;
}

/** A row is a product, or leads to another folder. */
export type FolderRow = ListItem & { opens?: Folder };

interface Source {
  products: readonly LibraryProduct[];
  families: readonly Family[];
  /**
   * Without a price field each product shows "--".
   */
  price?: PriceField | null;
  pictureOf: (product: LibraryProduct) => string;
}

/**
 * The default covers a family that wasn't found or has no sub-families: the result is an empty
 * list.
 */
const shown = <T extends { is_disable_touch?: boolean }>(entries: readonly T[] = []) =>
  entries.filter((entry) => !entry.is_disable_touch);

export function folderRows({ products, families, price, pictureOf }: Source, open: Folder): FolderRow[] {
  if (!open.family)
    return shown(families).map(({ id, description }) => ({
      id: `fam-${id}`,
      title: html`${description}`,
      opens: { family: id },
    }));

  // The family is sought among the shown ones only, so a disabled one yields no sub-families.
  const subFamilies = shown(findByField(shown(families), 'id', open.family)?.sub_families);
  const subFamily = open.subFamily ? findByField(subFamilies, 'id', open.subFamily) : null;
  const rows: FolderRow[] = products
    .filter((product) => isIn(product, open))
    .map((product) => ({
      id: product.code,
      title: html`${product.short_description}`,
      subTitle: html`${product.code}`,
      value: price ? html`${productPriceText(product, price)}` : '--',
      image: pictureOf(product),
    }));
  // Back goes up one level: from { family: 1, subFamily: 11 } to { family: 1 }, and from there to
  // {}, the top.
  return [
    {
      id: 'back',
      title: 'Voltar Atrás',
      icon: 'arrow-back-outline',
      opens: open.subFamily ? { family: open.family } : {},
    },
    ...(subFamilies.length
      ? [{ type: 'header', title: subFamily ? html`Sub-Família: ${subFamily.description}` : 'Sub-Família ?' }]
      : []),
    ...(open.subFamily
      ? []
      : subFamilies.map(({ id, description }) => ({
          id: `sub-${id}`,
          title: html`${description}`,
          opens: { family: open.family, subFamily: id },
        }))),
    { type: 'header', title: 'Produtos:' },
    ...(rows.length ? rows : [{ title: 'Não foram encontrados registos.', align: 'center' }]),
  ];
}

/** A product without a sub-family lies in every folder of its family. */
function isIn(product: LibraryProduct, { family, subFamily }: Folder): boolean {
  // Ids are compared as text because they may be numbers or strings such as "$$1".
  if (!product.id || String(product.id).startsWith('$$')) return false;
  if (product.sub_family_id && (product.family_is_disable_touch || product.sub_family_is_disable_touch))
    return false;
  if (!isSameId(product.family_id, family)) return false;
  // With sub-family 11, a product is listed in { family: 1, subFamily: 11 } but not in { family: 1
  // }, where the row of its sub-family stands for it.
  return !product.sub_family_id || (!!subFamily && isSameId(product.sub_family_id, subFamily));
}
