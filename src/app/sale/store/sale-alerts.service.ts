import { inject, Injectable, signal } from '@angular/core';
import { HandlersService } from '../../core/events/handlers.service';
import { DatesService } from '../../core/formats/dates.service';
import { html } from '../../core/formats/markup.rules';
import { failureText, isRefused, isUnanswered } from '../../core/http/failure.rules';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { PosSale } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { getSaleBillingName, listOf, saleWord, sellerWord } from './sale-names.rules';

/** Tells the operator why a sale can't be worked on, and leads him back to where he chooses another. */
@Injectable({ providedIn: 'root' })
export class SaleAlertsService {
  private readonly settings = inject(Settings);
  private readonly dates = inject(DatesService);
  private readonly handlers = inject(HandlersService);
  private readonly loaders = inject(LoadersService);
  private readonly leaving = signal(false);

  /** The operator reads why he can't go on with his sale. */
  get isLeaving(): boolean {
    return this.leaving();
  }

  /** The last change of the sale was not stored. When the master station did not answer, it may have been. */
  errorPosSaleSave(error?: unknown): void {
    const word = saleWord(this.settings);
    const title = `Erro ao Gravar ${word}!`;
    // This terminal can store nothing: trying again would change nothing.
    if (isRefused(error)) return this.leaveSale(title, failureText(error));
    this.leaveSale(
      title,
      isUnanswered(error)
        ? `O Posto Principal não respondeu: ainda não se sabe se as últimas alterações da ${word} ficaram guardadas.<br><br>Por favor confirme-as na ${word}, assim que ele voltar, antes de as repetir.`
        : `Não foi possível guardar os dados da ${word}.<br><br>Por favor volte às ${word}s e tente novamente.`,
    );
  }

  /** `stored` is the sale as others have left it, or null when it is there no more. */
  saleOutOfDate(sale: PosSale, stored: PosSale | null): void {
    const name = getSaleBillingName(stored ?? sale, this.settings);
    const word = saleWord(this.settings);
    if (stored) {
      this.leaveSale(
        html`A ${name} está Desactualizada!`,
        `A ${word} já foi entretanto actualizada por outro posto de trabalho:${this.lines([
          ['Terminal', stored.updated_terminal_name],
          ['Data', this.savedAt(stored)],
          ['Operador', stored.updated_fullname],
          [sellerWord(this.settings), stored._salesman],
        ])}`,
      );
    } else {
      this.leaveSale(
        html`A ${name} já foi Fechada!`,
        `Esta ${word} já foi entretanto fechada por outro posto de trabalho.`,
      );
    }
  }

  async saleAlreadyLocked(sale: PosSale | null): Promise<void> {
    const name = getSaleBillingName(sale, this.settings);
    const word = saleWord(this.settings);
    if (!sale) {
      return this.loaders.showAlert(
        `A ${name} já foi fechada!`,
        `Esta ${word} já foi entretanto fechada por outro terminal.`,
      );
    }
    const holder = this.lines([
      ['Terminal', sale.updated_terminal_name],
      [sellerWord(this.settings), sale._salesman],
      ['Data e Hora', this.savedAt(sale)],
    ]);
    await this.loaders.showAlert(
      html`A ${name} está bloqueada!`,
      `Esta ${word} foi bloqueada e está a ser usada por outro terminal:${holder}<br><br><span class="t-small">Nota: Apenas poderá aceder à ${word} quando esta for desbloqueada pelo outro terminal.</span>`,
    );
  }

  saleNotLocked(): Promise<void> {
    const word = saleWord(this.settings);
    return this.loaders.showAlert(
      `Erro ao Bloquear ${word} ao Terminal!`,
      `Não foi possível bloquear a ${word} ao terminal. Por favor tente novamente!`,
    );
  }

  /** The document exists, so nobody may charge the sale again although it still stands among the open ones. */
  finalizedSaleStays(sale: PosSale): Promise<void> {
    const name = getSaleBillingName(sale, this.settings);
    if (sale.is_partial) {
      // The rest of the table is still to be paid, and what was paid may still stand among it.
      return this.loaders.showAlert(
        html`O Pagamento Parcial da ${name} já está Facturado!`,
        html`O documento de <b>${sale._total_amount}</b> foi emitido, mas não foi possível actualizar a
          ${name}. Se lá continuarem, por favor não volte a cobrar estes artigos:` + listOf(sale.details),
      );
    }
    return this.loaders.showAlert(
      html`A ${name} já está Facturada!`,
      html`O documento de <b>${sale._total_amount}</b> foi emitido, mas não foi possível retirar a ${name} das
        vendas em aberto.<br /><br />Por favor não volte a facturá-la: será retirada assim que possível.`,
    );
  }

  /** Lines of it can't be read any more; what is left stays where it is. */
  saleIsDamaged(stored: Partial<PosSale> | null): Promise<void> {
    const word = saleWord(this.settings);
    const name = stored?.number
      ? getSaleBillingName({ ...stored, number: stored.number }, this.settings)
      : word;
    return this.loaders.showAlert(
      html`A ${name} está Danificada!`,
      html`Nem todos os artigos da ${name} podem ser lidos, e por isso têm de ser lançados de novo. Total
        registado: <b>${stored?._total_amount ?? '?'}</b>.<br /><br />Nada foi apagado. As outras ${word}s não
        são afectadas.`,
    );
  }

  /** Several saves may fail together: one alert is enough. None when the session has ended: the till sees no sales then. */
  private leaveSale(title: string, text: string): void {
    if (this.leaving() || !this.settings.companyCode) return;
    this.leaving.set(true);
    void this.loaders
      .showAlert(title, text, { confirmText: `Voltar para ${saleWord(this.settings)}s` })
      .finally(() => {
        this.handlers.gotoTablesSubject.next(true);
        this.leaving.set(false);
      });
  }

  private lines(facts: readonly (readonly [string, string | null | undefined])[]): string {
    return facts.map(([name, value]) => html`<br />- ${name}: <b>${value}</b>`).join('');
  }

  private savedAt({ updated }: PosSale): string {
    return updated ? this.dates.getLocalDateTimeStr(false, updated) : '';
  }
}
