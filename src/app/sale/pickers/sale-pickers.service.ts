/*
 * Asks the operator which lot, serial number or variant of a product is sold, and returns it with
 * its price where it may have one of its own. The three public methods differ in their rows and
 * results; each goes through `pick`, which shows the list and gives back the chosen record. Row
 * prices and returned prices both come from `priceOf`, so what the operator sees is what the line
 * gets.
 */
import { inject, Injectable } from '@angular/core';
import { ItemsService } from '../../components/lists/sources/items.service';
import type { ListRow } from '../../components/lists/rows/list-item';
import { ListsService } from '../../components/lists/lists.service';
import { escapeHtml, html } from '../../core/formats/markup.rules';
import { RendersService } from '../../core/formats/renders.service';
import type { PriceField, ProductInfo, ProductPrices } from '../../core/records/product.model';
import { exactPrice } from '../library/products.rules';

/**
 * Prices may come as numbers or as formatted text, which is why they pass through `priceOf` before
 * anything is done with them.
 */
type Stocked = { stock?: number } & ProductPrices<number | string>;

interface ChosenSerial {
  value: string;
  /** The number as it is read. */
  text: string;
  /** 0 when it costs what the product does. */
  price: number;
}
interface ChosenVariant {
  size_id: number;
  size_description: string;
  color_id: number;
  color_description: string;
  /** Absent where the variant costs what the product does. */
  price?: number | null;
}

/** Which of a product's goods are sold. Each question rejects with `Cancelled` when the operator leaves it. */
@Injectable({ providedIn: 'root' })
export class SalePickersService {
  private readonly items = inject(ItemsService);
  private readonly lists = inject(ListsService);
  private readonly renders = inject(RendersService);

  /**
   * Gives the lot's value alone: a price shown in its row is for information and doesn't reach the
   * caller. Without `lots` the list holds just its heading.
   */
  async pickerLots({ lots = [] }: ProductInfo, priceField: PriceField): Promise<string> {
    const lot = await this.pick(lots, {
      title: 'Indique o Lote:',
      heading: 'Lote',
      // Row titles are markup, so texts from the record are escaped here; in the variants' titles
      // the `html` tag does it.
      row: (one) => ({ id: one.value, title: escapeHtml(one.value), ...this.stockOf(one, priceField) }),
    });
    return lot.value;
  }

  async pickerSerialNumbers({ serials = [] }: ProductInfo, priceField: PriceField): Promise<ChosenSerial> {
    const serial = await this.pick(serials, {
      title: 'Indique o Nº de Série:',
      heading: 'Nº de Série',
      row: (one) => ({ id: one.value, title: escapeHtml(one.text), ...this.stockOf(one, priceField) }),
    });
    // Null, for a serial number without a price of its own, becomes 0 here, while
    // `pickerSizesColors` passes null on. Callers have to test for the one or the other.
    return { value: serial.value, text: serial.text ?? '', price: this.priceOf(serial, priceField) ?? 0 };
  }

  async pickerSizesColors({ colors = [] }: ProductInfo, priceField: PriceField): Promise<ChosenVariant> {
    const variant = await this.pick(colors, {
      title: 'Indique a Cor e Tamanho:',
      heading: 'Tamanho / Cor',
      // `value` identifies the row only; the result carries the separate ids of size and colour.
      row: (one) => ({
        id: one.value,
        title: html`<b>Tamanho:</b> ${one._size} - <b>Cor:</b> ${one._color}`,
        ...this.stockOf(one, priceField, { showsNothing: true }),
      }),
    });
    return {
      size_id: variant.size,
      size_description: variant._size ?? '',
      color_id: variant.color,
      color_description: variant._color ?? '',
      price: this.priceOf(variant, priceField),
    };
  }

  /**
   * The price in the field that the caller asks for, or null when the entry has none. Text is read
   * by the till's number format, so '1.650 $' gives 1650 where money has no decimals.
   */
  private priceOf(prices: ProductPrices<number | string>, priceField: PriceField): number | null {
    return exactPrice(prices, priceField, (text) => this.renders.readAmount(text));
  }

  /**
   * Shows the entries under a heading row and resolves with the chosen one. A rejection of the
   * list passes through untouched, so callers get no result to work with when the operator leaves.
   */
  private async pick<One extends object>(
    entries: readonly One[],
    { title, heading, row }: { title: string; heading: string; row: (one: One) => ListRow },
  ): Promise<One> {
    // Each row carries its whole record as `entry`, because the id and title alone would not give
    // the caller sizes, colours or prices.
    const { _item } = await this.lists.pick({
      title,
      items: [
        { type: 'header', title: heading, subTitle: 'Em Stock' },
        ...entries.map((entry) => ({ ...row(entry), entry })),
      ],
    });
    return _item['entry'] as One;
  }

  /** Variants show a price or stock of 0 as such; for the others it means that nobody knows. */
  private stockOf(entry: Stocked, priceField: PriceField, { showsNothing = false } = {}) {
    // A missing price becomes 0 and from here on looks like a price of 0.
    const price = this.priceOf(entry, priceField) ?? 0;
    const stock = this.renders.getFloat(entry.stock);
    // With a stock of 0 a lot shows '--' and a variant the formatted zero; a stock of 3 is shown
    // formatted for both.
    const text = (value: number, known: string) => (value || showsNothing ? known : '--');
    return {
      subTitle: this.items.getItemSubTitle({
        line1Label: 'Preço',
        line1: text(price, this.renders.renderFormatCurrency(price)),
      }),
      value: text(stock, this.renders.renderFormatQuantity(stock)),
    };
  }
}
