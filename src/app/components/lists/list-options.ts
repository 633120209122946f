import type { Subject } from 'rxjs';
import type { ExtraButton, ExtraKeys } from '../chrome/extra-keys';
import type { PageHeaderOptions } from '../chrome/page-header-options';
import type {
  ColorName,
  ListDialogAction,
  ListFilter,
  ListItem,
  ListOrderBy,
  ListReset,
  ListRow,
} from './rows/list-item';

/** Rows of a list endpoint of the cloud service, asked for page by page. */
export interface ListEndpoint<Row> {
  /** The full address, with or without a query. */
  url: string;
  /** How a record is drawn. One without a title is left out. */
  row: (record: Row) => ListItem;
  /** Where the reply holds its rows ("results") and how many there are on all pages ("count_total"). */
  itemsKey?: string;
  countKey?: string;
  filters?: readonly ListFilter[];
  /** Every filter is a row of keys, which may scroll sideways. */
  filtersUseSegment?: boolean | 'scrollable';
  orderBy?: readonly ListOrderBy[];
  orderDirection?: 'asc' | 'desc';
  /** A heading for each value of the first key of `orderBy`; a name: only while that is the key. */
  groupBy?: boolean | string;
  groupByLetter?: boolean;
  /** A heading above all rows. */
  header?: { title: string; subTitle?: string };
}

/** Rows in memory that are shown a few at a time. */
export interface ListPagination {
  /** How many more are shown each time (25). */
  limit?: number;
  orderBy?: string;
  orderDirection?: 'asc' | 'desc';
  /** A heading for each first letter of `orderBy`. */
  useHeaders?: boolean;
}

/** Tells above the rows what they are about. */
export interface ListCard {
  header?: string;
  headerColor?: ColorName;
  subHeader?: string;
  icon?: string;
  title?: string;
  subTitle?: string;
  badgeTitle?: string;
  badgeColor?: ColorName;
  alignCenter?: boolean;
}

/**
 * Everything that a list can show and offer. Only what is given is there.
 * `Row` is the record of the endpoint, or the row in memory, that a touch hands back.
 */
export interface ListOptions<Row extends object = ListRow> extends PageHeaderOptions, ExtraKeys {
  /** Without it, the page around the list has a header of its own. */
  usePageHeader?: boolean;
  /** The list is the body of a page: nothing closes it. */
  isRoute?: boolean;
  /** A round "add" key at the bottom right does the same as the header's button. */
  useButtonFab?: boolean;

  hideSearch?: boolean;
  searchPlaceholder?: string;
  searchTerm?: string;

  /** Rows in memory. */
  items?: readonly ListItem[];
  pagination?: ListPagination;
  endpoint?: ListEndpoint<Row>;
  /** The host keeps it and sends on it to have the list load again where it stands, or show other rows. */
  onReset?: Subject<ListReset>;

  lines?: 'inset' | 'full' | 'none';
  useBold?: boolean;
  useStriped?: boolean;
  useColumns?: boolean;
  /** The rows look as if they could be touched (true). */
  tappable?: boolean;
  /** An arrow at the end of the rows that can be touched, where others only inform. */
  useDetail?: boolean;
  contentBackground?: ColorName;

  card?: ListCard;
  /** The figure that matters now: it stays below the rows, however far they are scrolled. */
  readout?: { title: string; value: string };
  actions?: readonly ListDialogAction[];
  /** Their keys stay in sight, however far the rows are scrolled. */
  actionsStay?: boolean;
  /** Unlike those of the first one, its help texts are markup. */
  extraSecondaryButton?: ExtraButton;
  mainButton?: { title?: string; icon?: string; color?: ColorName };
  hideScroller?: boolean;
}
