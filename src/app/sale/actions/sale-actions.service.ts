/*
 * Runs the dialogs that set the salesman, discount, price line, document and texts of a whole
 * sale. An action checks what is allowed, asks, and then hands `changePosSale` a function that
 * makes the change. That function receives the newest sale, which may differ from the one the
 * dialog was opened with, so it must build on its argument. The rules about discounts, documents
 * and form fields are plain functions in neighbouring modules; this service adds the questions,
 * rights and settings.
 */
import { inject, Injectable } from '@angular/core';
import { FormsService } from '../../components/forms/forms.service';
import { NumpadService } from '../../components/numpad/numpad.service';
import { SelectorsService } from '../../components/pickers/selectors.service';
import { SaleAction } from '../../core/enums';
import { escapeHtml, html } from '../../core/formats/markup.rules';
import { RendersService } from '../../core/formats/renders.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { Customer } from '../../core/records/customer.model';
import type { PosSale } from '../../core/records/sale.model';
import { PermissionsService } from '../../core/rights/permissions.service';
import { Settings } from '../../core/session/settings';
import { isSameId } from '../../core/utils/values.rules';
import { noSalesmen, salesmanOptions, salesmanWords } from '../../salesman/salesman.rules';
import { SaleSettingsService } from '../sale-settings.service';
import { SaleRightsService } from '../sale-rights.service';
import { SaleService } from '../sale.service';
import { chosenDocument, documentChoices, withChosenDocument } from './document-choice.rules';
import {
  discountedAmount,
  type GivenDiscount,
  isDiscount,
  withGlobalDiscount,
} from './global-discount.rules';
import { headerForm, takeAwayForm, textsOf } from './sale-forms.rules';

/**
 * What an operator sets on a whole sale. Each action asks, stores and gives the stored sale. It
 * rejects with `Cancelled` when he steps back, and when he has read why nothing was stored: the sale is then as it was.
 */
@Injectable({ providedIn: 'root' })
export class SaleActionsService {
  private readonly forms = inject(FormsService);
  private readonly loaders = inject(LoadersService);
  private readonly numpad = inject(NumpadService);
  private readonly permissions = inject(PermissionsService);
  private readonly renders = inject(RendersService);
  private readonly rights = inject(SaleRightsService);
  private readonly sales = inject(SaleService);
  private readonly saleSettings = inject(SaleSettingsService);
  private readonly selectors = inject(SelectorsService);
  private readonly settings = inject(Settings);

  async selectSalesmanModal(sale: PosSale): Promise<PosSale> {
    const { salesmen, terminalPosLayoutModeIsRestaurant } = this.settings;
    const words = salesmanWords(terminalPosLayoutModeIsRestaurant);
    // A sale for internal consumption is turned away just like a list without salesmen, before any
    // picker opens.
    if (!salesmen.length || sale.is_internal_consumption) {
      const { title, text } = noSalesmen(words);
      return this.loaders.fail(title, text, { rawTitle: true });
    }
    // Works on copies, so no pin reaches the options while the salesmen held in `settings` keep
    // theirs.
    const withoutLocks = salesmen.map((salesman) => ({ ...salesman, pin: '' }));
    const salesman = await this.selectors.openSelectOptionModal(
      salesmanOptions(withoutLocks),
      sale.salesman,
      { title: `Seleccione ${words.one}` },
    );
    return this.sales.changePosSale(sale, (newest) => ({ ...newest, salesman }), SaleAction.set_salesman);
  }

  /**
   * Goes from rights to kind of discount, then amount, then validity, and stores last. An exit at
   * any of these points leaves the sale unchanged.
   */
  async setGlobalDiscountModal(sale: PosSale): Promise<PosSale> {
    // Several keys lead here; only some of them are hidden from who may not give discounts.
    if (
      !this.permissions.hasPermissionPosChangeGlobalDiscount() ||
      !this.permissions.hasPermissionAllowChangeGlobalDiscount()
    ) {
      return this.loaders.refuse(
        'Não tem Permissão para Alterar o Desconto Global!',
        'Para mais informação fale com a sua gerência.',
      );
    }
    const mode = await this.askDiscountMode(sale);
    // Removal needs no amount, so it is stored before the numpad would open. The return also
    // narrows `mode` to the two kinds that `askDiscount` accepts.
    if (mode === 'delete') {
      return this.sales.changePosSale(
        sale,
        (newest) => ({ ...newest, global_discount1: 0 }),
        SaleAction.clear_global_discount,
      );
    }
    const discount = { mode, value: await this.askDiscount(sale, mode) };
    // Stops negative numbers, unreadable input (NaN) and percentages above 100. Money above the
    // total passes, because `withGlobalDiscount` cuts it down to the total.
    if (!isDiscount(discount))
      return this.loaders.fail('Definir Desconto Global', 'Desconto Global deve ser um valor entre 0 e 100%');
    // The percentage is worked out inside the callback, from the total at the moment of storing.
    // If 3 was entered at a total of 8 and the newest sale comes to 12, 25% is stored and not
    // 37.5%, so the operator's 3 still holds.
    return this.sales.changePosSale(
      sale,
      (newest) => withGlobalDiscount(newest, discount, this.saleSettings.current()),
      SaleAction.set_global_discount,
    );
  }

  /**
   * Removal is offered only while the sale has a discount other than 0.
   */
  private askDiscountMode(sale: PosSale): Promise<GivenDiscount['mode'] | 'delete'> {
    // `as const` keeps the literal type; as a plain string, the value would not fit the promised
    // union.
    const remove = {
      value: 'delete' as const,
      text: 'Remover Desconto',
      icon: 'close-circle-outline',
      size: 12,
      color: 'danger',
    };
    return this.selectors.openSelectOptionModal(
      [
        { value: 'percentage', text: 'Desconto em %', icon: 'trending-down-outline', size: 6 },
        {
          value: 'value',
          text: `Desconto em ${this.settings.currencySymbol}`,
          icon: 'cash-outline',
          size: 6,
        },
        ...(sale.global_discount1 ? [remove] : []),
      ],
      null,
      { title: 'Desconto Global' },
    );
  }

  /**
   * The sale holds only a percentage, so for money the present discount is first converted: 37.5%
   * on 8 shows as 3. It is rounded because the difference of two totals may carry floating-point
   * remainders. The result is not checked here; the caller does that with `isDiscount`.
   */
  private async askDiscount(sale: PosSale, mode: GivenDiscount['mode']): Promise<number> {
    const isMoney = mode === 'value';
    const { global_discount1 } = await this.numpad.open({
      options: [
        {
          field: 'global_discount1',
          type: isMoney ? 'currency' : 'percentage',
          text: `Desconto Global em ${isMoney ? this.settings.currencySymbol : '%'}:`,
          decimals: this.settings.currencyNumDecimals,
        },
      ],
      data: {
        global_discount1: isMoney
          ? this.renders.round2Currency(discountedAmount(sale, this.saleSettings.current()))
          : sale.global_discount1,
      },
    });
    return isMoney ? this.renders.getMoney(global_discount1) : this.renders.getFloat(global_discount1);
  }

  /** A customer was chosen: his price line comes with him, where it can. Gives the sale in any case. */
  async applyPosSaleCustomerPriceLine(sale: PosSale, customer?: Customer | null): Promise<PosSale> {
    // The price line may sit under any of three field names, depending on the customer record; the
    // first that is not empty or 0 wins.
    const price_line = customer?.price_line || customer?.price_line_id || customer?.price_line__id;
    // Nothing is asked when the customer has no price line or the sale already uses it.
    if (!price_line || isSameId(price_line, sale.price_line)) return sale;
    const fixed = this.fixedPriceLine();
    // Shows the reason and goes on with the unchanged sale, whereas `selectPriceLineModal` ends in
    // `fail`: here the price line is only a side effect of choosing a customer.
    if (fixed) {
      this.loaders.handleLoadingMessageError('Alterar Linha de Preços', fixed);
      return sale;
    }
    const description = customer?.price_line__description || customer?.price_line_description || '--';
    const title = html`Cliente com Linha de Preço: ${description}`;
    // Lines already on the sale have their prices, so the operator is told to clear the sale first
    // and the price line stays.
    if (sale.details.length) {
      await this.loaders.showAlert(
        title,
        'Não é possível alterar a linha de preços com artigos já lançados. Para aplicar, deve limpar a venda e tentar novamente.',
      );
      return sale;
    }
    const isWanted = await this.loaders.confirmActionAlert(
      title,
      'Ao confirmar, a venda em curso irá usar a linha de preços do cliente.',
      { confirmText: 'Sim, Aplicar Linha de Preço!' },
    );
    // A "no" and a failed store both give back the sale as it was passed in, so this last step
    // does not reject on account of the price line.
    return isWanted ? this.setPriceLine(sale, price_line).catch(() => sale) : sale;
  }

  /**
   * The picker opens even when the sale has lines, but then every option is disabled, so the price
   * lines can be read and not changed.
   */
  async selectPriceLineModal(sale: PosSale): Promise<PosSale> {
    const fixed = this.fixedPriceLine();
    if (fixed) return this.loaders.fail('Linha de Preços Fixa', fixed, { rawTitle: true });
    const price_line = await this.selectors.openSelectOptionModal(
      this.settings.priceLines.map(({ value, text }) => ({
        value,
        text: escapeHtml(text),
        icon: 'pricetag-outline',
        disabled: sale.details.length > 0,
      })),
      sale.price_line,
      { title: 'Seleccione Linha de Preços' },
    );
    return this.setPriceLine(sale, price_line);
  }

  /**
   * Checks for lines again on the newest sale, since one may have been added while the question
   * was open; in that case the sale is handed back unchanged. Both ways of choosing a price line
   * end here.
   */
  private setPriceLine(sale: PosSale, price_line: number): Promise<PosSale> {
    return this.sales.changePosSale(
      sale,
      // A line that was added meanwhile has its price.
      (newest) => (newest.details.length ? newest : { ...newest, price_line }),
      SaleAction.set_price_line,
    );
  }

  /** Why nobody may choose another price line; empty when one may. */
  private fixedPriceLine(): string {
    // Either setting fixes the price line. When both are on, the message names the terminal.
    const { locationForcePriceLine, terminalForceTerminalPriceLine: isTerminals } = this.settings;
    if (!locationForcePriceLine && !isTerminals) return '';
    return `A linha de preços não pode ser alterada porque está fixada ${isTerminals ? 'ao terminal.' : 'à localização.'}`;
  }

  /**
   * `fromFinalize` marks a sale that is being paid and shortens the list: orders, work sheets,
   * reservations and transport guides drop out.
   */
  async selectDocumentNatureModal(sale: PosSale, fromFinalize = false): Promise<PosSale> {
    // Awaited before anything is shown, so a rejection ends the action without opening the picker.
    await this.rights.checkMayChangeDocument(sale);
    const current = chosenDocument(sale);
    const choice = await this.selectors.openSelectOptionModal(
      documentChoices({ can: this.permissions, settings: this.settings, isPaying: fromFinalize }),
      current,
      { title: 'Seleccione Documento' },
    );
    // Choosing the present document again stores nothing. For internal consumption `current` is
    // null, so any choice counts as a change.
    if (choice === current) return sale;
    // `withChosenDocument` also needs the final consumer's fiscal number, which is added here from
    // the session settings. The values are read once, before the change runs.
    const settings = {
      ...this.saleSettings.current(),
      finalFiscalNumber: this.settings.finalFiscalNumber,
    };
    return this.sales.changePosSale(
      sale,
      (newest) => withChosenDocument(newest, choice, settings),
      SaleAction.change_nature,
    );
  }

  /**
   * The form is filled from the sale passed in, but only the texts it returns are laid over the
   * newest sale, so other changes made meanwhile survive.
   */
  async setHeaderTextModal(sale: PosSale): Promise<PosSale> {
    const values = await this.forms.open(headerForm(sale, this.settings));
    return this.sales.changePosSale(
      sale,
      (newest) => ({ ...newest, ...textsOf(values) }),
      SaleAction.set_header_text,
    );
  }

  /**
   * Stores in the same way as `setHeaderTextModal`, with its own form and its own action.
   */
  async setTakeAwayModal(sale: PosSale): Promise<PosSale> {
    const values = await this.forms.open(takeAwayForm(sale));
    return this.sales.changePosSale(
      sale,
      (newest) => ({ ...newest, ...textsOf(values) }),
      SaleAction.set_take_away,
    );
  }

  /** What the customer gets back, as it is shown. */
  calculateAmountChangeWithoutTip(sale: PosSale): string {
    const { posUseTips, currencyNumDecimals: decimals } = this.settings;
    // The tip is taken out of the change only where tips are in use: change of 5 with a tip of
    // 1.50 shows 3.50, or 5 with tips switched off. A missing tip counts as 0, and the sale itself
    // is not altered.
    const change = this.renders.round2Currency(
      sale.amount_cash_change - (posUseTips ? (sale.amount_tip ?? 0) : 0),
    );
    return this.renders.renderFormatCurrency(change, { decimals });
  }
}
