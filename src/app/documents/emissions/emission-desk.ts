import { inject, signal } from '@angular/core';
import { isCancelled } from '../../core/cancelled';
import type { SaleDocumentKind } from '../../core/enums';
import { RendersService } from '../../core/formats/renders.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import { AnalyticsService } from '../../core/utils/analytics.service';
import { SalePrintsService } from '../../sale/printing/sale-prints.service';
import type { EmissionTab } from './emission-frame.component';
import type { EmissionFormats } from './emission.rules';

/** What all screens share on which a document is made from another. One thing at a time: each may cost money. */
export class EmissionDesk<State> {
  private readonly analytics = inject(AnalyticsService);
  private readonly loaders = inject(LoadersService);
  private readonly prints = inject(SalePrintsService);
  private readonly renders = inject(RendersService);
  private isBusy = false;

  readonly state = signal<State | null>(null);
  readonly tab = signal<EmissionTab>('emit');
  readonly formats: EmissionFormats = {
    money: (amount) => this.renders.renderFormatCurrency(amount),
    quantity: (quantity) => this.renders.renderFormatQuantity(quantity),
  };

  /** Touches while it runs are dropped. What fails is shown as a failure of the action. */
  async run(action: string, work: () => Promise<unknown>): Promise<void> {
    if (this.isBusy) return;
    this.isBusy = true;
    try {
      await work();
    } catch (error) {
      if (!isCancelled(error)) this.loaders.handleLoadingMessageError(action, error);
    } finally {
      this.isBusy = false;
    }
  }

  load(subject: string, ask: () => Promise<State>): Promise<State> {
    return this.loaders.showWhile(`A Carregar ${subject}...<br>Por Favor Aguarde.`, ask);
  }

  emit(text: string, send: () => Promise<{ id?: number }>): Promise<{ id?: number }> {
    return this.loaders.showWhile(`${text}...<br>Por Favor Aguarde.`, send, { noDismiss: true });
  }

  /** The document is there, with or without its paper. */
  async print(kind: SaleDocumentKind, { id }: { id?: number }): Promise<void> {
    if (id && id > 0) await this.prints.sendPrintSale(kind, id).catch(() => undefined);
  }

  count(page: string): void {
    this.analytics.sendViewAnalytics(page);
  }

  warn(text: string): void {
    this.loaders.handleLoadingMessageError('Aviso!', text, { rawTitle: true });
  }
}
