/*
 * Offers three ways to a product: a text search that gives ids, a list read from the cloud
 * service, and a walk through the families of the terminal's own library. Both dialogs end in a
 * promise for the choice, but of different shape: the event of a list row, or a product code with
 * the folder it was found in. The service itself keeps no state between calls; the folder on show
 * lives inside one call of `selectFromProductsLibrary`.
 */
import { inject, Injectable } from '@angular/core';
import { Subject } from 'rxjs';
import type { ListItemEvent, ListReset } from '../../components/lists/rows/list-item';
import { ListsService } from '../../components/lists/lists.service';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import { html } from '../../core/formats/markup.rules';
import { ImagesService } from '../../core/images/images.service';
import { dialogAnswer } from '../../core/overlays/dialog-answer';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { PriceField, ProductRow } from '../../core/records/product.model';
import { Settings } from '../../core/session/settings';
import { LibraryService } from '../../sale/library/library.service';
import { pictureOf } from '../../sale/library/products.rules';
import { type Folder, type FolderRow, folderRows } from './library-folders.rules';

interface LibraryChoice {
  /** The product's code. */
  item: string;
  /**
   * Taken from the folder that was open at the touch, not from the product's record; null where
   * that folder names no family or sub-family.
   */
  family_id: number | null;
  sub_family_id: number | null;
}

/**
 * The family has to come first: the list is grouped by `family_id`, and this order keeps the
 * products of one family together, sorted by description within it.
 */
const BY_FAMILY = 'family_id,short_description';

/** Finds products: on the cloud service, or among those that the terminal has itself. */
@Injectable({ providedIn: 'root' })
export class ProductsService {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly images = inject(ImagesService);
  private readonly library = inject(LibraryService);
  private readonly lists = inject(ListsService);
  private readonly loaders = inject(LoadersService);
  private readonly settings = inject(Settings);

  /** The ids of the products that a text finds; a single character finds none. */
  async getProducts(priceLineId: number | null | undefined, search: string): Promise<number[]> {
    // Ends before a request is sent, so a caller may pass on what is being typed from the first
    // key.
    if (search.length < 2) return [];
    try {
      const { results } = await this.apiRoutes.getProducts(priceLineId ?? undefined, search);
      // `Number` also accepts ids that arrive as text. A reply without `results` counts as nothing
      // found.
      return (results ?? []).map(({ id }) => Number(id));
    } catch (error) {
      // Reported here and then thrown again: the caller can tell a failure from an empty result
      // and has no need to report it itself.
      this.loaders.handleLoadingMessageError('Pesquisar Produtos', error);
      throw error;
    }
  }

  /** All products of the company, with their stock; rejects with `Cancelled` when the operator chooses none. */
  openProductsModal(isTaxIncluded = true, priceLineId?: number | null): Promise<ListItemEvent<ProductRow>> {
    // A family without a description still becomes an option, with an empty text. The number of
    // families also decides how the filter is laid out: three or more make it 'scrollable'.
    const families = this.settings.families.map(({ id, description }) => ({
      value: id,
      text: description ?? '',
    }));
    // Opens in the order that the terminal's settings give. Without one it goes by family, and any
    // direction other than 'desc' counts as ascending.
    return this.lists.pick<ProductRow>({
      title: 'Lista de Produtos',
      searchPlaceholder: 'Pesquise por Código, Descrição, ...',
      endpoint: {
        url: this.apiRoutes.getProductsUrl(priceLineId ?? undefined),
        header: { title: 'Produtos', subTitle: `Preço ${isTaxIncluded ? 'c/IVA' : 's/IVA'}` },
        // Uses the same `isTaxIncluded` as the header, so that 'c/IVA' or 's/IVA' stays true of
        // the prices below it.
        row: (product) => this.productRow(product, isTaxIncluded),
        filters: [
          {
            id: 'family',
            label: 'Família',
            segment: true,
            options: [{ value: '', text: 'Todas' }, ...families],
          },
        ],
        filtersUseSegment: families.length > 2 ? 'scrollable' : true,
        orderBy: [
          {
            model: this.settings.terminalMobileProductsOrdering || BY_FAMILY,
            label: 'Ordenar por',
            options: [
              { value: 'code', text: 'Código' },
              { value: 'short_description', text: 'Descrição' },
              { value: BY_FAMILY, text: 'Família' },
            ],
          },
        ],
        orderDirection: this.settings.terminalMobileProductsOrderingDir === 'desc' ? 'desc' : 'asc',
        groupBy: 'family_id',
      },
    });
  }

  /** The terminal's own products by families and sub-families: needs no connection to the cloud service. */
  selectFromProductsLibrary(price?: PriceField | null, open: Folder = {}): Promise<LibraryChoice> {
    // Builds the rows of one folder from the library and the settings at each call, so a change in
    // either shows at the next step into a folder.
    const rows = (folder: Folder): FolderRow[] =>
      folderRows(
        {
          products: this.library.library(),
          families: this.settings.families,
          price,
          pictureOf: (product) => this.images.getImagePath(pictureOf(product)),
        },
        folder,
      );
    // Carries new rows into the list while it stays open, so that moving between folders doesn't
    // end the dialog.
    const onReset = new Subject<ListReset>();
    // Remembered beside the rows because the answer has to say where the product was touched.
    let folder = open;
    return dialogAnswer<LibraryChoice>(
      (answer) =>
        this.lists.open<FolderRow>({
          title: 'Seleccione um Produto:',
          items: rows(folder),
          onReset,
          // A row with `opens` leads to a folder, any other is a product and ends the dialog. From
          // `{}`, touching a row that opens `{ family: 3 }` replaces the rows; touching CAFE there
          // answers with item 'CAFE', `family_id` 3 and `sub_family_id` null.
          itemClick: ({ item, _item }) => {
            if (!_item.opens)
              return answer({
                item: String(item),
                family_id: folder.family ?? null,
                sub_family_id: folder.subFamily ?? null,
              });
            folder = _item.opens;
            onReset.next(rows(folder));
          },
        }),
      { atOnce: true },
    );
  }

  private productRow(product: ProductRow, isTaxIncluded: boolean) {
    const { id, code, short_description, physical_qty = 0, unit_price_raw = 0 } = product;
    // Only the text to show. Whether there is a price at all is decided by `unit_price_raw`: 0 or
    // missing gives 'Sem Preço', with or without tax.
    const price = isTaxIncluded ? product.unit_price_tax_inc : product.unit_price;
    // The thumbnail goes first, then the library's photo for the same path; if both are missing,
    // `image` falls back on the path itself.
    const picture = product.thumbnail || this.library.photosLibrary().get(product.photo_image_path ?? '');
    return {
      id,
      title: code ? html`${code}: ${short_description}` : html`${short_description}`,
      subTitle: html`Em Stock ${physical_qty}`,
      subTitleColor: physical_qty <= 0 ? 'danger' : 'secondary',
      value: unit_price_raw > 0 ? html`${price}` : 'Sem Preço',
      image: picture || product.photo_image_path,
      photo_image_path: product.photo_image_path,
    };
  }
}
