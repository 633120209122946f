/*
 * Takes a touched, scanned or typed request through to a stored line of the open sale. The request
 * is checked first; a product that came with it and requires no info goes straight to `add`, while
 * the others are looked up in a queue. `add` builds the line and passes it through the questions
 * that apply, each of which hands on a fresh `Adding` with its answer. Only then is stock
 * confirmed for a line that the sale already has, and the line saved in the turn that the page
 * state gives out. A question that rejects stops the request before anything is saved.
 */
import { inject, Injectable } from '@angular/core';
import { isCancelled } from '../../core/cancelled';
import { html } from '../../core/formats/markup.rules';
import { RendersService } from '../../core/formats/renders.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { PriceField, ProductInfo } from '../../core/records/product.model';
import type { DetailOrderMessage, PosSale, SaleDetail } from '../../core/records/sale.model';
import { AuthService } from '../../core/session/auth.service';
import { AudioService } from '../../core/utils/audio.service';
import { getMandatoryDetailOrderMessages } from '../../sale/kitchen/messages.rules';
import { MenuLevelsService } from '../../sale/kitchen/menu-levels.service';
import { OrderMessagesService } from '../../sale/kitchen/order-messages.service';
import { withIdentity } from '../../sale/line-identity.rules';
import { SaleDetailsService } from '../../sale/sale-details.service';
import { InTurn } from '../../sale/store/in-turn';
import { SaleOpeningService } from '../page/sale-opening.service';
import { SalePageState } from '../page/sale-page-state';
import { SalePeripheralsService } from '../page/sale-peripherals.service';
import { LineEditorService } from './line-editor.service';
import { ProductInfoService } from './product-info.service';
import {
  codeOfLine,
  isMenu,
  lineOfProduct,
  type ProductRequest,
  type SellableProduct,
} from './product-line.rules';

/** A product on its way into the sale. */
interface Adding {
  sale: PosSale;
  field: PriceField;
  product: SellableProduct;
  line: SaleDetail;
}

/** Brings touched, scanned and typed products into the open sale, and asks for what they need. */
@Injectable()
export class AddProductService {
  private readonly audio = inject(AudioService);
  private readonly auth = inject(AuthService);
  private readonly details = inject(SaleDetailsService);
  private readonly editor = inject(LineEditorService);
  private readonly info = inject(ProductInfoService);
  private readonly loaders = inject(LoadersService);
  private readonly menus = inject(MenuLevelsService);
  private readonly messages = inject(OrderMessagesService);
  private readonly opening = inject(SaleOpeningService);
  private readonly peripherals = inject(SalePeripheralsService);
  private readonly renders = inject(RendersService);
  private readonly state = inject(SalePageState);

  /**
   * Holds a lookup together with its questions until those before it are done. It is separate from
   * `state.inTurn`, which orders only the saves, so the save inside a lookup doesn't wait for its
   * own turn. Products that need no lookup don't pass here and may overtake those that wait.
   */
  private readonly inTurn = new InTurn();

  async onTouchProductClick(request: ProductRequest): Promise<void> {
    const sale = this.state.sale();
    if (!sale || (this.auth.posUseSalesmanAuthentication && !this.auth.activeSalesmanId))
      return this.opening.gotoTables();
    // Call this once per request: it uses up the preset quantity, even when the request is refused
    // further down. It stands after the check for a sale and a salesman, so that the way to the
    // tables leaves the preset as it was.
    const units = this.unitsWanted(request);
    // Written as a negation so that NaN is refused along with zero and negative quantities; `units
    // <= 0` would let NaN pass.
    if (!(units > 0)) {
      this.audio.tripleErrorBeep();
      return this.loaders.showAlert(
        'Quantidade Inválida!',
        'A quantidade que indicou não é válida. Por favor verifique e tente novamente.',
      );
    }
    const field = request.active_price_line ?? this.state.activePriceLine();
    const { code, product, line_unit_value } = request;
    // A checkout takes no bare code, while elsewhere the lookup below finds its product. A missing
    // price passes the next check, since `Number(undefined)` is NaN and NaN is not below 0.
    const isUnknown = !product && this.state.isCheckout();
    if (!code || !field || isUnknown || Number(line_unit_value) < 0 || product?.code === '')
      return this.refuse('Lançar Código de Produto', 'o produto', code);

    if (product && !product.requires_info) return this.add(sale, code, product, units, field, false);
    // Scanners are quicker than the cloud service: no code is lost, and their questions come one by one.
    await this.inTurn.run('', async () => {
      // A price of 0 is passed on as no price at all.
      const values = { code, base_qty: units, line_unit_value: line_unit_value || undefined };
      // The sale is read again because the request may have waited while others added their lines.
      const info = await this.info.getProductInfo(this.state.sale() ?? sale, values, field);
      // The quantity of the lookup wins unless it is 0 or missing: 1 entered and 0.35 found gives
      // 0.35, 1 entered and none found stays 1.
      await this.add(sale, code, { ...info, requires_info: true }, info.base_qty || units, field, true);
    });
  }

  /** The quantity that was set for the next product counts once. */
  private unitsWanted({ base_qty }: ProductRequest): number {
    // Read before it is reset. A preset of 3 beats the quantity of the request, but 1 can't be
    // told from "nothing set", so then the request counts. A checkout drops the preset and goes by
    // the request.
    const preset = this.state.detailQty();
    this.state.detailQty.set(1);
    if (!this.state.isCheckout() && preset !== 1) return preset;
    // A missing quantity or 0 becomes 1. Text without a digit becomes NaN, which the caller
    // refuses with its alert.
    const text = String(base_qty || 1);
    return /\d/.test(text) ? this.renders.getFloat(base_qty || 1) : NaN;
  }

  private async add(
    sale: PosSale,
    entered: string,
    product: SellableProduct,
    units: number,
    field: PriceField,
    wasAsked: boolean,
  ): Promise<void> {
    if (!product.code) return this.refuse('Lançar Item!', 'item', entered);
    // A menu is entered one at a time, and this is settled before anything is asked.
    if (isMenu(product) && units !== 1) return this.editor.canEditQtyDetailMenuErrorMsg();
    const values = lineOfProduct(codeOfLine(entered, product, wasAsked), product, field, {
      units,
      useLongDescription: this.auth.useLongDescription,
      getFloat: (value) => this.renders.getFloat(value),
    });
    let adding: Adding = { sale, field, product, line: this.details.newPosSaleDetail(values) };
    // One after another, not in parallel: each question starts from the line with the former
    // answers, so the messages, for example, take the quantity that was weighed.
    for (const ask of this.questionsOf(adding)) adding = await ask(adding);
    const { line } = adding;
    // Only the answered line can be compared with those in the sale, so this comes after the
    // questions.
    if (this.isMergedStock(adding)) await this.confirmStock(adding);
    await this.state.inTurn(() => this.save(sale, line));
  }

  /** Each gives the line with its answer; one that is left ends it all. Most products ask nothing. */
  private questionsOf({ product, line, sale }: Adding): ((adding: Adding) => Promise<Adding>)[] {
    // What is asked is decided once, from the line as it was built, and in the order of this list.
    // Conditions that fail leave false, undefined or 0 behind, as an empty list of messages does,
    // and the filter drops them.
    const asksPrice = sale.is_valued && !sale.is_internal_consumption;
    return [
      product.read_weight_from_scale && this.weigh,
      asksPrice && !(line.line_unit_value > 0) && this.askPrice,
      this.state.posUseOrders() && product.messages?.length && this.askMessages,
      line.is_menu && this.askMenu,
    ].filter((ask) => typeof ask === 'function');
  }

  private readonly weigh = async (adding: Adding): Promise<Adding> => {
    const { sale, field } = adding;
    const hasScale = this.auth.terminalHasWeightScale;
    // A positive weight from the scale is taken without a word. Without a scale, or with a reading
    // that is not above 0, the operator types the quantity.
    let { line } = adding;
    const weight = hasScale ? await this.peripherals.readWeightFromScale() : line.base_qty;
    line = { ...line, base_qty: weight };
    if (!hasScale || !(weight > 0)) {
      this.audio.doubleErrorBeep();
      line = { ...line, ...(await this.editor.editDetail(sale, line, { field: 'base_qty', only: true })) };
    }
    if (!line.requires_info) return { ...adding, line };
    // The info was fetched for the quantity entered, so it is confirmed again for the weight. A
    // quantity in the reply replaces the weight unless it is 0.
    const product: ProductInfo = await this.info.confirm(sale, line, field);
    return { ...adding, product, line: { ...line, base_qty: product.base_qty || line.base_qty } };
  };

  private readonly askPrice = async (adding: Adding): Promise<Adding> => {
    const { sale, line } = adding;
    this.audio.doubleErrorBeep();
    const values = await this.editor.editDetail(sale, line, { field: 'line_unit_value', only: true });
    return { ...adding, line: { ...line, ...values } };
  };

  private readonly askMessages = async (adding: Adding): Promise<Adding> => {
    const { product, field } = adding;
    let { line } = adding;
    // Leaving one message skips that message alone and the loop goes on, unlike the other
    // questions, where leaving ends the whole request. Other errors still end it.
    for (const message of getMandatoryDetailOrderMessages(product, true)) {
      try {
        const option = await this.messages.openDetailOrderMessageOptions(line, message, field);
        if (!option) continue;
        const { productId, price } = this.messages.getDetailOrderMessageOptionPrice(option, field);
        const answer: DetailOrderMessage = {
          id: message.id,
          sequence_number: message.sequence_number,
          description: message.description,
          quantity: line.base_qty || 1,
          has_option: message.has_option,
          option_id: option.id,
          option_description: option.description,
          option_value: option.value,
          extraProductId: productId,
          extraProductPrice: price,
          extraProductTotalPrice: 0,
        };
        // A new array each time, so the line that came in keeps its own list and the next message
        // is asked with the answers so far.
        line = { ...line, order_messages: [...(line.order_messages ?? []), answer] };
      } catch (error) {
        // Without an answer the dish goes without the message.
        if (!isCancelled(error)) throw error;
      }
    }
    return { ...adding, line };
  };

  private readonly askMenu = async (adding: Adding): Promise<Adding> => ({
    ...adding,
    line: await this.menus.askDetailMenuLevels(adding.line, adding.field),
  });

  private isMergedStock({ product, line }: Adding): boolean {
    return Boolean(line.requires_info && product.do_stock_management && this.equalLine(line));
  }

  /** There may be enough for these, but not for those in the sale as well. */
  private async confirmStock({ sale, field, line }: Adding): Promise<void> {
    // With 2 in the sale and 1 on its way, 3 are confirmed. The sum lives in a copy only: the line
    // that is saved afterwards still says 1.
    const base_qty = line.base_qty + (this.equalLine(line)?.base_qty ?? 0);
    await this.info.confirm(sale, { ...line, base_qty }, field);
  }

  private equalLine(line: SaleDetail): SaleDetail | undefined {
    // Lines are the same when their hashes are. The search goes through the sale on the page at
    // this moment, and finds nothing when none is open.
    const { hash } = withIdentity(line);
    return this.state.sale()?.details.find((one) => one.hash === hash);
  }

  private async save(sale: PosSale, line: SaleDetail): Promise<void> {
    const saved = await this.details.addPosSaleDetail(sale, line);
    // The stored sale has to be on the page before the line is looked for, as `equalLine` searches
    // there. If it is not shown, nothing is selected or displayed.
    if (!(await this.opening.show(saved))) return;
    this.state.select(withIdentity(line));
    // The display gets the line as the sale holds it, not the one that was handed in.
    const added = this.equalLine(line);
    if (added) this.peripherals.displayNewLine(added);
  }

  /**
   * Reports and returns without throwing, so the caller must end there itself.
   */
  private refuse(action: string, what: string, code: string): void {
    this.audio.tripleErrorBeep();
    this.loaders.handleLoadingMessageError(
      action,
      html`Não foi possível lançar ${what} com código "${code}"`,
    );
  }
}
