/*
 * Completes a line before it is stored, by walking a fixed list of questions. Each one judges by
 * the current `Adding` whether it is needed, and its answer is merged before the next one is
 * judged, so the order of the list matters. Before a question is asked, and after one has failed,
 * the salesman who touched the product must still be the active one. A rejection ends the walk and
 * reaches the caller; otherwise the caller gets the completed `Adding` and stores its line itself.
 */
import { inject, Injectable } from '@angular/core';
import { Cancelled, isCancelled } from '../../core/cancelled';
import { html } from '../../core/formats/markup.rules';
import { RendersService } from '../../core/formats/renders.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { PriceField, ProductInfo } from '../../core/records/product.model';
import type { DetailOrderMessage, PosSale, SaleDetail } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { AudioService } from '../../core/utils/audio.service';
import { SaleLaundriesService } from '../../sale/delivery/sale-laundries.service';
import { getMandatoryDetailOrderMessages } from '../../sale/kitchen/messages.rules';
import { MenuLevelsService } from '../../sale/kitchen/menu-levels.service';
import { OrderMessagesService } from '../../sale/kitchen/order-messages.service';
import { SaleOrdersService } from '../../sale/kitchen/sale-orders.service';
import { exactPrice } from '../../sale/library/products.rules';
import { SalePickersService } from '../../sale/pickers/sale-pickers.service';
import { SalePeripheralsService } from '../open-sale/sale-peripherals.service';
import { LineEditorService } from '../line-changes/line-editor.service';
import { ProductInfoService } from '../open-sale/product-info.service';
import { countsSerialNumbers, type SellableProduct } from './product-line.rules';

/** A product on its way into the sale. */
export interface Adding {
  /** Who has touched or scanned it. */
  salesman: number;
  sale: PosSale;
  field: PriceField;
  product: SellableProduct;
  line: SaleDetail;
}

interface Question {
  isNeeded: (adding: Adding) => boolean;
  /**
   * Resolves with just the parts that changed. The merge is shallow, so an answer that touches the
   * line has to return the whole line, not only its new fields.
   */
  ask: (adding: Adding) => Promise<Partial<Adding>>;
}

/**
 * What has to be known before a product can stand in a sale. A question that is left rejects with `Cancelled`, and the
 * product stays out.
 */
@Injectable()
export class ProductQuestionsService {
  private readonly audio = inject(AudioService);
  private readonly settings = inject(Settings);
  private readonly editor = inject(LineEditorService);
  private readonly info = inject(ProductInfoService);
  private readonly laundries = inject(SaleLaundriesService);
  private readonly loaders = inject(LoadersService);
  private readonly menus = inject(MenuLevelsService);
  private readonly messages = inject(OrderMessagesService);
  private readonly orders = inject(SaleOrdersService);
  private readonly peripherals = inject(SalePeripheralsService);
  private readonly pickers = inject(SalePickersService);
  private readonly renders = inject(RendersService);

  /** Most products ask nothing. */
  async answer(adding: Adding): Promise<Adding> {
    let answered = adding;
    for (const { isNeeded, ask } of this.questions) {
      // Judged by `answered`, not by `adding`: weighing may have replaced the product, and then
      // the new one decides which questions follow.
      if (!isNeeded(answered)) continue;
      await this.expectWhoTouched(answered);
      // When a question fails, the salesman is checked before the error goes on, so that a
      // question which broke off because he left is also explained to whoever stands there now.
      const answer = await ask(answered).catch(async (error: unknown) => {
        await this.expectWhoTouched(answered);
        throw error;
      });
      answered = { ...answered, ...answer };
    }
    return answered;
  }

  /** In the order in which the operator is asked. */
  private readonly questions: readonly Question[] = [
    {
      // Comes first because weighing can bring a fresh product and quantity, on which the
      // questions below rely.
      isNeeded: ({ product }) => Boolean(product.read_weight_from_scale),
      ask: (adding) => this.weigh(adding),
    },
    {
      // A sale without values and internal consumption need no price. The negated comparison also
      // catches a price that is undefined or NaN, not just 0.
      isNeeded: ({ sale, line }) =>
        sale.is_valued && !sale.is_internal_consumption && !(line.line_unit_value > 0),
      ask: (adding) => this.askPrice(adding),
    },
    {
      isNeeded: ({ product }) => this.settings.useLaundryOptions && Boolean(product.is_laundry),
      ask: (adding) => this.askHanger(adding),
    },
    { isNeeded: ({ product }) => Boolean(product.has_lots), ask: (adding) => this.askLot(adding) },
    {
      isNeeded: ({ product }) => countsSerialNumbers(product),
      ask: (adding) => this.askSerialNumber(adding),
    },
    {
      isNeeded: ({ product }) => Boolean(product.use_sizes_colors),
      ask: (adding) => this.askVariant(adding),
    },
    {
      // Not whether "Pedir" is offered: a dish that is only ordered when it is paid needs its obligatory notes, too.
      isNeeded: ({ sale, product }) =>
        this.orders.isCookedFor(sale) &&
        !sale.is_pre_payment &&
        getMandatoryDetailOrderMessages(product, true).length > 0,
      ask: (adding) => this.askMessages(adding),
    },
    { isNeeded: ({ line }) => Boolean(line.is_menu), ask: (adding) => this.askMenu(adding) },
  ];

  /** Only he knows the product and its customer. He may be gone: by an answer that came late, or in the middle of a question. */
  private async expectWhoTouched({ salesman, line }: Adding): Promise<void> {
    if (salesman === this.settings.activeSalesmanId) return;
    await this.loaders.refuse(
      'Produto por Lançar!',
      html`<b>${line.short_description}</b> não foi lançado: faltava completar os seus dados quando o vendedor
        saiu. Se for preciso, lance-o de novo.`,
    );
  }

  /**
   * Takes the weight from the scale, or has it typed when there is no scale or its reading is
   * unusable. A line that depends on the cloud service is then confirmed with the weight, not with
   * the quantity it came with.
   */
  private async weigh({ sale, field, line }: Adding): Promise<Partial<Adding>> {
    const hasScale = this.settings.terminalHasWeightScale;
    // Without a scale the line's own quantity is what the editor starts from.
    const weight = hasScale ? await this.peripherals.readWeightFromScale() : line.base_qty;
    let weighed = { ...line, base_qty: weight };
    // An empty plate that trembles weighs nothing that could be sold.
    if (!hasScale || !(this.renders.round2Quantity(weight) > 0)) {
      this.audio.doubleErrorBeep();
      const typed = await this.editor.editDetail(sale, weighed, { field: 'base_qty', only: true });
      weighed = { ...weighed, ...typed };
    }
    // A line that doesn't depend on the service is finished here, and its product stays as it was.
    if (!line.requires_info) return { line: weighed };
    const info = await this.info.confirm(sale, weighed, field);
    // The answer replaces the product for the questions that follow. If it names no quantity, a
    // weight of 0.35 stays 0.35.
    return { product: info, line: { ...weighed, base_qty: info.base_qty || weighed.base_qty } };
  }

  private async askPrice({ sale, line }: Adding): Promise<Partial<Adding>> {
    this.audio.doubleErrorBeep();
    // `only` keeps the editor to the price; what it returns is laid over the line, whose other
    // values stay.
    const price = await this.editor.editDetail(sale, line, { field: 'line_unit_value', only: true });
    return { line: { ...line, ...price } };
  }

  private async askHanger({ line }: Adding): Promise<Partial<Adding>> {
    // With the hanger setting off, the line is just marked as laundry and nobody is asked.
    if (!this.settings.askLaundryHangerInDetails) return { line: { ...line, is_laundry: true } };
    try {
      const hanger_description = await this.laundries.askLaundryHangerDescription();
      // Two shirts on two hangers are never one line.
      const timestamp = line.timestamp || Date.now();
      return { line: { ...line, is_laundry: true, hanger_description, timestamp } };
    } catch (error) {
      // Only a question that was left becomes the hint to fill in the field; other errors pass on
      // unchanged.
      if (!isCancelled(error)) throw error;
      const label = this.settings.hangerDescription;
      return this.loaders.fail(
        `Indicar ${label}`,
        html`Por favor preencha o campo "${label}" e tente novamente.`,
      );
    }
  }

  private async askLot({ product, field, line }: Adding): Promise<Partial<Adding>> {
    const lot_number = await this.pickers.pickerLots(product as ProductInfo, field);
    return { line: { ...line, has_lots: true, lot_number } };
  }

  /**
   * Uses the serial numbers that the service has settled already and opens the picker only when
   * there are none.
   */
  private async askSerialNumber({ product, field, line }: Adding): Promise<Partial<Adding>> {
    const info = product as ProductInfo;
    // Joined with commas, as `hasSerialNumberOf` splits them there again: A1 and A2 become
    // "A1,A2". The price of 0 means that settled numbers leave the line's price alone, while a
    // picked one with a price above 0 replaces it.
    const known = info.serial_numbers?.length
      ? { value: info.serial_numbers.join(','), text: info._serial_numbers?.join(',') || '--', price: 0 }
      : await this.pickers.pickerSerialNumbers(info, field);
    // A choice without a value counts as a question that was left, so no line gets in without its
    // serial number.
    if (!known.value) throw new Cancelled();
    return {
      line: {
        ...line,
        use_serial_number: true,
        serial_number: String(known.value),
        _serial_number: known.text,
        ...(known.price > 0 && { line_unit_value: known.price }),
      },
    };
  }

  /**
   * Size and colour have to be known both for the picker to be skipped; with only one of them it
   * still opens.
   */
  private async askVariant({ product, field, line }: Adding): Promise<Partial<Adding>> {
    const info = product as ProductInfo;
    const chosen =
      info.size && info.color
        ? {
            price: exactPrice(info, field, (text) => this.renders.readAmount(text)),
            size_id: info.size,
            size_description: info._size,
            color_id: info.color,
            color_description: info._color,
          }
        : await this.pickers.pickerSizesColors(info, field);
    // Unlike with serial numbers, a price of 0 replaces the line's price here; only null or
    // undefined keeps it.
    return {
      line: {
        ...line,
        use_sizes_colors: true,
        size: chosen.size_id,
        _size: chosen.size_description,
        color: chosen.color_id,
        _color: chosen.color_description,
        ...(chosen.price != null && { line_unit_value: chosen.price }),
      },
    };
  }

  /**
   * Asks for the obligatory messages one after another and collects those that were answered.
   */
  private async askMessages({ product, field, line }: Adding): Promise<Partial<Adding>> {
    const answers: DetailOrderMessage[] = [];
    for (const message of getMandatoryDetailOrderMessages(product, true)) {
      // Without an answer the dish goes without the message.
      const option = await this.messages
        .openDetailOrderMessageOptions(line, message, field)
        .catch((error: unknown) => {
          // Leaving one message skips just that one; the rest are still asked. Another error ends
          // the whole question.
          if (isCancelled(error)) return null;
          throw error;
        });
      if (!option) continue;
      const extra = this.messages.getDetailOrderMessageOptionPrice(option, field);
      // The message counts for as many units as the line has: 2 dishes give a quantity of 2, and a
      // line without a quantity gives 1.
      answers.push({
        id: message.id,
        sequence_number: message.sequence_number,
        description: message.description,
        quantity: line.base_qty || 1,
        has_option: message.has_option,
        option_id: option.id,
        option_description: option.description,
        option_value: option.value,
        extraProductId: extra.productId,
        extraProductPrice: extra.price,
        extraProductTotalPrice: 0,
      });
    }
    // With no answers the line isn't touched, so it gets no empty list of messages.
    return answers.length ? { line: { ...line, order_messages: answers } } : {};
  }

  /**
   * Works on the line as the earlier questions left it, since it comes last, and takes the line
   * that the menu levels return in its place.
   */
  private async askMenu({ field, line }: Adding): Promise<Partial<Adding>> {
    return { line: await this.menus.askDetailMenuLevels(line, field) };
  }
}
