import {
  afterRenderEffect,
  ChangeDetectionStrategy,
  Component,
  computed,
  type ElementRef,
  inject,
  input,
  linkedSignal,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { ImagesService } from '../../core/images/images.service';
import type { LibraryProduct, PriceField } from '../../core/records/product.model';
import { Settings } from '../../core/session/settings';
import { widestWord } from '../../core/utils/texts.rules';
import { findByField } from '../../core/utils/values.rules';
import { LibraryService } from '../../sale/library/library.service';
import { pictureOf, productBackground, productPriceText } from '../../sale/library/products.rules';
import { type PageSize, type PagingSettings, productPage } from './product-page.rules';
import { TurnKeyComponent } from './turn-key.component';

/** More rows of a long list are drawn when the finger comes this many screens near its end. */
const AHEAD = 2;

/** The tiles of the open family, a page at a time. */
@Component({
  selector: 'component-sale-touch-products',
  imports: [TurnKeyComponent],
  templateUrl: './sale-touch-products.component.html',
  styleUrl: './sale-touch-products.component.scss',
  host: { '[class.is-fixed]': 'isFixed()', '[style.--page-rows]': 'size().rows' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SaleTouchProductsComponent {
  private readonly settings = inject(Settings);
  private readonly images = inject(ImagesService);
  private readonly library = inject(LibraryService);

  readonly products = input.required<readonly LibraryProduct[]>();
  /** What was opened or searched for: another value starts on the first page, as the same family touched again does. */
  readonly shows = input<unknown>();
  readonly size = input.required<PageSize>();
  readonly paging = input.required<PagingSettings>();
  /** Of products and families without a colour of their own. */
  readonly defaultColor = input('');
  /** The price that the tiles show; none without it. */
  readonly price = input<PriceField | null>(null);
  /** The tiles have a height of their own instead of sharing the screen's. */
  readonly isFixed = input(false);
  readonly productClick = output<string>();

  private readonly limit = computed(() => this.size().limit);
  private readonly offset = linkedSignal<unknown, number>({
    source: () => [this.shows(), this.limit()],
    computation: () => 0,
  });
  readonly page = computed(() => productPage(this.products(), this.offset(), this.size(), this.paging()));
  /** How much of a list that scrolls is drawn: thousands of tiles at once would take seconds. */
  private readonly drawn = linkedSignal<unknown, number>({
    source: this.shows,
    computation: () => this.size().limit * (AHEAD + 1),
  });

  private readonly unloadable = signal<ReadonlySet<string>>(new Set());
  protected readonly tiles = computed(() =>
    (this.paging().scrolls ? this.page().products.slice(0, this.drawn()) : this.page().products).map(
      (product) => ({
        code: product.code,
        text: nameOf(product),
        color:
          productBackground(product, findByField(this.settings.families, 'id', product.family_id)) ||
          this.defaultColor(),
        ...this.imageOf(product),
        price: this.price() && productPriceText(product, this.price()),
      }),
    ),
  );
  /** The names of a page are equally large. A list that scrolls is one page, also where it isn't drawn yet. */
  protected readonly widestWord = computed(() =>
    this.page().products.reduce((widest, product) => Math.max(widest, widestWord(nameOf(product))), 1),
  );

  private readonly list = viewChild<ElementRef<HTMLElement>>('list');

  constructor() {
    // The list of another family would else begin where a finger has left this one.
    afterRenderEffect({
      write: () => {
        this.shows();
        const list = this.list()?.nativeElement;
        if (list) list.scrollTop = 0;
      },
    });
  }

  turn(pages: 1 | -1): void {
    const { offset, canGoBack, canGoOn } = this.page();
    if (pages > 0 ? canGoOn : canGoBack) this.offset.set(Math.max(0, offset + pages * this.size().limit));
  }

  protected drawMore({ target }: Event): void {
    const { scrollTop, scrollHeight, clientHeight } = target as Element;
    if (this.drawn() < this.products().length && scrollHeight - scrollTop < clientHeight * (AHEAD + 1))
      this.drawn.update((count) => count + this.size().limit * AHEAD);
  }

  protected forget(image: string): void {
    this.unloadable.update((images) => new Set(images).add(image));
  }

  private imageOf(product: LibraryProduct) {
    const image = this.addressOf(product);
    return { image, ground: image && `url("${image.replaceAll('"', '%22')}")` };
  }

  private addressOf(product: LibraryProduct): string {
    const reference = pictureOf(product);
    // Waiters' devices that work against the master station can't reach the pictures.
    if (
      !reference ||
      (this.settings.terminalPosUseLayoutTabs && this.settings.terminalPosUseLayoutOrdersOffline)
    )
      return '';
    const image = this.library.photosLibrary().get(reference) ?? this.images.getImagePath(reference);
    return this.unloadable().has(image) ? '' : image;
  }
}

const nameOf = (product: LibraryProduct): string =>
  product.button_description || `${product.requires_info ? '*' : ''}${product.short_description ?? ''}`;
