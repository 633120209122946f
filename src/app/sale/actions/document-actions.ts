/*
 * Lets an operator annul, cancel or tip a document through `ApiRoutesService`. The annul and
 * cancel paths ask first and send a request only after the answer, so a step back leaves the
 * document untouched. A refused confirmation becomes a thrown `Cancelled`, which callers must tell
 * apart from a failed request. Cancelling an open sale has a second stage: the stored sale is
 * changed through `save` once the request has gone through.
 */
import { inject } from '@angular/core';
import { FormsService } from '../../components/forms/forms.service';
import { NumpadService } from '../../components/numpad/numpad.service';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import { Cancelled } from '../../core/cancelled';
import { SaleAction, type SaleDocumentKind } from '../../core/enums';
import { escapeHtml, html } from '../../core/formats/markup.rules';
import { RendersService } from '../../core/formats/renders.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { AnnulReply, AnnulValues, DocumentHeader } from '../../core/records/document.model';
import type { PosSale } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { AnalyticsService } from '../../core/utils/analytics.service';
import { SaleService } from '../sale.service';

type PendingDocument = Pick<DocumentHeader, 'id' | 'document_key' | 'document_name'>;

/** What an operator does with a document that the cloud service has. `SaleActionsService` offers it. */
export abstract class DocumentActions {
  /**
   * These fields call `inject` while the object is built, so a subclass has to be created by
   * Angular or inside an injection context. The protected ones are shared with subclasses;
   * `analytics` and `apiRoutes` stay private here.
   */
  protected readonly settings = inject(Settings);
  protected readonly forms = inject(FormsService);
  protected readonly loaders = inject(LoadersService);
  protected readonly numpad = inject(NumpadService);
  protected readonly renders = inject(RendersService);
  protected readonly sales = inject(SaleService);
  private readonly analytics = inject(AnalyticsService);
  private readonly apiRoutes = inject(ApiRoutesService);

  /** Asks for the reason and annuls a document. A failure rejects as it came: the caller tells the operator. */
  async openAnnulSaleModal(
    kind: SaleDocumentKind,
    id: number,
    name: string,
    isFirstStep = false,
  ): Promise<AnnulReply> {
    // The reasons to choose from come with this reply, so it has to arrive before the form can
    // open. If the request rejects, no form is shown.
    const form = await this.loaders.showWhile('A Preparar Anulação...<br>Por Favor Aguarde.', () =>
      this.apiRoutes.getAnnulSale(kind, id),
    );
    // A reply without the `change_reason` field gives an empty list instead of an error.
    const choices = form['change_reason']?.choices ?? [];
    const { change_reason } = await this.forms.open({
      title: `${isFirstStep ? 'Passo 1: ' : ''}Anular ${name}`,
      formButtonText: 'Anular',
      formButtonColor: 'danger',
      cssClass: 'modal-medium-wide',
      fields: [
        {
          title: form['status_reason']?.label,
          fields: [{ id: 'change_reason', type: 'radio', required: true, options: choices }],
        },
      ],
    });
    // The comparison is strict and uses the value as the form gave it; `String()` is applied only
    // afterwards, for sending. When no choice matches, the reason text is sent empty.
    const reason = choices.find(({ value }) => value === change_reason);
    return this.annul(kind, id, name, {
      change_reason: String(change_reason),
      status_reason: reason?.text ?? '',
    });
  }

  /**
   * Sends the annulment once, and a second time only if the server answers that it wants a
   * confirmation. The second reply is returned as it comes, without another question.
   */
  private async annul(
    kind: SaleDocumentKind,
    id: number,
    name: string,
    values: AnnulValues,
  ): Promise<AnnulReply> {
    // Both attempts share this function, so they differ only in the values sent. The name is
    // escaped because the loader text contains markup.
    const send = (confirmed: AnnulValues) =>
      this.loaders.showWhile(
        `A Anular ${escapeHtml(name)}...<br>Por Favor Aguarde.`,
        () => this.apiRoutes.annulSale(kind, id, confirmed),
        { noDismiss: true },
      );
    const reply = await send(values);
    // Reached once per annulment, after the first reply: a rejected request is not counted, while
    // a reply that merely asks for confirmation is.
    this.analytics.sendViewAnalytics('pos/sale/annul');
    // The optional chaining lets an empty reply through as a finished annulment.
    if (reply?.error_code !== 'confirmation_required') return reply;
    if (!(await this.loaders.confirmActionAlert(reply.title, reply.message))) throw new Cancelled();
    // The code from the first reply goes back as `confirm`, next to the unchanged reason, which
    // ties the second request to the question the operator accepted.
    return send({ ...values, confirm: reply.code });
  }

  /**
   * A refusal throws inside `confirmCancel`, so the request below is reached only after a yes. The
   * `id` must be set, since the assertion merely silences the compiler.
   */
  async confirmCancelReceiptInPreparation({ id, document_key }: PendingDocument): Promise<unknown> {
    await this.confirmCancel(
      html`Recibo - ${document_key}`,
      'Ao confirmar, este recibo irá ser eliminado e todos os movimentos serão repostos e ficaram novamente pendentes.',
    );
    return this.cancel('Recibo', () => this.apiRoutes.cancelReceiptInPreparation(id!));
  }

  /** An open sale is itself again afterwards, and comes back as it was stored. */
  async confirmCancelSaleInPreparation(document: PosSale): Promise<PosSale>;
  async confirmCancelSaleInPreparation(document: PendingDocument): Promise<unknown>;
  async confirmCancelSaleInPreparation(document: PosSale | PendingDocument): Promise<unknown> {
    const name = document.document_name ?? '';
    // The two accepted types differ in their fields, so the key is looked for at run time and left
    // empty where the document has none.
    const key = 'document_key' in document ? document.document_key : '';
    await this.confirmCancel(
      html`${name} - ${key}`,
      html`Ao confirmar, a ${name} irá ser apagada e todos os items serão repostos.`,
    );
    // The request comes before the stored sale is touched: if it rejects, the sale keeps its `id`
    // and `document_status`.
    const reply = await this.cancel(name, () => this.apiRoutes.cancelSaleInPreparation(document.id!));
    // `guid` tells an open sale from a plain document header. A header has nothing to store, so
    // the server's reply is returned directly.
    if (!('guid' in document)) return reply;
    // `document_status` is taken out by the destructuring and `id` becomes null, while all other
    // fields of the newest sale stay. The sale thus no longer points at the cancelled document.
    return this.save(
      document,
      ({ document_status, ...newest }) => ({ ...newest, id: null }),
      SaleAction.cancel_id,
    );
  }

  /**
   * Turns a "no" into a rejection, so callers need no check of their own. Both texts go into the
   * alert unchanged; callers build those that hold document data with `html`.
   */
  private async confirmCancel(what: string, consequence: string): Promise<void> {
    if (!(await this.loaders.confirmActionAlert(`Confirma Cancelar ${what}?`, consequence)))
      throw new Cancelled();
  }

  /**
   * Takes the request as a function so that it starts under the loader. Failures pass through
   * `explain`, unlike in `annul`, where they reach the caller untouched.
   */
  private cancel(name: string, request: () => Promise<unknown>): Promise<unknown> {
    return this.loaders
      .showWhile(`A Cancelar ${escapeHtml(name)}...<br>Por Favor Aguarde.`, request, { noDismiss: true })
      .catch(this.loaders.explain(`Cancelar ${name}`));
  }

  /** More than `most` is given back all the same, with a warning: the sale itself keeps the tip within the change. */
  async askAmountTipModal(start: number, most = 0): Promise<number> {
    // The same number of decimals serves the numpad and the amount in the warning.
    const decimals = this.settings.currencyNumDecimals;
    const { amount_tip } = await this.numpad.open({
      options: [{ field: 'amount_tip', type: 'currency', text: 'Gorjeta', decimals }],
      data: { amount_tip: start },
    });
    // Input that cannot be read as a number counts as 0, and the result is rounded before it is
    // compared with the limit.
    const tip = this.renders.round2Currency(this.renders.getFloat(amount_tip) || 0);
    // A `most` of 0 means that no limit is checked. With `most` 5 and an entry of 7 the warning
    // appears and 7 is still returned.
    if (most && tip > most) {
      this.loaders.handleLoadingMessageError(
        'Valor Máximo de Gorjeta Ultrapassado!',
        `O valor da gorjeta não deve ser superior ao valor do troco.<br>Valor Máximo: ${this.renders.renderFormatCurrency(most, { decimals })}`,
        { rawTitle: true },
      );
    }
    return tip;
  }

  /** Adds a tip to a document that is already there. */
  async openAddAmountTipSaleModal(kind: SaleDocumentKind, id: number): Promise<void> {
    // No limit is passed, so the warning about the change cannot appear here. The numpad starts at
    // 0 and not at a tip the document may have.
    const amount_tip = await this.askAmountTipModal(0);
    await this.loaders
      .showWhile(
        'A Adicionar Gorjeta...<br>Por Favor Aguarde.',
        () => this.apiRoutes.addTipSale(kind, id, { amount_tip }),
        { noDismiss: true },
      )
      .catch(this.loaders.explain('Adicionar Gorjeta'));
  }

  /** Gives the stored sale; where nothing was stored the operator has read why. */
  protected save(sale: PosSale, change: (newest: PosSale) => PosSale, action: SaleAction): Promise<PosSale> {
    return this.sales.changePosSale(sale, change, action);
  }
}
