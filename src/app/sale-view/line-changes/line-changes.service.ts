import { inject, Injectable } from '@angular/core';
import { Cancelled } from '../../core/cancelled';
import type { PosSale, SaleDetail } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { AudioService } from '../../core/utils/audio.service';
import { OrderMessagesService } from '../../sale/kitchen/order-messages.service';
import { SaleOrdersService } from '../../sale/kitchen/sale-orders.service';
import { withIdentity } from '../../sale/lines/line-identity.rules';
import { changeLine, type ChangedLines, findLine, type LinesChange } from '../../sale/lines/lines.rules';
import { SaleDetailsService } from '../../sale/lines/sale-details.service';
import { SaleScreen } from '../open-sale/sale-screen';
import { OpenSale } from '../open-sale/open-sale';
import { SalePeripheralsService } from '../open-sale/sale-peripherals.service';
import { ProductInfoService } from '../open-sale/product-info.service';
import { type LineField, withLineValues } from './line-editor.rules';
import { LineEditorService } from './line-editor.service';
import { type LineStep, stepLine, withStep } from './line-steps.rules';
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
    const lines = (this.state.shown()?.details ?? []).filter(
      (line) => sent === undefined || Boolean(line.order) === sent,
    );
    const index = lines.findIndex(({ hash }) => hash === this.state.selectedDetail());
    const next = index < 0 ? (step > 0 ? lines.length - 1 : 0) : index + step;
    const line = lines[Math.min(Math.max(next, 0), lines.length - 1)];
    if (line) this.state.select(line);
  }

  // Quantities

  /** The line that was stepped last, which may have gone by that. */
  private stepped = '';

  /**
   * Without a line, the selected one. Either may still be on its way into the store. `quiet`: the keys below the lines
   * leave the selected one's own keys as they are.
   */
  async stepDetail(line: SaleDetail | null, step: LineStep, quiet = false): Promise<void> {
    const sale = this.state.sale();
    const meant = line ?? this.state.selectedLine();
    if (!sale || !meant) return;
    // Pressed twice before the screen is drawn anew, "-" was meant for the line that has gone, not for the next one.
    if (!line && this.stepped && this.state.isStillSeen(this.stepped)) return;
    const editing = !quiet && this.state.selectedDetail() === meant.hash;
    const change: LinesChange = (lines) => this.foresee(sale, lines, meant, step);
    const changed = change(this.state.shown()?.details ?? [])?.line;
    if (changed) this.state.select(changed, editing && changed.hash === meant.hash);
    this.stepped = meant.hash;
    // The touch before may have just taken the line away: this one was meant for it too, not for the next one.
    await this.state.changeInTurn(sale, change, () => this.step(meant, step, editing));
  }

  /** What a step makes of the lines; null where the kitchen, the cloud service or the operator has to be asked first. */
  private foresee(
    sale: PosSale,
    lines: readonly SaleDetail[],
    meant: SaleDetail,
    step: LineStep,
  ): ChangedLines | null {
    const line = findLine(lines, meant);
    if (!line || (step !== 1 && !this.orders.canDeleteDetail(sale, line))) return null;
    const isWithKitchen = this.orders.isWithKitchen(line);
    const result = stepLine(lines, line, step, { isWithKitchen, hasPending: false });
    return result.do === 'change' && this.isAskedAgain(line) ? null : withStep(lines, result);
  }

  private async step(meant: SaleDetail, step: LineStep, editing: boolean): Promise<void> {
    const sale = this.state.sale();
    const line = sale && findLine(sale.details, meant);
    if (!line) return;
    if (step !== 1 && !this.orders.canDeleteDetail(sale, line))
      return this.orders.canDeleteDetailErrorMsg(step === -1, line.in_table_consults);
    const result = stepLine(sale.details, line, step, {
      isWithKitchen: this.orders.isWithKitchen(line),
      hasPending: this.state.offersOrdering() && this.orders.hasPendingSaleOrders(sale),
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
        return this.displayChanged(result.line);
      case 'ask-serial-number': {
        const gone = await this.editor.askSerialNumber(result.line);
        const changed = withoutSerialNumber(result.line, gone);
        await this.screen.showStored(this.details.updatePosSaleDetail(sale, result.line, () => changed));
        if (this.state.selectedDetail() === line.hash) this.state.select(withIdentity(changed), editing);
        return this.displayChanged(withIdentity(changed));
      }
      case 'change':
        if (this.isAskedAgain(line)) await this.confirm(result.changed);
        await this.screen.showStored(
          this.details.updatePosSaleDetail(sale, result.line, () => result.changed),
        );
        this.displayChanged(line);
    }
  }

  /** The cloud service has to agree; to what waits for the kitchen it did so when that was added. */
  private isAskedAgain(line: SaleDetail): boolean {
    return Boolean(line.requires_info) && !this.state.offersOrdering();
  }

  // Editing

  private isEditing = false;

  /** Without a line, the selected one. `field`: only this one; everything that may be changed without it. */
  async openEditDetail(given: SaleDetail | null, field?: LineField, quiet = false): Promise<void> {
    // A quick finger comes from "+": the numpad shows, and stores, the quantity after that.
    const meant = given ?? this.state.selectedLine();
    const sale = await this.state.settled();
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
    const changed = withIdentity(withLineValues(line, values));
    await this.confirm(changed);
    this.state.select(changed, !quiet && this.state.selectedDetail() === line.hash);
    await this.store(sale, line, (newest) => withLineValues(newest, values));
    this.displayChanged(changed);
  }

  async openEditDetailOrderMessages(touched: SaleDetail): Promise<void> {
    // It may still be on its way into the store. Two menus may hold the same dish: its place tells which is meant.
    const menu = this.state.shown()?.details.find((one) => one.menu_items?.includes(touched));
    const place = menu?.menu_items?.indexOf(touched) ?? 0;
    const sale = await this.state.settled();
    const whole = sale && findLine(sale.details, menu ?? touched);
    const line = menu ? whole?.menu_items?.[place] : whole;
    if (!whole || !line) return;
    // Guests may have seen their bill before the kitchen hears of it, and messages have their prices.
    if (!this.orders.canDeleteDetail(sale, whole))
      return this.orders.canDeleteDetailErrorMsg(true, whole.in_table_consults);
    const { order_messages } = await this.messages.openDetailOrderMessagesModal(
      line,
      this.state.activePriceLine(),
    );
    if (order_messages === line.order_messages) return;
    if (!line.is_menu_child) this.state.select(withIdentity({ ...line, order_messages }));
    await this.store(sale, line, (newest) => ({ ...newest, order_messages }));
  }

  /** The screen shows the changed line at once. */
  private store(sale: PosSale, line: SaleDetail, change: (newest: SaleDetail) => SaleDetail): Promise<void> {
    return this.state.changeInTurn(
      sale,
      (lines) => changeLine(lines, line, change),
      () => this.screen.showStored(this.details.updatePosSaleDetail(sale, line, change)),
    );
  }

  /** A line that the cloud service has priced is asked for again before it changes. */
  private async confirm(line: SaleDetail): Promise<void> {
    const [sale, field] = [this.state.sale(), this.state.activePriceLine()];
    if (!line.requires_info) return;
    if (!sale || !field) {
      this.audio.tripleErrorBeep();
      throw new Cancelled();
    }
    await this.info.confirm(sale, line, field);
  }

  private displayChanged(line: SaleDetail): void {
    this.peripherals.displayNewLine(findLine(this.state.sale()?.details ?? [], line) ?? line);
  }
}
