/*
 * Turns a request for a product into a line of the open sale. A request is checked first; then a
 * product that the terminal knows well enough is added directly, while others wait their turn for
 * the facts from the cloud service. Both ways meet in `add`, which builds the line, has its
 * questions answered and hands the change to `OpenSale`. Salesman, sale and price field are taken
 * once, when the request comes in, and handed along. Whoever needs the products to have arrived
 * awaits `settled`.
 */
import { inject, Injectable } from '@angular/core';
import { html } from '../../core/formats/markup.rules';
import { RendersService } from '../../core/formats/renders.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { PosSale, SaleDetail } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { AudioService } from '../../core/utils/audio.service';
import { InTurn } from '../../core/utils/in-turn';
import { withIdentity } from '../../sale/lines/line-identity.rules';
import { addLine } from '../../sale/lines/lines.rules';
import { SaleDetailsService } from '../../sale/lines/sale-details.service';
import { SaleScreen } from '../open-sale/sale-screen';
import { OpenSale } from '../open-sale/open-sale';
import { SalePeripheralsService } from '../open-sale/sale-peripherals.service';
import { LineEditorService } from '../line-changes/line-editor.service';
import { ProductInfoService } from '../open-sale/product-info.service';
import {
  codeOfLine,
  countsSerialNumbers,
  hasSerialNumberOf,
  isMenu,
  lineOfProduct,
  type ProductRequest,
  type SellableProduct,
  serialUnits,
} from './product-line.rules';
import { type Adding, ProductQuestionsService } from './product-questions.service';

/** Brings touched, scanned and typed products into the open sale, and asks for what they need. */
@Injectable()
export class AddProductService {
  private readonly audio = inject(AudioService);
  private readonly settings = inject(Settings);
  private readonly details = inject(SaleDetailsService);
  private readonly editor = inject(LineEditorService);
  private readonly info = inject(ProductInfoService);
  private readonly loaders = inject(LoadersService);
  private readonly screen = inject(SaleScreen);
  private readonly peripherals = inject(SalePeripheralsService);
  private readonly questions = inject(ProductQuestionsService);
  private readonly renders = inject(RendersService);
  private readonly state = inject(OpenSale);

  /**
   * Under its one key, a second code waits until the first has been looked up, questioned and
   * stored.
   */
  private readonly inTurn = new InTurn();

  async onTouchProductClick(request: ProductRequest): Promise<void> {
    if (!this.openSale()) await this.screen.gotoTables();
    // At a counter the next sale has opened by now, for a customer who was quicker than the till.
    const sale = this.openSale();
    if (!sale) return this.audio.tripleErrorBeep();
    // This uses up the preset quantity, so a request that is refused further down has reset it,
    // too.
    const units = this.unitsWanted(request);
    // Written as a negation because every comparison with NaN is false: `<= 0` would let NaN pass.
    // Rounding comes first, so that a quantity which rounds to nothing is refused here and doesn't
    // become an empty line.
    if (!(this.renders.round2Quantity(units) > 0)) {
      this.audio.tripleErrorBeep();
      return this.loaders.showAlert(
        'Quantidade Inválida!',
        'A quantidade que indicou não é válida. Por favor verifique e tente novamente.',
      );
    }
    const field = request.active_price_line ?? this.state.activePriceLine();
    const { code, product, line_unit_value } = request;
    // At the checkout an unknown code is refused at once; elsewhere the cloud service is asked
    // about it.
    const isUnknown = !product && this.state.isCheckout();
    // An absent price passes, as `Number(undefined)` is NaN and `Number(null)` is 0, neither of
    // them below zero.
    if (!code || !field || isUnknown || Number(line_unit_value) < 0 || product?.code === '')
      return this.refuse('Lançar Código de Produto', 'o produto', code);

    const touched = { salesman: this.settings.activeSalesmanId, sale, field };
    await this.state.awaitProduct(async () => {
      // This way doesn't queue behind the codes that are still being looked up.
      if (product && !product.requires_info) return this.add(touched, code, product, units, false);
      // Scanners are quicker than the cloud service: no code is lost, and their questions come one by one.
      await this.inTurn.run('', async () => {
        const values = { code, base_qty: units, line_unit_value: line_unit_value || undefined };
        const info = await this.info.getProductInfo(sale, values, field);
        // `requires_info` is forced on, so that the line carries it and later changes of the line
        // are confirmed with the service again. The service's quantity wins; when it is 0 or
        // absent, the wanted units stay.
        await this.add(touched, code, { ...info, requires_info: true }, info.base_qty || units, true);
      });
    });
  }

  /** Every product touched or scanned until now is in the sale, or was refused. */
  async settled(): Promise<void> {
    await this.loaders.showWhile('A Procurar Produto...<br>Por Favor Aguarde.', () => this.info.answered(), {
      noDismiss: true,
    });
    // Without the indicator, which would cover what a product still asks.
    await this.state.productsArrived();
  }

  /** Null also while nobody has said who sells. */
  private openSale(): PosSale | null {
    return this.settings.isSomebodyHere ? this.state.sale() : null;
  }

  /** The quantity that was set for the next product counts once. */
  private unitsWanted({ base_qty }: ProductRequest): number {
    // Read before it is reset. A preset of 3 beats a request for 2; a preset of 1 counts as none,
    // so the request's 2 stands. At the checkout the preset is dropped without being used.
    const preset = this.state.detailQty();
    this.state.detailQty.set(1);
    if (!this.state.isCheckout() && preset !== 1) return preset;
    // The number 0, null and an empty text count as one unit, but the text "0" stays zero and is
    // refused by the caller.
    const text = String(base_qty || 1);
    return /\d/.test(text) ? this.renders.getFloat(base_qty || 1) : NaN;
  }

  private async add(
    touched: Pick<Adding, 'salesman' | 'sale' | 'field'>,
    entered: string,
    product: SellableProduct,
    units: number,
    wasAsked: boolean,
  ): Promise<void> {
    if (!product.code) return this.refuse('Lançar Item!', 'item', entered);
    if (isMenu(product) && units !== 1) return this.editor.canEditQtyDetailMenuErrorMsg();
    // A product with three settled serial numbers needs exactly 3 units; with none settled yet,
    // exactly 1.
    if (countsSerialNumbers(product) && units !== serialUnits(product))
      return this.editor.refuseSerialQuantity();
    const values = lineOfProduct(codeOfLine(entered, product, wasAsked), product, touched.field, {
      units,
      useLongDescription: this.settings.useLongDescription,
      readAmount: (text) => this.renders.readAmount(text),
    });
    const line = this.details.newPosSaleDetail(values);
    // If a question is left, this rejects and nothing below runs: the line is neither selected nor
    // stored.
    const adding = await this.questions.answer({ ...touched, product, line });
    if (this.isMergedStock(adding)) await this.confirmStock(adding);
    // The identity is taken after the questions, since their answers have changed the line.
    const added = withIdentity(adding.line);
    this.state.select(added);
    // The first function gives the lines to show at once, or null when a serial number is there
    // already; the second one stores, and tells the operator of such a duplicate.
    await this.state.changeInTurn(
      adding.sale,
      (lines) => (hasSerialNumberOf(lines, added) ? null : addLine(lines, added)),
      () => this.save(adding.sale, added),
    );
  }

  private isMergedStock({ product, line }: Adding): boolean {
    return Boolean(line.requires_info && product.do_stock_management && this.equalLine(line));
  }

  /** There may be enough for these, but not for those in the sale as well. */
  private async confirmStock({ sale, field, line }: Adding): Promise<void> {
    // With 2 in the sale and 3 being added, the service is asked about 5. Only the copy holds the
    // sum; the line that is added keeps its 3.
    const base_qty = line.base_qty + (this.equalLine(line)?.base_qty ?? 0);
    await this.info.confirm(sale, { ...line, base_qty }, field);
  }

  private equalLine(line: SaleDetail): SaleDetail | undefined {
    const { hash } = withIdentity(line);
    return this.state.sale()?.details.find((one) => one.hash === hash);
  }

  /**
   * Looks for the serial number again, as the sale may have changed while this line waited for its
   * turn.
   */
  private async save(sale: PosSale, line: SaleDetail): Promise<void> {
    if (hasSerialNumberOf(this.state.sale()?.details ?? [], line))
      return this.loaders.refuse(
        'Nº de Série Já Lançado!',
        html`O Nº de Série <b>${line._serial_number || line.serial_number}</b> já está nesta venda.`,
      );
    await this.screen.showStored(this.details.addPosSaleDetail(sale, line));
    // The line is looked up by its hash after storing, so the display gets it as it stands in the
    // sale and not just as it was handed in.
    const added = this.equalLine(line);
    if (added) this.peripherals.displayNewLine(added);
  }

  private refuse(action: string, what: string, code: string): void {
    this.audio.tripleErrorBeep();
    this.loaders.handleLoadingMessageError(
      action,
      html`Não foi possível lançar ${what} com código "${code}"`,
    );
  }
}
