/*
 * Opens the numpad for one line and hands back what was typed, leaving it to the caller to apply
 * it. `editDetail` gathers rights, settings and kitchen state, lets `lineEditor` choose the
 * fields, and either explains a refusal or waits for its turn at the numpad. The same reading of
 * the typed data serves twice, to check it on confirming and to build the result. The remaining
 * methods ask for a serial number or show why a quantity stays as it is.
 */
import { inject, Injectable } from '@angular/core';
import { NumpadService } from '../../components/numpad/numpad.service';
import { SelectorsService } from '../../components/pickers/selectors.service';
import { Cancelled } from '../../core/cancelled';
import { escapeHtml } from '../../core/formats/markup.rules';
import { RendersService } from '../../core/formats/renders.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { PosSale, SaleDetail } from '../../core/records/sale.model';
import { PermissionsService } from '../../core/rights/permissions.service';
import { Settings } from '../../core/session/settings';
import { InTurn } from '../../core/utils/in-turn';
import { SaleOrdersService } from '../../sale/kitchen/sale-orders.service';
import {
  isRefusedValue,
  lineEditor,
  type LineField,
  type LineValues,
  readLineValues,
} from './line-editor.rules';
import { serialNumbersOf } from '../../sale/lines/serial-numbers.rules';

/** Asks for the quantity, price, discount and description of a line. It changes nothing itself. */
@Injectable({ providedIn: 'root' })
export class LineEditorService {
  private readonly settings = inject(Settings);
  private readonly loaders = inject(LoadersService);
  private readonly orders = inject(SaleOrdersService);
  private readonly numpad = inject(NumpadService);
  private readonly permissions = inject(PermissionsService);
  private readonly renders = inject(RendersService);
  private readonly selectors = inject(SelectorsService);

  /** A product may ask late, because its scale is slow, while the numpad is open for another one. */
  private readonly inTurn = new InTurn();

  /** Rejects with `Cancelled` when the operator leaves, and where there is nothing that he may change. */
  async editDetail(
    sale: PosSale,
    line: SaleDetail,
    { field, only = false }: { field?: LineField; only?: boolean } = {},
  ): Promise<LineValues> {
    // The facts are gathered once, before the numpad opens, so the same fields are offered,
    // checked and read throughout. Whether the kitchen has the line is asked of `orders` and not
    // taken from `line.order`.
    const editor = lineEditor(line, field, only, {
      isValued: sale.is_valued,
      isTaxIncluded: sale.is_tax_included,
      isWithKitchen: this.orders.isWithKitchen(line),
      canChangeUnitPrice: this.permissions.hasPermissionPosChangeUnitPrice(),
      canChangeLineDiscounts: this.permissions.hasPermissionPosChangeLineDiscounts(),
      useLongDescription: this.settings.useLongDescription,
      isWaiter: this.settings.terminalPosUseLayoutOrdersOffline,
    });
    // Each refusal ends in `Cancelled`, so a caller needs one way out for a refusal and for an
    // operator who leaves. The alerts for a menu and a sent line are awaited first;
    // "nothing-to-edit" passes without a message.
    if (editor.is === 'refused') {
      if (editor.why === 'menu') await this.canEditQtyDetailMenuErrorMsg();
      if (editor.why === 'sent')
        await this.loaders.showAlert(
          'Item já foi pedido!',
          'Não pode alterar a quantidade de um item já pedido.',
        );
      throw new Cancelled();
    }
    const { base_qty, line_unit_value, line_discount1, long_description } = line;
    // Bound to the offered options, so fields that were not offered are ignored even though `data`
    // carries all four. `renders` supplies the readers for prices, other numbers and rounded
    // quantities.
    const read = (data: Record<string, unknown>) => readLineValues(data, editor.options, this.renders);
    // The key is the same whichever line is edited, so it does not tell one line's request from
    // another's.
    const data = await this.inTurn.run('', () =>
      this.numpad.open({
        options: editor.options,
        option: editor.option,
        data: { base_qty, line_unit_value, line_discount1, long_description },
        // A quantity of 0, for example, comes back as a refusal with its own `action` and `text`:
        // the message is shown and the answer is `false`. Accepted values answer `true` and are
        // dropped here, to be read again below.
        confirm: (typed) => {
          const values = read(typed);
          if (!isRefusedValue(values)) return true;
          this.loaders.handleLoadingMessageError(values.action, values.text);
          return false;
        },
      }),
    );
    // The cast relies on `confirm` having accepted this same data. Were it skipped, a refusal
    // could be returned as if it were values.
    return read(data) as LineValues;
  }

  /** Which of its goods leaves the line. Rejects with `Cancelled` when none does. */
  askSerialNumber(line: SaleDetail): Promise<string> {
    // Only the text that is displayed gets escaped. The value stays as the line has it, so that
    // the chosen one can still be matched with the line's serial numbers.
    const options = serialNumbersOf(line).map(({ value, text }) => ({ value, text: escapeHtml(text) }));
    return this.selectors.openSelectOptionModal(options, null, {
      title: 'Indique o Nº de Série a Retirar:',
    });
  }

  /**
   * Only tells the operator; it neither throws nor answers anything, so a caller has to stop the
   * change himself.
   */
  refuseSerialQuantity(): Promise<void> {
    return this.loaders.showAlert(
      'Cada Nº de Série é uma Unidade!',
      'Para vender mais unidades, lance cada uma com o seu Nº de Série.',
    );
  }

  /**
   * Also the alert of `editDetail` when the quantity alone is asked for on a menu. Unlike there,
   * calling it directly does not end in `Cancelled`.
   */
  canEditQtyDetailMenuErrorMsg(): Promise<void> {
    return this.loaders.showAlert(
      'Não pode alterar a quantidade do menu!',
      'Não pode alterar quantidades de items menu.<br>Para mais informação, por favor contacte a gerência e tente novamente.',
    );
  }
}
