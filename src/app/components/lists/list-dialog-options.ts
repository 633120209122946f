/*
 * Declares the inputs of the list dialog, with defaults, for a component to inherit; it loads and
 * draws nothing itself. Options for rows from an endpoint stand beside options for rows in memory.
 * The computed signals at the end gather related inputs into the objects that the list's rules
 * take, and being protected they are for the subclass, not for the host. A new option that belongs
 * to one of those objects has to be read inside its computed, or the rules would never see it.
 */
import { computed, Directive, input } from '@angular/core';
import type { Subject } from 'rxjs';
import { FrameOptions } from '../chrome/frame-options';
import type { ListGrouping } from './list-groups.rules';
import type { ColorName, ListDialogAction, ListFilter, ListItem, ListOrderBy, ListReset } from './list-item';
import type { RowMapping, RowValue } from './list-mapping.rules';
import type { LocalPaging } from './local-list';

/** Everything that a host can set on the list dialog. */
@Directive()
export abstract class ListDialogOptions extends FrameOptions {
  // Header
  readonly usePageHeader = input(true);
  readonly titleColor = input<ColorName>('');
  readonly subTitleColor = input<ColorName>('white');
  readonly useDismiss = input(true);
  readonly useHome = input(false);
  readonly useButton = input(false);
  readonly buttonIcon = input('ellipsis-horizontal-outline');
  readonly buttonText = input('');
  readonly buttonColor = input<ColorName>('white');
  readonly buttonFill = input<'clear' | 'solid' | 'outline'>('clear');
  readonly buttonDisabled = input(false);
  /** A round "add" button at the bottom right does the same as the header's button. */
  readonly useButtonFab = input(false);
  /** Embedded as the body of a page. */
  readonly isRoute = input(false);

  // Search
  readonly hideSearch = input(false);
  readonly searchPlaceholder = input('Pesquise por Palavra');
  readonly searchTerm = input('');

  // Rows of a list endpoint, page by page
  readonly useSearch = input(false);
  readonly searchUrl = input('');
  readonly searchItemsKey = input('results');
  readonly searchItemsCountKey = input('count_total');
  /**
   * The keys from here to `searchItemsExtraKeys` all go into `rowMapping`. Title and id start with
   * a key of their own, 'description' and 'id'; the others start out empty, so a host names only
   * what its rows have besides.
   */
  readonly searchItemsTitleKey = input<RowValue>('description');
  readonly searchItemsSubTitleKey = input<RowValue>('');
  readonly searchItemsIdKey = input<RowValue>('id');
  readonly searchItemsIconKey = input<RowValue>('');
  readonly searchItemsValueKey = input<RowValue>('');
  readonly searchItemsBadgeKey = input<RowValue>('');
  readonly searchItemsBadgeColorKey = input<RowValue>('');
  readonly searchItemsImageKey = input<RowValue>('');
  readonly searchItemsUrlKey = input<RowValue>('');
  readonly searchItemsColumnsKey = input<RowValue>('');
  /** Keys of the endpoint's row that the list's row keeps, for whoever is told of a touch. */
  readonly searchItemsExtraKeys = input<readonly string[]>([]);
  /**
   * Goes into `rowMapping` together with `itemActionIcon`; each is handed over as it is, so
   * setting the icon doesn't switch this on.
   */
  readonly useItemAction = input(false);
  readonly itemActionIcon = input('');
  readonly useSearchItemHeader = input(false);
  readonly searchItemHeaderTitle = input('');
  readonly searchItemHeaderSubTitle = input('');
  readonly searchItemsFilters = input<readonly ListFilter[]>([]);
  readonly searchItemsFiltersUseSegment = input(false);
  readonly searchItemsFiltersUseSegmentScroll = input(false);
  readonly searchItemsOrderBy = input<readonly ListOrderBy[]>([]);
  /**
   * Not part of `grouping`, which takes the order but not its direction; whoever needs both has to
   * read this one too.
   */
  readonly searchItemsOrderDirection = input('asc');
  /**
   * Takes a switch or a text, and both reach `grouping` unchanged, so whoever reads `groupBy` has
   * to tell `true` from a string.
   */
  readonly searchItemsGroupBy = input<boolean | string>(false);
  readonly searchItemsGroupByLetter = input(false);

  // Rows in memory
  readonly items = input<readonly ListItem[]>([]);
  /**
   * Decides whether `paging` exists at all. While it is off, the limit, order, direction and
   * headers below have no effect on `paging`, whatever the host sets.
   */
  readonly usePagination = input(false);
  /**
   * The rows themselves are not in `paging`, which says only how they are to be cut and sorted.
   */
  readonly all = input<readonly ListItem[]>([]);
  readonly paginationLimit = input(25);
  readonly paginationOrderBy = input('');
  readonly paginationOrderByDirection = input('asc');
  /**
   * The counterpart for rows in memory of `searchItemsGroupByLetter`, which goes into `grouping`
   * instead; neither sets the other.
   */
  readonly paginationUseHeaders = input(false);

  // Look of the list
  readonly lines = input<'inset' | 'full' | 'none'>('inset');
  readonly useBold = input(false);
  readonly useStriped = input(false);
  /**
   * More than a matter of looks: it is also part of `rowMapping`, so a change makes a new mapping,
   * while the other options of this group leave the mapping as it is.
   */
  readonly useColumns = input(false);
  readonly tappable = input(true);
  readonly contentBackground = input<ColorName>('');

  // Above the list
  readonly useCard = input(false);
  readonly cardAlignCenter = input(false);
  readonly cardIcon = input('');
  readonly cardHeader = input('');
  readonly cardHeaderColor = input<ColorName>('');
  readonly cardSubHeader = input('');
  readonly cardTitle = input('');
  readonly cardSubTitle = input('');
  readonly cardDescription = input('');
  readonly cardBadgeTitle = input('');
  readonly cardBadgeColor = input<ColorName>('');
  readonly useActions = input(false);
  readonly actions = input<readonly ListDialogAction[]>([]);

  // Below the list
  readonly toggleOn = input(false);
  readonly useExtraSecondaryButton = input(false);
  readonly extraSecondaryButtonText = input('');
  /** Markup, like its followers. */
  readonly extraSecondaryButtonHelpText = input('');
  readonly extraSecondaryButtonHelpText2 = input('');
  readonly extraSecondaryButtonHelpText3 = input('');
  readonly extraSecondaryButtonHelpText4 = input('');
  readonly extraSecondaryButtonIcon = input('');
  readonly extraSecondaryButtonColor = input<ColorName>('light');

  // Footer
  readonly useMainButton = input(false);
  readonly mainButtonTitle = input('Novo');
  readonly mainButtonIcon = input('add-outline');
  readonly mainButtonColor = input<ColorName>('success');
  readonly hideScroller = input(false);

  /** The host keeps it and sends on it to have the dialog load again. */
  readonly onReset = input<Subject<ListReset> | null>(null);

  // Accepted; the theme decides.
  readonly background = input<ColorName>('light');
  readonly mainButtonExpand = input('block');

  // These options as the rules of the list take them
  protected readonly rowMapping = computed<RowMapping>(() => ({
    title: this.searchItemsTitleKey(),
    subTitle: this.searchItemsSubTitleKey(),
    id: this.searchItemsIdKey(),
    icon: this.searchItemsIconKey(),
    value: this.searchItemsValueKey(),
    badge: this.searchItemsBadgeKey(),
    badgeColor: this.searchItemsBadgeColorKey(),
    image: this.searchItemsImageKey(),
    url: this.searchItemsUrlKey(),
    columns: this.searchItemsColumnsKey(),
    extraKeys: this.searchItemsExtraKeys(),
    useColumns: this.useColumns(),
    useItemAction: this.useItemAction(),
    itemActionIcon: this.itemActionIcon(),
  }));
  /**
   * Each of these objects is made anew only after an input that it reads has changed. Setting
   * `searchItemsGroupByLetter` gives a new object here and leaves `rowMapping` and `paging` the
   * same, so what depends on those doesn't run again.
   */
  protected readonly grouping = computed<ListGrouping>(() => ({
    groupBy: this.searchItemsGroupBy(),
    orderBy: this.searchItemsOrderBy(),
    byLetter: this.searchItemsGroupByLetter(),
  }));
  /**
   * Null stands for no paging, so a reader has to check for it first. With `usePagination` alone
   * set, the result is a step of 25, an empty `orderBy`, the direction 'asc' and no headers. While
   * it is off, the other inputs aren't even read, and changing them recomputes nothing.
   */
  protected readonly paging = computed<LocalPaging | null>(() =>
    this.usePagination()
      ? {
          step: this.paginationLimit(),
          orderBy: this.paginationOrderBy(),
          direction: this.paginationOrderByDirection(),
          useHeaders: this.paginationUseHeaders(),
        }
      : null,
  );
}
