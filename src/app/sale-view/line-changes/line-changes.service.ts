import { inject, Injectable } from '@angular/core';
import { Cancelled } from '../../core/cancelled';
import type { SaleDetail } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { AudioService } from '../../core/utils/audio.service';
import { OrderMessagesService } from '../../sale/kitchen/order-messages.service';
import { SaleOrdersService } from '../../sale/kitchen/sale-orders.service';
import { lineIdentity, withIdentity } from '../../sale/lines/line-identity.rules';
import { findLine } from '../../sale/lines/lines.rules';
import { SaleDetailsService } from '../../sale/lines/sale-details.service';
import { SaleScreen } from '../open-sale/sale-screen';
import { OpenSale } from '../open-sale/open-sale';
import { SalePeripheralsService } from '../open-sale/sale-peripherals.service';
import { ProductInfoService } from '../open-sale/product-info.service';
import { type LineField, withLineValues } from './line-editor.rules';
import { LineEditorService } from './line-editor.service';
import { type LineStep, stepLine } from './line-steps.rules';
import { withoutSerialNumber } from '../../sale/lines/serial-numbers.rules';

/** Selects the lines of the open sale, steps and edits them. */
@Injectable()
export class LineChangesService {
  private readonly audio = inject(AudioService);
  private readonly settings = inject(Settings);
  private readonly details = inject(SaleDetailsService);
  private readonly editor = inject(LineEditorService);
  private readonly info = inject(ProductInfoService);
  private readonly messages = inject(OrderMessagesService);
  private readonly screen = inject(SaleScreen);
  private readonly orders = inject(SaleOrdersService);
  private readonly peripherals = inject(SalePeripheralsService);
  private readonly state = inject(OpenSale);

  // Selecting

  onDetailClick(line: SaleDetail): void {
    if (line.is_menu_child) {
      const waitsForKitchen = this.orders.isCookedFor(this.state.sale()) && !line.order;
      if (waitsForKitchen) void this.openEditDetailOrderMessages(line);
      return;
    }
    const isSelected = line.hash === this.state.selectedDetail();
    const { terminalPosShowsTabs, terminalPosUseLayoutOrdersOffline } = this.settings;
    const opensKeys = terminalPosShowsTabs || terminalPosUseLayoutOrdersOffline;
    const editing = isSelected ? !this.state.selectedDetailEditMode() : opensKeys;
    this.state.select(line, editing);
  }

  /** Selects the line above or below; `sent` keeps to one of the two lists of the simple layout. */
  scrollDetail(step: 1 | -1, sent?: boolean): void {
    const lines = (this.state.sale()?.details ?? []).filter(
      (line) => sent === undefined || Boolean(line.order) === sent,
    );
    const index = lines.findIndex(({ hash }) => hash === this.state.selectedDetail());
    const next = index < 0 ? (step > 0 ? lines.length - 1 : 0) : index + step;
    const line = lines[Math.min(Math.max(next, 0), lines.length - 1)];
    if (line) this.state.select(line);
  }

  // Quantities

  /**
   * Without a line, the one that is selected after every touch before: it may still be on its way into the store.
   * `quiet`: the keys below the lines leave the selected one's own keys as they are.
   */
  stepDetail(line: SaleDetail | null, step: LineStep, quiet = false): Promise<void> {
    const seen = line ?? this.state.selectedLine();
    return this.state.inTurn(async () => {
      // The touch before has just taken the line away: this one was meant for it too, not for the next one.
      if (seen && !findLine(this.state.sale()?.details ?? [], seen)) return;
      await this.step(line ?? this.state.selectedLine(), step, quiet);
    });
  }

  private async step(meant: SaleDetail | null, step: LineStep, quiet: boolean): Promise<void> {
    const sale = this.state.sale();
    const line = sale && meant && findLine(sale.details, meant);
    if (!line) return;
    if (step !== 1 && !this.orders.canDeleteDetail(sale, line))
      return this.orders.canDeleteDetailErrorMsg(step === -1, line.in_table_consults);
    const result = stepLine(sale.details, line, step, {
      isWithKitchen: this.orders.isWithKitchen(line),
      hasPending: this.state.hasPendingPosOrders(),
    });
    switch (result.do) {
      case 'refuse-menu':
        return this.editor.canEditQtyDetailMenuErrorMsg();
      case 'refuse-serial-number':
        return this.editor.refuseSerialQuantity();
      case 'refuse-pending':
        return this.state.update((await this.orders.handleHasPendingSaleOrders(sale, true)) ?? sale);
      case 'annul':
        this.state.update(await this.orders.annulDetails(sale, [result.line]));
        return this.peripherals.displayDeletedLine(line);
      case 'remove':
        await this.screen.showStored(this.details.removePosSaleDetail(sale, result.line));
        return this.peripherals.displayDeletedLine(line);
      case 'add':
        await this.screen.showStored(this.details.addPosSaleDetail(sale, result.line));
        return this.showChanged(result.line, false);
      case 'ask-serial-number': {
        const gone = await this.editor.askSerialNumber(result.line);
        const changed = withoutSerialNumber(result.line, gone);
        await this.screen.showStored(this.details.updatePosSaleDetail(sale, result.line, () => changed));
        return this.showChanged(withIdentity(changed), !quiet && this.state.selectedDetail() === line.hash);
      }
      case 'change':
        // What waits for the kitchen is asked for when it is added, and not at each press.
        if (!this.state.offersOrdering()) await this.confirmed(result.changed);
        await this.screen.showStored(
          this.details.updatePosSaleDetail(sale, result.line, () => result.changed),
        );
        this.showChanged(line, !quiet && this.state.selectedDetail() === line.hash);
    }
  }

  // Editing

  private isEditing = false;

  /** Without a line, the selected one. `field`: only this one; everything that may be changed without it. */
  async openEditDetail(given: SaleDetail | null, field?: LineField, quiet = false): Promise<void> {
    // A quick finger comes from "+": the numpad shows, and stores, the quantity after that.
    const sale = await this.state.settled();
    const meant = given ?? this.state.selectedLine();
    const line = sale && meant && findLine(sale.details, meant);
    if (!line) return;
    if (!this.orders.canDeleteDetail(sale, line))
      return this.orders.canDeleteDetailErrorMsg(true, line.in_table_consults);
    const onlyUnits = this.settings.terminalPosUseLayoutOrders || sale.is_internal_consumption;
    const only = onlyUnits ? 'base_qty' : field;
    // Two fingers, one editor.
    if (this.isEditing) return;
    this.isEditing = true;
    const values = await this.editor
      .editDetail(sale, line, { field: only, only: Boolean(only) })
      .finally(() => (this.isEditing = false));
    const changed = withLineValues(line, values);
    await this.confirmed(changed);
    const wasSelected = this.state.selectedDetail() === line.hash;
    await this.screen.showStored(
      this.details.updatePosSaleDetail(sale, line, (newest) => withLineValues(newest, values)),
    );
    this.showChanged({ ...changed, hash: lineIdentity(changed) }, wasSelected && !quiet);
  }

  async openEditDetailOrderMessages(line: SaleDetail): Promise<void> {
    const sale = this.state.sale();
    if (!sale) return;
    const whole = sale.details.find((one) => one.menu_items?.includes(line)) ?? line;
    // Guests may have seen their bill before the kitchen hears of it, and messages have their prices.
    if (!this.orders.canDeleteDetail(sale, whole))
      return this.orders.canDeleteDetailErrorMsg(true, whole.in_table_consults);
    const { order_messages } = await this.messages.openDetailOrderMessagesModal(
      line,
      this.state.activePriceLine(),
    );
    if (order_messages === line.order_messages) return;
    const changed = { ...line, order_messages };
    await this.screen.showStored(
      this.details.updatePosSaleDetail(sale, line, (newest) => ({ ...newest, order_messages })),
    );
    if (!line.is_menu_child) this.state.select({ hash: lineIdentity(changed) });
  }

  /** A line that the cloud service has priced is asked for again before it changes. */
  private async confirmed(line: SaleDetail): Promise<void> {
    const [sale, field] = [this.state.sale(), this.state.activePriceLine()];
    if (!line.requires_info) return;
    if (!sale || !field) {
      this.audio.tripleErrorBeep();
      throw new Cancelled();
    }
    await this.info.confirm(sale, line, field);
  }

  private showChanged(line: SaleDetail, editing: boolean): void {
    this.state.select(line, editing);
    this.peripherals.displayNewLine(this.state.selectedLine() ?? line);
  }
}
