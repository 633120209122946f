import { computed, Directive, inject, input, type OnInit, output, signal } from '@angular/core';
import type { ListItemId } from '../../components/lists/rows/list-item';
import { NumpadService } from '../../components/numpad/numpad.service';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import { Cancelled } from '../../core/cancelled';
import type { SaleDocumentKind } from '../../core/enums';
import { RendersService } from '../../core/formats/renders.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import { AnalyticsService } from '../../core/utils/analytics.service';
import { DocumentActionsService } from '../../sale/actions/document-actions.service';
import { SalePrintsService } from '../../sale/printing/sale-prints.service';
import { SalePromptsService } from '../../sale/sale-prompts.service';
import type { EmissionFormats, EmissionTab, EmissionView } from './emission.rules';

/** What all screens share on which a document is made from another. One thing at a time: each may cost money. */
@Directive()
export abstract class EmissionScreen<State> implements OnInit {
  protected readonly actions = inject(DocumentActionsService);
  private readonly analytics = inject(AnalyticsService);
  protected readonly apiRoutes = inject(ApiRoutesService);
  private readonly loaders = inject(LoadersService);
  protected readonly numpad = inject(NumpadService);
  private readonly prints = inject(SalePrintsService);
  protected readonly prompts = inject(SalePromptsService);
  protected readonly renders = inject(RendersService);

  /** The document that the new one is made from. */
  readonly pk = input.required<number>();
  readonly dismiss = output();

  /** What is loaded, in the words of the busy indicator. */
  protected abstract readonly subject: string;
  protected readonly state = signal<State | null>(null);
  protected readonly tab = signal<EmissionTab>('emit');
  protected readonly view = computed(() => {
    const state = this.state();
    return state && this.viewOf(state);
  });
  protected readonly formats: EmissionFormats = {
    money: (amount) => this.renders.renderFormatCurrency(amount),
    quantity: (quantity) => this.renders.renderFormatQuantity(quantity),
  };
  private isBusy = false;

  protected abstract ask(): Promise<State>;
  /** Starts the choice anew; gives the part of the screen to begin with. */
  protected abstract begin(state: State): EmissionTab;
  protected abstract viewOf(state: State): EmissionView;
  protected abstract cancel(state: State, pending: ListItemId): Promise<unknown>;

  ngOnInit(): void {
    void this.load();
  }

  protected load(): Promise<void> {
    return this.run(this.subject, () => this.read());
  }

  protected cancelPending(id: ListItemId): Promise<void> {
    return this.run(this.subject, async () => {
      await this.cancel(this.state()!, id);
      await this.read();
    });
  }

  /** Touches while it runs are dropped. What fails is shown as a failure of the action. */
  protected async run(action: string, work: () => Promise<unknown>): Promise<void> {
    if (this.isBusy) return;
    this.isBusy = true;
    try {
      await work();
    } catch (error) {
      this.loaders.handleLoadingMessageError(action, error);
    } finally {
      this.isBusy = false;
    }
  }

  protected async confirm(title: string, text: string): Promise<void> {
    if (!(await this.loaders.confirmActionAlert(title, text))) throw new Cancelled();
  }

  /** Makes the document and its paper, then shows what is left. `page` is its name in the usage statistics. */
  protected async emit(
    { text, page, kind }: { text: string; page: string; kind: SaleDocumentKind },
    send: () => Promise<{ id?: number }>,
    mayPrint: () => Promise<boolean> = () => Promise.resolve(true),
  ): Promise<void> {
    const wait = `${text}...<br>Por Favor Aguarde.`;
    const { id } = await this.loaders.showWhile(wait, send, { noDismiss: true });
    // The document is there, with or without its paper.
    if ((await mayPrint()) && id && id > 0) await this.prints.sendPrintSale(kind, id).catch(() => undefined);
    this.analytics.sendViewAnalytics(page);
    await this.read();
  }

  protected wantsPrint(title: string, text: string): Promise<boolean> {
    return this.loaders.confirmActionAlert(title, text, { confirmText: 'Imprimir' });
  }

  protected warn(text: string): void {
    this.loaders.handleLoadingMessageError('Aviso!', text, { rawTitle: true });
  }

  private async read(): Promise<void> {
    const wait = `A Carregar ${this.subject}...<br>Por Favor Aguarde.`;
    const state = await this.loaders.showWhile(wait, () => this.ask());
    this.tab.set(this.begin(state));
    this.state.set(state);
  }
}
