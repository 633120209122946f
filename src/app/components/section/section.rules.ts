import type { MenuContext } from '../menus/menu.rules';

/** A line of a section's side menu: an entry, or a heading between them. */
export interface SectionItem<Facts = unknown> {
  /** The last part of its page's address. Without one it is a heading. */
  id?: string;
  title: string | ((context: MenuContext) => string);
  icon?: string;
  /** Colour name; none as a rule. */
  color?: string;
  /** Always offered without it. */
  when?: (context: MenuContext, facts: Facts) => boolean;
  /** Further addresses that its page shows: "session-12" is looked up in the history. */
  covers?: (address: string) => boolean;
  /** Its page can be reached, though no key leads there. */
  isHidden?: boolean;
  /** Done at a touch instead of opening a page, such as signing out. It may `inject`. */
  act?: () => unknown;
}

/** One that is drawn. */
export interface SectionKey {
  id?: string;
  title: string;
  icon?: string;
  color?: string;
  active: boolean;
}

/** Where nothing of a section may be seen, this address says so. */
export const NO_PERMISSIONS = 'no_permissions';

export function offeredItems<Facts>(
  menu: readonly SectionItem<Facts>[],
  context: MenuContext,
  facts: Facts,
): SectionItem<Facts>[] {
  return menu.filter(({ when }) => !when || when(context, facts));
}

const leadsTo = (address: string) => (item: SectionItem<never>) =>
  !item.act && (item.id === address || !!item.covers?.(address));

/** The keys and headings to draw, with the one marked that the address belongs to. */
export function sectionKeys(
  offered: readonly SectionItem<never>[],
  context: MenuContext,
  address: string,
): SectionKey[] {
  return offered
    .filter(({ isHidden }) => !isHidden)
    .map((item) => ({
      id: item.id,
      title: typeof item.title === 'string' ? item.title : item.title(context),
      icon: item.icon,
      color: item.color,
      active: leadsTo(address)(item),
    }));
}

/**
 * The address to go to instead of one that isn't offered, or the same where it may stand. `start` names the pages to
 * begin with, of which the first that is offered counts; without it, that is the first of all.
 */
export function allowedAddress(
  address: string,
  offered: readonly SectionItem<never>[],
  start?: readonly string[],
): string {
  if (offered.some(leadsTo(address))) return address;
  const pages = offered.filter(({ id, act }) => id && !act).map(({ id }) => id!);
  return (start ?? pages).find((id) => pages.includes(id)) ?? NO_PERMISSIONS;
}
