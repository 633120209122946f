/*
 * Asks the operator for the notes that go to the kitchen with a line and tells what they cost.
 * Prices are worked out by the message rules, to which this service lends the library as the place
 * to look up products; the same prices are then written beside the options of a question. Answers
 * are returned and not stored: the caller gets an option, a text or a new copy of the line and has
 * to keep it.
 */
import { inject, Injectable } from '@angular/core';
import { FormsService } from '../../components/forms/forms.service';
import { NumpadService } from '../../components/numpad/numpad.service';
import { SelectorsService } from '../../components/pickers/selectors.service';
import { Cancelled, isCancelled } from '../../core/cancelled';
import { html } from '../../core/formats/markup.rules';
import { RendersService } from '../../core/formats/renders.service';
import { PlatformService } from '../../core/platform/platform.service';
import type { OrderMessage, OrderMessageOption } from '../../core/records/order-message.model';
import type { PriceField } from '../../core/records/product.model';
import type { SaleDetail } from '../../core/records/sale.model';
import { findByField, isSameId } from '../../core/utils/values.rules';
import { LibraryService } from '../library/library.service';
import { MESSAGES_EDITOR } from './messages-editor';
import {
  type ExtraProductPrice,
  getDetailOrderMessageOptionPrice,
  getDetailOrderMessagePrice,
} from './messages.rules';

/** Notes to the kitchen on a line, and what they cost. Questions reject with `Cancelled` when they are left. */
@Injectable({ providedIn: 'root' })
export class OrderMessagesService {
  /**
   * Where no editor is provided, the token's default rejects with an ordinary error. That one
   * reaches the caller instead of passing for a cancelled dialog.
   */
  private readonly editMessages = inject(MESSAGES_EDITOR);
  private readonly forms = inject(FormsService);
  private readonly library = inject(LibraryService);
  private readonly numpad = inject(NumpadService);
  private readonly platform = inject(PlatformService);
  private readonly renders = inject(RendersService);
  private readonly selectors = inject(SelectorsService);

  getDetailOrderMessagePrice(message: OrderMessage, field: PriceField | null): ExtraProductPrice {
    return getDetailOrderMessagePrice(message, field, this.findProduct);
  }

  getDetailOrderMessageOptionPrice(option: OrderMessageOption, field: PriceField | null): ExtraProductPrice {
    return getDetailOrderMessageOptionPrice(option, field, this.findProduct);
  }

  /** The answer to a message that is a question. */
  async openDetailOrderMessageOptions(
    line: SaleDetail,
    message: OrderMessage,
    field: PriceField | null,
  ): Promise<OrderMessageOption | null> {
    const options = message.options ?? [];
    // A choice of nothing, which a mandatory message would not even let go.
    if (!options.length) return null;
    // The answer that the line already holds for this message, if there is one, goes to the dialog
    // along with the options.
    const given = line.order_messages?.find(({ id }) => isSameId(id, message.id))?.option_id;
    // The hint is markup of its own, so it is joined to the title outside the template.
    const hint = message.is_mandatory ? ' <span class="text-danger">** Obrigatório **</span>' : ' [Opcional]';
    // The title ends in exactly one question mark: both Queijo and Queijo?? become Queijo?. Only a
    // message that isn't mandatory may be closed by a tap beside the dialog.
    const chosen = await this.selectors.openSelectOptionModal(
      options.map((option) => ({
        value: option.id,
        text:
          html`${option.description}` + this.priceText(this.getDetailOrderMessageOptionPrice(option, field)),
      })),
      given,
      {
        title: html`${message.description.replace(/\?*$/, '?')}` + hint,
        backdropDismiss: !message.is_mandatory,
      },
      true,
    );
    // The dialog answers with an id, while callers need the whole option with its product.
    return findByField(options, 'id', chosen);
  }

  /** Own words, never empty. */
  async openDetailOrderCustomMessage(title = 'Indique Mensagem'): Promise<string> {
    // Both dialogs give an object keyed by field name, so the field has to be called description
    // in each of them.
    const { description } = await (this.platform.isWeb
      ? this.numpad.open({ options: [{ field: 'description', type: 'textarea', text: title, label: title }] })
      : this.forms.open({
          title,
          fields: [{ fields: [{ id: 'description', type: 'textarea', label: title }] }],
          formButtonText: 'Confirmar',
        }));
    const text = String(description ?? '');
    // An empty text counts as leaving, so callers have just one case to handle.
    if (!text) throw new Cancelled();
    return text;
  }

  /** The line with its messages as the operator left them. */
  async openDetailOrderMessagesModal(
    line: SaleDetail,
    activePriceLine: PriceField | null,
  ): Promise<SaleDetail> {
    const title = `${line.short_description}: Lista de Mensagens`;
    try {
      // The line passed in is not changed; the messages stand on a copy.
      return { ...line, order_messages: await this.editMessages({ title, line, activePriceLine }) };
    } catch (error) {
      // Unlike the questions above, leaving the editor doesn't reject: the caller gets the very
      // same line back and can go on with it.
      if (isCancelled(error)) return line;
      throw error;
    }
  }

  /**
   * A price of 0 shows nothing at all. An asterisk marks a price that the message sets itself, in
   * place of the one in the library.
   */
  private priceText({ price, custom }: ExtraProductPrice): string {
    const amount = this.renders.renderFormatCurrency(price);
    return price ? html`<br /><span class="t-small">+${amount}/uni${custom ? '*' : ''}</span>` : '';
  }

  /**
   * An arrow function keeps its this when it is handed to the rules as a plain function; a method
   * passed the same way would lose the library.
   */
  private readonly findProduct = (code: string) => this.library.getProductLibrary(code);
}
