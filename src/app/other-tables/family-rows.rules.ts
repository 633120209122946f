/*
 * Builds the rows of the families table from the families and the products of the terminal. The
 * products are first counted once by family and once by sub-family; each family then becomes a
 * row, followed by the rows of its sub-families. All rows pass through the same inner function,
 * which decides on colour, badge and key, so both kinds follow the same rules.
 */
import type { ListItem, ListRow } from '../components/lists/rows/list-item';
import { html } from '../core/formats/markup.rules';
import type { Family, SubFamily } from '../core/records/family.model';
import type { LibraryProduct } from '../core/records/product.model';

/** "Bebidas (B01)" */
export const familyTitle = ({ description, code }: SubFamily): string =>
  code ? html`${description} (${code})` : html`${description}`;

export interface FamilyRow extends ListRow {
  /**
   * Carries a prefix, as in "fam-1" and "sub-1", because a family and a sub-family may have the
   * same number. The number itself is in `record`.
   */
  id: string;
  kind: 'family' | 'sub_family';
  /**
   * For a sub-family this is a copy in which the colour and the hidden mark may come from its
   * family, so it is not to be sent back as the sub-family's own data.
   */
  record: SubFamily;
}

const HEADING = 'Famílias:<span class="text-regular text-muted ml-10">↳ Sub-Famílias:</span>';

interface Facts {
  /** Those of this terminal. */
  products: readonly LibraryProduct[];
  /** Whoever may change them moves products, too. */
  mayMove: Record<FamilyRow['kind'], boolean>;
  isWeb: boolean;
}

/** All families, each followed by its sub-families, with the key to the products of each. */
export function familyRows(families: readonly Family[], facts: Facts): (ListItem | FamilyRow)[] {
  const inFamilies = counted(facts.products, 'family_id');
  const inSubFamilies = counted(facts.products, 'sub_family_id');
  // The count is undefined where no product belongs to the record, and then becomes 0. The id
  // stands after `look`, so that no look can replace it. A hidden record gets the badge instead of
  // the key, whatever the rights.
  const row = (kind: FamilyRow['kind'], record: SubFamily, count = 0, look: ListItem): FamilyRow => {
    const isHidden = !!record.is_disable_touch;
    return {
      kind,
      record,
      title: familyTitle(record),
      ...(facts.isWeb && {
        badge2: 'Cor Fundo',
        badge2Color: record.background || 'secondary',
        badge2Corner: true,
      }),
      ...(isHidden && { badge: 'Não Mostrar em POS', badgeColor: 'danger', titleColor: 'medium' }),
      ...(facts.mayMove[kind] &&
        !isHidden && {
          action: true,
          actionSlot: 'end',
          actionText: `${count} ${count === 1 ? 'Item' : 'Items'}`,
        }),
      ...look,
      id: `${kind === 'family' ? 'fam' : 'sub'}-${record.id}`,
    };
  };
  // A sub-family without a colour takes its family's: '' under 'info' gives 'info', and
  // 'secondary' stands in only if both are empty. It is hidden if either of the two is. Where
  // `has_subfamilies` is false, any that are listed are left out.
  const rows = families.flatMap((family) => [
    row('family', family, inFamilies.get(family.id), {
      icon: family.has_subfamilies ? 'folder-open-outline' : 'folder-outline',
    }),
    ...(family.has_subfamilies ? (family.sub_families ?? []) : []).map((subFamily) =>
      row(
        'sub_family',
        {
          ...subFamily,
          background: subFamily.background || family.background,
          is_disable_touch: family.is_disable_touch || subFamily.is_disable_touch,
        },
        inSubFamilies.get(subFamily.id),
        { icon: 'return-down-forward-outline', tab: true },
      ),
    ),
  ]);
  return [{ type: 'header', title: HEADING }, ...rows];
}

function counted(
  products: readonly LibraryProduct[],
  by: 'family_id' | 'sub_family_id',
): Map<number, number> {
  const counts = new Map<number, number>();
  // Products without an id here are not counted. `Number` lets "3" and 3 fall under one key, which
  // must be a number, as the look-ups use the record's numeric id.
  for (const { [by]: id } of products) if (id) counts.set(Number(id), (counts.get(Number(id)) ?? 0) + 1);
  return counts;
}
