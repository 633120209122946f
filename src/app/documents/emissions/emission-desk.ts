import { computed, DestroyRef, inject, signal } from '@angular/core';
import type { ListItem, ListItemId } from '../../components/lists/rows/list-item';
import type { NumpadData, NumpadOption } from '../../components/numpad/numpad.rules';
import { NumpadService } from '../../components/numpad/numpad.service';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import { Cancelled, dropCancelled, isCancelled } from '../../core/cancelled';
import { ConsultDocsType, SaleDocumentKind } from '../../core/enums';
import { html } from '../../core/formats/markup.rules';
import { RendersService } from '../../core/formats/renders.service';
import { isUnanswered } from '../../core/http/failure.rules';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { RelatedSale } from '../../core/records/emission.model';
import { ExpiredSessionService } from '../../core/session/expired-session.service';
import { AnalyticsService } from '../../core/utils/analytics.service';
import { delay } from '../../core/utils';
import { STILL_AT_WORK } from '../../payment/closing/earlier-document.rules';
import { DocumentActionsService } from '../../sale/actions/document-actions.service';
import { DeviceMoneyService } from '../../sale/device-money/device-money.service';
import { SalePrintsService } from '../../sale/printing/sale-prints.service';
import { SalePromptsService } from '../../sale/sale-prompts.service';
import { ConsultDocsService } from '../consult-docs.service';
import {
  type Chosen,
  type DocumentState,
  type EmissionFormats,
  type EmissionTab,
  type EmissionWords,
  FINALIZED,
  infoOf,
  type Offer,
  relatedRow,
  sumOf,
  tabsOf,
  TOGGLE_ALL,
  toggleRow,
  type Units,
  unbroken,
} from './emission.rules';

/** The numpad of one line. */
interface LineNumpad {
  options: readonly NumpadOption[];
  data: NumpadData;
  /** What was typed, or why it can't be taken. */
  read(typed: NumpadData): Units | string;
  /** The numpad goes with a value that can't be taken; else it stays open for a better one. */
  closesOnRefusal?: boolean;
}

/** What is emitted, once the operator has answered all questions. */
interface Emission {
  /** In the words of the busy indicator. */
  wait: string;
  /** Its name in the usage statistics. */
  page: string;
  send: () => Promise<{ id?: number }>;
  wantsPaper?: () => Promise<boolean>;
}

/**
 * A document is being made from another: what can be chosen, what is chosen, and what was made before. The service can't
 * tell a repeated request from a second one, so here is the one gate: from the touch on "Emitir" until the screen shows
 * what came of it, every other touch is dropped.
 */
export abstract class EmissionDesk<Reply = unknown, Line extends { id: number } = { id: number }> {
  protected readonly actions = inject(DocumentActionsService);
  private readonly analytics = inject(AnalyticsService);
  protected readonly apiRoutes = inject(ApiRoutesService);
  private readonly consultDocs = inject(ConsultDocsService);
  private readonly deviceMoney = inject(DeviceMoneyService);
  private readonly expired = inject(ExpiredSessionService);
  private readonly life = inject(DestroyRef);
  protected readonly loaders = inject(LoadersService);
  private readonly numpad = inject(NumpadService);
  protected readonly prints = inject(SalePrintsService);
  protected readonly prompts = inject(SalePromptsService);
  protected readonly renders = inject(RendersService);

  abstract readonly words: EmissionWords;
  /** How the documents that are made here are shown, printed and cancelled. */
  protected readonly relatedType: ConsultDocsType = ConsultDocsType.sales;
  protected readonly kind: SaleDocumentKind = SaleDocumentKind.sale;

  /** None until the document was read, and none while nobody knows whether an emission has worked. */
  protected readonly reply = signal<Reply | null>(null);
  private readonly chosen = signal<Chosen>(new Map());
  readonly tab = signal<EmissionTab>('emit');
  readonly isBusy = signal(false);

  protected readonly formats: EmissionFormats = {
    money: (amount) => unbroken(this.renders.renderFormatCurrency(amount)),
    // "1,000" reads as a thousand.
    quantity: (quantity) => this.renders.renderFormat(this.renders.round2Quantity(quantity)),
  };
  private readonly offer = computed(() => {
    const reply = this.reply();
    return reply && this.offerOf(reply);
  });
  readonly view = computed(() => {
    const offer = this.offer();
    if (!offer) return null;
    const { words } = this;
    const { lines, pending, related } = offer;
    const rows = lines.map((line) => this.rowOf(line, this.chosen().get(line.id)));
    const draw = (document: RelatedSale) => relatedRow(document, this.stateOf(document));
    return {
      info: infoOf(offer, words),
      tabs: tabsOf(offer, words),
      pending: pending.map(draw),
      rows: words.choosesAll ? [toggleRow(this.areAllChosen()), ...rows] : rows,
      related: related.map(draw),
      total: words.total && this.formats.money(sumOf(this.chosenLines())),
      totalNote: this.noteOnTotal(),
    };
  });
  /** In the order of the document. */
  protected readonly chosenLines = computed(() =>
    (this.offer()?.lines ?? []).flatMap((line) => {
      const units = this.chosen().get(line.id);
      return units ? { line, ...units } : [];
    }),
  );
  readonly canEmit = computed(() => this.chosenLines().length > 0);

  protected abstract ask(): Promise<Reply>;
  protected abstract offerOf(reply: Reply): Offer<Line>;
  protected abstract rowOf(line: Line, units: Units | undefined): ListItem;
  /** All that is left of a line. */
  protected abstract wholeOf(line: Line): Units;
  protected abstract numpadOf(line: Line): LineNumpad;
  /** Asks what the new document still needs, and makes it. True when there is nothing left to do here. */
  protected abstract emitChosen(): Promise<boolean | void>;

  protected noteOnTotal(): string {
    return '';
  }
  protected stateOf(_document: RelatedSale): DocumentState {
    return FINALIZED;
  }
  protected cancel(pending: RelatedSale): Promise<boolean> {
    return this.actions.confirmCancelSaleInPreparation(pending);
  }
  /** The choice starts anew. */
  protected begin(choosesAll = this.words.choosesAll): void {
    this.chosen.set(choosesAll ? this.wholeLines() : new Map());
  }

  load(): Promise<boolean> {
    return this.run(`Carregar ${this.words.subject}`, () => this.read());
  }

  /** A line is chosen or given up. True when the screen has done its work. */
  async touch(id: ListItemId): Promise<boolean> {
    if (this.isBusy()) return false;
    if (id === TOGGLE_ALL) {
      this.chosen.set(this.areAllChosen() ? new Map() : this.wholeLines());
      return false;
    }
    const chosen = new Map(this.chosen());
    const line = this.offer()?.lines.find((one) => one.id === id);
    if (line && !chosen.delete(line.id)) return this.run(this.words.action, () => this.choose(line));
    this.chosen.set(chosen);
    return false;
  }

  protected async choose(line: Line): Promise<boolean | void> {
    const { options, data, read, closesOnRefusal = false } = this.numpadOf(line);
    const isTaken = (typed: NumpadData): boolean => {
      const units = read(typed);
      if (typeof units === 'string') {
        this.loaders.handleLoadingMessageError('Aviso!', units, { rawTitle: true });
        return false;
      }
      this.chosen.update((chosen) => new Map(chosen).set(line.id, units));
      return true;
    };
    const confirm = (typed: NumpadData) => isTaken(typed) || closesOnRefusal;
    await this.numpad.open({ options, data, formButtonText: 'Confirmar', confirm });
  }

  /** Shows a document that was made from this one. Something may be done with it there. */
  open(id: ListItemId): Promise<boolean> {
    return this.run(`Carregar ${this.words.subject}`, async () => {
      await this.consultDocs.openConsultDocModal(this.relatedType, Number(id));
      await this.read();
    });
  }

  /** Who doesn't want that after all leaves the screen: until it is cancelled, nothing can be done there. */
  cancelPending(id: ListItemId): Promise<boolean> {
    return this.run(`Carregar ${this.words.subject}`, async () => {
      const pending = this.offer()?.pending.find((document) => document.id === id);
      const hasDeclined = pending && (await this.cancel(pending).catch(dropCancelled)) === undefined;
      return hasDeclined || this.read();
    });
  }

  async emit(): Promise<boolean> {
    return this.canEmit() && this.run(this.words.action, () => this.emitChosen());
  }

  /** One thing at a time. What fails is shown as a failure of the action. */
  protected async run(action: string, work: () => Promise<boolean | void>): Promise<boolean> {
    if (this.isBusy()) return false;
    this.isBusy.set(true);
    try {
      const isDone = (await work()) ?? false;
      // Somebody may have left the screen while its paper was printed.
      return isDone && !this.life.destroyed;
    } catch (error) {
      this.loaders.handleLoadingMessageError(action, error);
      return false;
    } finally {
      this.isBusy.set(false);
    }
  }

  /** Where a device would take or give the money of a sale, nobody asks it here: the operator reads that first. */
  protected async selectPaymentMethod({ isPayBack = false } = {}): Promise<number> {
    const method = await this.prompts.selectPaymentMethod();
    await this.deviceMoney.askToMoveByHand([method], isPayBack);
    return method;
  }

  protected async confirm(title: string, text: string): Promise<void> {
    if (!(await this.loaders.confirmActionAlert(title, text))) throw new Cancelled();
  }

  /**
   * What was made from this document before the last emission, until the screen shows what came of that. Without an
   * answer, nobody knows before `knownAt` (`performance.now()`).
   */
  private sent: { before: ReadonlySet<number>; made?: number; knownAt?: number } | null = null;

  /** Makes the document and its paper, and then shows how things stand, whatever came of it. */
  protected async issue({ wait, page, send, wantsPaper }: Emission): Promise<void> {
    // A till that was left on overnight would book it in yesterday's session.
    await this.expired.requireSession();
    const before = new Set(this.offer()?.related.map(({ id }) => id));
    this.sent = { before };
    try {
      const { id: made } = await this.loaders.showWhile(`${wait}...<br>Por Favor Aguarde.`, send, {
        noDismiss: true,
      });
      this.sent = { before, made: made ?? 0 };
      // The document is there, with or without its paper. Money that is given back lies in the drawer.
      if ((wantsPaper ? await wantsPaper() : true) && made && made > 0)
        void this.prints.sendBeside('Imprimir', this.kind, made, this.prints.getPrintData(), {});
      this.analytics.sendViewAnalytics(page);
    } catch (error) {
      // The session is over, and with it this screen.
      if (isCancelled(error)) throw error;
      if (isUnanswered(error)) this.sent = { ...this.sent, knownAt: performance.now() + STILL_AT_WORK };
      this.loaders.handleLoadingMessageError(this.words.action, error);
    }
    await this.read();
  }

  private async read(): Promise<void> {
    const { sent } = this;
    const before = this.reply();
    const toWait = (sent?.knownAt ?? 0) - performance.now();
    const doing = toWait > 0 ? 'A Procurar o Documento Emitido' : `A Carregar ${this.words.subject}`;
    const wait = `${doing}...<br>Por Favor Aguarde.`;
    const ask = async () => {
      if (toWait > 0) await delay(toWait);
      return this.ask();
    };
    let reply: Reply;
    try {
      reply = await this.loaders.showWhile(wait, ask, { goesOn: true, noDismiss: toWait > 0 });
      this.reply.set(reply);
      // A reply that can't be drawn is none.
      this.view();
    } catch (error) {
      // Nobody emits again before he sees what came of it.
      this.reply.set(sent ? null : before);
      // Who has left the screen only wants to know what came of an emission.
      throw !sent && this.life.destroyed ? new Cancelled() : error;
    }
    this.sent = null;
    const { lines, related } = this.offerOf(reply);
    const others = sent ? related.filter(({ id }) => id !== sent.made && !sent.before.has(id)) : [];
    // Nothing was made: the operator can go on with what he has chosen.
    if (sent && sent.made === undefined && !others.length) return;
    this.begin();
    this.tab.set(lines.length && !others.length ? 'emit' : 'related');
    if (others.length) await this.tellOf(others);
  }

  /** An answer was lost, a browser has sent a request twice, or another terminal was at work too. */
  private tellOf(others: readonly RelatedSale[]): Promise<void> {
    const names = others.map((one) => html`<b>${one.document_name} ${one.document_key}</b>`);
    return this.loaders.showAlert(
      'Foi Emitido Outro Documento!',
      `${names.join('<br>')}<br>Verifique se é o que pretendia, antes de emitir de novo.`,
      { color: 'warning' },
    );
  }

  private wholeLines(): Chosen {
    const lines = this.offer()?.lines ?? [];
    return new Map(
      lines
        .map((line) => [line.id, this.wholeOf(line)] as const)
        .filter(([, { quantity, price }]) => quantity > 0 && price >= 0),
    );
  }

  private areAllChosen(): boolean {
    const whole = this.wholeLines();
    return whole.size > 0 && [...whole.keys()].every((id) => this.chosen().has(id));
  }

  /** Rounded as the numpad shows it. Who wants all there is gets just that: else a gram or a cent would remain. */
  protected typed(value: unknown, preset: number, round: 'round2Price' | 'round2Quantity'): number {
    const read = round === 'round2Price' ? this.renders.getPrice(value) : this.renders.getFloat(value);
    const number = this.renders[round](read || 0);
    return number === this.renders[round](preset) ? preset : number;
  }
}
