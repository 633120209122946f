import { inject, Injectable } from '@angular/core';
import { CashCalculatorService } from '../components/cash-calculator/cash-calculator.service';
import { ReportOutputService } from '../components/screens/report-output.service';
import { dropCancelled } from '../core/cancelled';
import { deployment } from '../core/environment';
import { DatesService } from '../core/formats/dates.service';
import { RendersService } from '../core/formats/renders.service';
import { failureText } from '../core/http/failure.rules';
import { LoadersService, type TellFailure } from '../core/overlays/loaders.service';
import type { PrintReply } from '../core/records/print-reply.model';
import type { TillSession } from '../core/records/till.model';
import { Settings } from '../core/session/settings';
import { CompleteFiguresService } from '../offline/complete-figures.service';
import { SalePrintsService } from '../sale/printing/sale-prints.service';
import { countTicket } from './count-ticket.rules';
import { withRemark } from './remark.rules';
import { TillRequests } from './till-requests';

interface SummaryOptions {
  noCashDrawer?: boolean;
  /** Whose figures they are; without one, those of all tills. */
  session?: number | string;
}

/** What is closed can't be closed once more, but it can still be printed. */
export const PRINT_LATER = 'imprima o talão em Caixa, no Histórico de Caixas.';
const RECEIPT_PRINTER = 'receipt_printer';

/** The figures of a till or day on paper. */
@Injectable({ providedIn: 'root' })
export class TillPrintsService {
  private readonly cashCalculator = inject(CashCalculatorService);
  private readonly dates = inject(DatesService);
  private readonly figures = inject(CompleteFiguresService);
  private readonly loaders = inject(LoadersService);
  private readonly prints = inject(SalePrintsService);
  private readonly renders = inject(RendersService);
  private readonly reports = inject(ReportOutputService);
  private readonly requests = inject(TillRequests);
  private readonly settings = inject(Settings);

  /** On paper or on the screen, as the operator likes. */
  async printSummary(
    action: string,
    title: string,
    options: SummaryOptions,
    request: (isHtml: boolean) => Promise<PrintReply>,
  ): Promise<true> {
    if ((await this.reports.askReportOutput()) === 'html')
      await this.reports.openReportPreview(
        title,
        await this.requests.read(action, () => request(true), options.session),
      );
    else await this.printTicket(action, options, () => request(false));
    return true;
  }

  /** He waits until it is on paper: whoever sees nothing happen has it printed twice. */
  printTicket(
    action: string,
    { session, noCashDrawer = false }: SummaryOptions,
    request: () => Promise<PrintReply>,
  ): Promise<void> {
    const print = async () => {
      const ticket = await this.withWhatIsMissing(request(), session);
      await this.prints.onSendPrintSale(RECEIPT_PRINTER, ticket, { noCashDrawer });
    };
    return this.requests.read(action, print, session);
  }

  /** On a station that can't send them, sales that were made offline are missing in the figures of the cloud service. */
  async withWhatIsMissing(ticket: Promise<PrintReply>, session?: number | string): Promise<PrintReply> {
    const missing = this.figures.whatIsMissing(session);
    return withRemark(await ticket, await missing, this.columns);
  }

  private get columns(): number {
    return this.prints.paperOf().columns || 40;
  }

  /** The close counts with or without its paper. */
  async printClosing(reply: PrintReply): Promise<void> {
    const tell: TellFailure = (_action, error) =>
      void this.loaders.showAlert(
        'Falta o Talão!',
        `O fecho foi feito. Por favor, ${PRINT_LATER}<br><br>${failureText(error)}`,
      );
    await this.prints.onSendPrintSale(RECEIPT_PRINTER, reply, { tell }).catch(dropCancelled);
  }

  /** Has the drawer counted, and prints the difference to what should be in it; `missing` says what that lacks. */
  async printEstimatedSession(session: TillSession, missing: string): Promise<true> {
    const declared = await this.cashCalculator.open({
      title: 'Apuramento de Caixa',
      submitText: 'Imprimir Apuramento',
    });
    const { companyName } = this.settings;
    const ticket = countTicket(session, declared, {
      columns: this.columns,
      companyName,
      issuedAt: this.dates.getLocalDateTimeStr(),
      makerSite: deployment.support?.siteUrl ?? '',
      read: (text) => this.renders.readAmount(text),
      write: (amount) => this.renders.renderFormatCurrency(amount, { noSymbol: true }),
    });
    void this.prints
      .onSendPrintSale(RECEIPT_PRINTER, withRemark([ticket], missing, this.columns), { noCashDrawer: true })
      .catch(dropCancelled);
    return true;
  }
}
