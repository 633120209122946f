/*
 * Carries out changes to documents through the API, each after a question to the operator and
 * under a loading message that cannot be dismissed. Annulling first fetches the possible reasons,
 * then sends, and sends once more if the reply wants a confirmation. Failures end differently:
 * annulling rejects to the caller, cancelling shows the error and gives false or `Cancelled`, and
 * a tip explains its error here. A declined confirmation is thrown as `Cancelled`, so nothing
 * after it runs.
 */
import { inject, Injectable } from '@angular/core';
import type { FormField } from '../../components/forms/form.model';
import { FormsService } from '../../components/forms/forms.service';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import { Cancelled } from '../../core/cancelled';
import { SaleAction, type SaleDocumentKind } from '../../core/enums';
import { escapeHtml, html } from '../../core/formats/markup.rules';
import { explainSilence } from '../../core/http/failure.rules';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { AnnulReply, AnnulValues, DocumentHeader } from '../../core/records/document.model';
import type { PosSale } from '../../core/records/sale.model';
import { AnalyticsService } from '../../core/utils/analytics.service';
import { SalePromptsService } from '../sale-prompts.service';
import { SaleService } from '../sale.service';

/**
 * Without an answer nobody knows whether the tip was stored, and simply trying again could add it
 * twice.
 */
const TIP_MAY_BE_ADDED =
  'A gorjeta pode ter ficado registada, apesar de não haver resposta. Veja o documento antes de a adicionar outra vez.';

type PendingDocument = Pick<DocumentHeader, 'id' | 'document_key' | 'document_name'>;

/** What an operator does with a document that the cloud service has: annul it, cancel its preparation, add a tip. */
@Injectable({ providedIn: 'root' })
export class DocumentActionsService {
  private readonly analytics = inject(AnalyticsService);
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly forms = inject(FormsService);
  private readonly loaders = inject(LoadersService);
  private readonly prompts = inject(SalePromptsService);
  private readonly sales = inject(SaleService);

  /** Asks for the reason and annuls a document. A failure rejects as it came: the caller tells the operator. */
  async openAnnulSaleModal(
    kind: SaleDocumentKind,
    id: number,
    name: string,
    isFirstStep = false,
  ): Promise<AnnulReply> {
    const form = await this.loaders.showWhile('A Preparar Anulação...<br>Por Favor Aguarde.', () =>
      this.apiRoutes.getAnnulSale(kind, id),
    );
    const choices = form['change_reason']?.choices ?? [];
    // A label that is missing arrives as undefined, which makes `askReason` use its own default
    // heading.
    const change_reason = await this.askReason(
      `${isFirstStep ? 'Passo 1: ' : ''}Anular ${name}`,
      form['status_reason']?.label,
      choices,
    );
    // `askReason` returns text and the comparison is strict, so a choice is found only if its
    // value is text as well. If none is found, `status_reason` goes out empty.
    const reason = choices.find(({ value }) => value === change_reason);
    return this.annul(kind, id, name, {
      change_reason,
      status_reason: reason?.text ?? '',
    });
  }

  /** No document is annulled without a reason: the tax authority wants to know. */
  async askReason(
    title: string,
    heading = 'Motivo de Anulação',
    options: NonNullable<FormField['options']>,
  ): Promise<string> {
    const { change_reason } = await this.forms.open({
      title,
      formButtonText: 'Anular',
      formButtonColor: 'danger',
      cssClass: 'modal-medium-wide',
      fields: [
        {
          title: heading,
          fields: [{ id: 'change_reason', title: heading, type: 'radio', required: true, options }],
        },
      ],
      confirm: ({ change_reason }) => {
        if (change_reason) return true;
        this.loaders.handleLoadingMessageError(
          'Indicar Motivo de Anulação',
          'Deve indicar um motivo de anulação para anular o documento.',
        );
        return false;
      },
    });
    return String(change_reason);
  }

  private async annul(
    kind: SaleDocumentKind,
    id: number,
    name: string,
    values: AnnulValues,
  ): Promise<AnnulReply> {
    // Used for both attempts, so that the second differs from the first only in its values.
    const send = (confirmed: AnnulValues) =>
      this.loaders.showWhile(
        `A Anular ${escapeHtml(name)}...<br>Por Favor Aguarde.`,
        () => this.apiRoutes.annulSale(kind, id, confirmed),
        { noDismiss: true },
      );
    const reply = await send(values);
    // Stands after the first reply: an annulment that needs a confirmation is counted once, and
    // one whose request rejects is not counted.
    this.analytics.sendViewAnalytics('pos/sale/annul');
    // This reply is a question and not yet a result. Any other, also an empty one, goes to the
    // caller as it is.
    if (reply?.error_code !== 'confirmation_required') return reply;
    if (!(await this.loaders.confirmActionAlert(reply.title, reply.message))) throw new Cancelled();
    // The code of the first reply goes back as `confirm`, beside the same reason. What comes now
    // is returned without asking again.
    return send({ ...values, confirm: reply.code });
  }

  /** Resolves with false when it was not cancelled, as the operator has read; rejects when he declines. */
  async confirmCancelReceiptInPreparation({ id, document_key }: PendingDocument): Promise<boolean> {
    await this.confirmCancel(
      html`Recibo - ${document_key}`,
      'Ao confirmar, este recibo irá ser eliminado e todos os movimentos serão repostos e ficarão novamente pendentes.',
    );
    return this.cancel('Recibo', () => this.apiRoutes.cancelReceiptInPreparation(id!));
  }

  /** Likewise. An open sale is itself again afterwards, and comes back as it was stored. */
  async confirmCancelSaleInPreparation(document: PosSale): Promise<PosSale>;
  async confirmCancelSaleInPreparation(document: PendingDocument): Promise<boolean>;
  async confirmCancelSaleInPreparation(document: PosSale | PendingDocument): Promise<unknown> {
    const name = document.document_name ?? '';
    const key = 'document_key' in document ? document.document_key : '';
    await this.confirmCancel(
      html`${name} - ${key}`,
      html`Ao confirmar, a ${name} irá ser apagada e todos os items serão repostos.`,
    );
    const isDone = await this.cancel(name, () => this.apiRoutes.cancelSaleInPreparation(document.id!));
    // The overloads are gone at run time, so `guid` alone tells an open sale from a listed
    // document. A listed document that carried one would be changed like a sale.
    if (!('guid' in document)) return isDone;
    // This overload promises a sale and cannot answer false. The operator has already read the
    // error in `cancel`, so `Cancelled` only stops the caller.
    if (!isDone) throw new Cancelled();
    // Works on the newest state of the sale, not on the `document` passed in. It drops
    // `document_status` and sets the id to null, while lines and all other fields stay.
    return this.sales.changePosSale(
      document,
      ({ document_status, ...newest }) => ({ ...newest, id: null }),
      SaleAction.cancel_id,
    );
  }

  private async confirmCancel(what: string, consequence: string): Promise<void> {
    // Throwing spares the callers a check: their request stands after this call and is never sent
    // when the operator declines.
    if (!(await this.loaders.confirmActionAlert(`Confirma Cancelar ${what}?`, consequence)))
      throw new Cancelled();
  }

  private async cancel(name: string, request: () => Promise<unknown>): Promise<boolean> {
    try {
      // The message is markup, as its line break shows, so the name is escaped before it goes in.
      const wait = `A Cancelar ${escapeHtml(name)}...<br>Por Favor Aguarde.`;
      await this.loaders.showWhile(wait, request, { noDismiss: true });
      return true;
    } catch (error) {
      // The error ends here and becomes false, so callers must look at the result; a `catch` of
      // theirs would not see a failed request.
      this.loaders.handleLoadingMessageError(`Cancelar ${name}`, error);
      return false;
    }
  }

  /** Adds a tip to a document that is already there. */
  async openAddAmountTipSaleModal(kind: SaleDocumentKind, id: number): Promise<void> {
    const amount_tip = await this.prompts.askAmountTipModal(0);
    // The `catch` covers the request only. If asking for the amount rejects, that goes to the
    // caller and nothing is sent.
    await this.loaders
      .showWhile(
        'A Adicionar Gorjeta...<br>Por Favor Aguarde.',
        () => explainSilence(this.apiRoutes.addTipSale(kind, id, { amount_tip }), () => TIP_MAY_BE_ADDED),
        { noDismiss: true },
      )
      .catch(this.loaders.explain('Adicionar Gorjeta'));
  }
}
