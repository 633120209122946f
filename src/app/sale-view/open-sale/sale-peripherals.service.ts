import { inject, Injectable } from '@angular/core';
import { RendersService } from '../../core/formats/renders.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { PosSale, SaleDetail } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { delay } from '../../core/utils';
import { DevicesService } from '../../devices/devices.service';
import { SyncActionsService } from '../../offline/sync-actions.service';
import { deletedLineOnPole, lineOnPole, type PoleLines, WELCOME } from './pole-texts.rules';
import { OpenSale } from './open-sale';

const WELCOME_AFTER = 500;
/** The operator may go on then, although the scale still thinks. */
const WAITS_FOR_SCALE = 1500;

/** The customer's display, the scale and the drawer of a sale. None of them ever keeps a sale from going on. */
@Injectable()
export class SalePeripheralsService {
  private readonly settings = inject(Settings);
  private readonly devices = inject(DevicesService);
  private readonly loaders = inject(LoadersService);
  private readonly records = inject(SyncActionsService);
  private readonly renders = inject(RendersService);
  private readonly state = inject(OpenSale);

  private welcome?: ReturnType<typeof setTimeout>;

  /** Greets the next customer a moment later, unless his sale has begun by then. */
  displayWelcomeSoon(): void {
    clearTimeout(this.welcome);
    this.welcome = setTimeout(() => this.displayWelcome(), WELCOME_AFTER);
  }

  /** In the middle of a sale the customer goes on reading what he bought. */
  displayWelcome(): void {
    clearTimeout(this.welcome);
    if (this.settings.terminalPosUseLayoutOrders) return;
    const sale = this.state.sale();
    const last = sale?.details.at(-1);
    if (sale && last) return this.displayNewLine(last);
    this.show(sale, () => WELCOME);
  }

  displayNewLine(line: SaleDetail): void {
    this.displayLine(line, lineOnPole);
  }

  displayDeletedLine(line: SaleDetail): void {
    this.displayLine(line, deletedLineOnPole);
  }

  /** 0 when there is no scale, or when it can't tell. */
  async readWeightFromScale(): Promise<number> {
    if (!this.settings.terminalHasWeightScale) return 0;
    const wait = this.loaders.presentLoadingMessage('A Ler Peso da Balança...<br>Por Favor Aguarde.', true);
    void delay(WAITS_FOR_SCALE).then(() => wait.hide());
    try {
      // One that is switched off answers late: who reads nothing touches the product again.
      return await this.loaders.tellWhenSlow('A Ler Peso da Balança...', '', () =>
        this.devices.weightScale(),
      );
    } catch {
      return 0;
    } finally {
      wait.hide();
    }
  }

  async openCashDrawer(): Promise<void> {
    if (this.state.canOpenDrawer()) await this.records.openDrawerByHand(this.state.sale());
  }

  private displayLine(
    line: SaleDetail,
    write: (line: SaleDetail, sale: PosSale, formats: typeof this.formats) => PoleLines,
  ): void {
    clearTimeout(this.welcome);
    const sale = this.state.sale();
    if (sale) this.show(sale, () => write(line, sale, this.formats));
    else this.displayWelcome();
  }

  private show(sale: PosSale | null, lines: () => PoleLines): void {
    if (!this.settings.terminalHasCustomerDisplay) return;
    if (this.settings.terminalCustomerDisplayIsDigital) void this.devices.displayDigitalLines(sale);
    else void this.devices.displayLines(...lines());
  }

  private get formats() {
    return {
      thousandsSeparator: this.settings.thousandsSeparator,
      unitValue: (value: number) =>
        this.renders.renderFormatCurrency(value, {
          noSymbol: true,
          decimals: this.settings.currencyNumDecimals,
        }),
    };
  }
}
