import { inject, Injectable } from '@angular/core';
import { CashCalculatorService } from '../components/cash-calculator/cash-calculator.service';
import { FormsService } from '../components/forms/forms.service';
import { entriesFor } from '../components/menus/menu.rules';
import { MenusService } from '../components/menus/menus.service';
import { SelectorsService } from '../components/pickers/selectors.service';
import { ReportOutputService } from '../components/screens/report-output.service';
import { ApiRoutesService } from '../core/api-routes/api-routes.service';
import { Cancelled } from '../core/cancelled';
import { deployment } from '../core/environment';
import { html } from '../core/formats/markup.rules';
import { DatesService } from '../core/formats/dates.service';
import { RendersService } from '../core/formats/renders.service';
import { explainSilence } from '../core/http/failure.rules';
import { NavService } from '../core/navigation/nav.service';
import { LoadersService } from '../core/overlays/loaders.service';
import { PlatformService } from '../core/platform/platform.service';
import type { PrintReply } from '../core/records/print-reply.model';
import type { TillMovement, TillSession } from '../core/records/till.model';
import { lackingRight } from '../core/rights/lacking-right.rules';
import { AuthService } from '../core/session/auth.service';
import { Settings } from '../core/session/settings';
import { TokensService } from '../core/session/tokens.service';
import { succeeds } from '../core/utils';
import { isSameId } from '../core/utils/values.rules';
import type { Printable } from '../devices/printing/print-commands.rules';
import { UnsentDocumentsService } from '../offline/unsent-documents.service';
import { SalePrintsService } from '../sale/printing/sale-prints.service';
import { countTicket } from './count-ticket.rules';
import { TillClosingService } from './till-closing.service';
import { TillMovementsService } from './till-movements.service';
import { TillRequests } from './till-requests';
import {
  type CloseDayChoice,
  closeDayMenu,
  type CloseTillChoice,
  closeTillMenu,
  dateProblem,
  isOwnDay,
  isOwnSession,
  type TillChoice,
  tillMenu,
} from './till-session.rules';

type Id = number | string;
type OpeningWay = 'calculator' | 'set-working-capital';

const RECEIPT_PRINTER = 'receipt_printer';
/** Whoever closes his own till reads that it was printed before the till is gone. */
const PRINT_SEEN = 2000;
const MAY_BE_CLOSED = 'O fecho pode ter sido feito, apesar de não haver resposta.';
/** What is closed can't be closed once more, but it can still be printed. */
const PRINT_LATER = 'imprima o talão em Caixa, no Histórico de Caixas.';

/**
 * What can be done with a till's session and with a location's day. Each operation rejects with `Cancelled` when the
 * operator steps back, and also when it fails: he has read why.
 */
@Injectable({ providedIn: 'root' })
export class TillsPosService {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly auth = inject(AuthService);
  private readonly settings = inject(Settings);
  private readonly cashCalculator = inject(CashCalculatorService);
  private readonly closing = inject(TillClosingService);
  private readonly dates = inject(DatesService);
  private readonly forms = inject(FormsService);
  private readonly loaders = inject(LoadersService);
  private readonly menus = inject(MenusService);
  private readonly movements = inject(TillMovementsService);
  private readonly nav = inject(NavService);
  private readonly platform = inject(PlatformService);
  private readonly renders = inject(RendersService);
  private readonly reports = inject(ReportOutputService);
  private readonly requests = inject(TillRequests);
  private readonly salePrints = inject(SalePrintsService);
  private readonly selectors = inject(SelectorsService);
  private readonly tokens = inject(TokensService);
  private readonly unsent = inject(UnsentDocumentsService);

  /** Opens the till with the money that is in it. */
  async openSetWorkingCapitalModal(preset?: OpeningWay): Promise<unknown> {
    await this.loaders.closeAllOverlays();
    const way = this.platform.isWeb ? (preset ?? (await this.askOpeningWay())) : 'set-working-capital';
    if (way === 'set-working-capital')
      return this.requests.askAmount({
        field: 'working_capital',
        text: 'Fundo de Maneio',
        preset: this.settings.appSessionWorkingCapital,
        formButtonText: 'Confirmar',
        useDismiss: false,
        send: (amount) => this.setWorkingCapital(amount),
      });
    let reply: unknown;
    await this.cashCalculator.open({
      title: 'Contador de Dinheiro',
      submitText: 'Definir Fundo de Maneio',
      confirm: async (total) => {
        if (!(await this.requests.isBelievable(total))) return false;
        reply = await this.setWorkingCapital(total);
        return true;
      },
    });
    return reply;
  }

  /** The money with which the next session of this terminal begins. */
  async openSetDefaultWorkingCapitalModal(): Promise<unknown> {
    await this.loaders.closeAllOverlays();
    return this.requests.askAmount({
      field: 'working_capital',
      text: 'Fundo de Maneio',
      formButtonText: 'Confirmar',
      useDismiss: false,
      send: (amount) =>
        this.requests.send('Definir Fundo de Maneio - Dia Seguinte', () =>
          this.apiRoutes.setTerminalDefaultWorkingCapital(this.settings.terminalId, amount),
        ),
    });
  }

  printSession(id: Id): Promise<true> {
    return this.printSummary('Imprimir Caixa', 'Resumo de Caixa:', { noCashDrawer: true }, (isHtml) =>
      this.apiRoutes.printSession(id, isHtml),
    );
  }

  /** `date` may be a range: two dates joined by "__". */
  printLocation(id: Id, date: string, isRestResume = false): Promise<true> {
    return this.printSummary('Imprimir Dia', 'Resumo de Dia:', {}, (isHtml) =>
      this.apiRoutes.printLocation(id, date, isHtml, isRestResume),
    );
  }

  /** The same on paper, without asking whether the screen would do. */
  async printLocationTicket(id: Id, date: string): Promise<void> {
    const reply = await this.requests.read('Imprimir Dia', () => this.apiRoutes.printLocation(id, date));
    await this.salePrints.onSendPrintSale(RECEIPT_PRINTER, reply);
  }

  async closeSession(id: Id): Promise<CloseTillChoice> {
    if (!this.menus.context.rights.hasPermissionCloseSession()) return this.refuseClosing('a Caixa');
    const isOwn = isOwnSession(this.settings, id);
    if (isOwn) await this.refuseOpenSales();
    const choice = await this.menus.choose(closeTillMenu, {
      title: 'Confirma Fecho de Caixa?',
      subTitle: closingSubTitle(isOwn),
    });
    return this.endSession(id, choice, isOwn, PRINT_SEEN);
  }

  /** What can be done with a session of the history. */
  async openSessionActions(id: Id): Promise<TillChoice> {
    const isOwn = isOwnSession(this.settings, id);
    const choice = await this.menus.choose(tillMenu, {
      title: 'Seleccione uma Opção:',
      subTitle: closingSubTitle(isOwn),
    });
    if (choice === 'view-till') {
      await this.nav.gotoPosTab(null, 'tills', `session-${id}`);
      return choice;
    }
    if (isOwn) await this.refuseOpenSales();
    return this.endSession(id, choice, isOwn);
  }

  /** Ends every till of the location. Who chose it among others reads its name in the question: `place`. */
  async closeLocation(id: Id, date: string, place?: string): Promise<CloseDayChoice> {
    const { context } = this.menus;
    if (!context.rights.hasPermissionCloseDay()) return this.refuseClosing('o Dia');
    const isOwn = isOwnDay(this.settings, id, date);
    if (isOwn) await this.refuseOpenSales();
    const title = 'Confirma Fecho de Dia?';
    const subTitle = isOwn
      ? `O Fecho do Dia ${date} irá encerrar todas as caixas da localização seleccionada e Sair da aplicação.`
      : `O Fecho de Dia ${date} irá encerrar todas as caixas da localização seleccionada`;
    const choice = place
      ? ((await this.loaders.offerWaysOut(
          title,
          html`<b>${place}</b><br /><br />${subTitle}`,
          entriesFor(closeDayMenu, context).map(({ value, text }) => ({
            text: text!,
            color: value === 'close-location' ? 'danger' : 'primary',
            answer: value!,
          })),
          'Cancelar',
        )) as CloseDayChoice)
      : await this.menus.choose(closeDayMenu, { title, subTitle });
    const prints = choice === 'close-and-print-location';
    // What this station still holds belongs to its own location.
    if (isSameId(id, this.settings.locationId)) await this.unsent.refuseWhileAnyWait();
    await this.close('Dia', prints, isOwn, PRINT_SEEN, () => this.apiRoutes.closeLocation(id, date, prints));
    return choice;
  }

  /** Has the drawer counted, and prints the difference to what should be in it. */
  async printEstimatedSession(session: TillSession): Promise<true> {
    const declared = await this.cashCalculator.open({
      title: 'Apuramento de Caixa',
      submitText: 'Imprimir Apuramento',
    });
    const { companyName } = this.settings;
    const ticket = countTicket(session, declared, {
      columns: this.salePrints.paperOf().columns || 40,
      companyName,
      issuedAt: this.dates.getLocalDateTimeStr(),
      makerSite: deployment.support?.siteUrl ?? '',
      read: (text) => this.renders.readAmount(text),
      write: (amount) => this.renders.renderFormatCurrency(amount, { noSymbol: true }),
    });
    void this.print(ticket, { noCashDrawer: true });
    return true;
  }

  openAddTillBound(isOutbound: boolean): Promise<TillMovement> {
    return this.movements.add(isOutbound);
  }
  openTillBoundActions(id: Id, movement: TillMovement): Promise<true> {
    return this.movements.openActions(id, movement);
  }

  /** A date, or two joined by "__": to see what was sold then, or to close that day. */
  async askViewLocationDate(isRange = false, isClosing = false): Promise<string> {
    if (!isClosing && !this.menus.context.rights.hasPermissionViewDayTotals())
      await this.loaders.refuse(...lackingRight('consultar Totais do Dia'));
    const kind = isClosing ? 'Fecho' : 'Consulta';
    const date = (id: string, label: string) => ({ id, label, type: 'date', required: true });
    const { sessions_date, sessions_date2 } = await this.forms.open({
      title: isRange ? 'Indique a Data de Início:' : `Indique a Data de ${kind}:`,
      cssClass: 'modal-small modal-auto',
      formButtonText: 'Confirmar',
      fields: [
        {
          fields: isRange
            ? [date('sessions_date', 'Data de Início'), date('sessions_date2', 'Data de Fim')]
            : [date('sessions_date', `Data de ${kind}`)],
        },
      ],
      confirm: ({ sessions_date: first, sessions_date2: last }) => {
        const problem = dateProblem(first, isRange ? last : first);
        if (problem) this.loaders.handleLoadingMessageError('Data Inválida!', problem, { rawTitle: true });
        return !problem;
      },
    });
    return isRange ? `${sessions_date}__${sessions_date2}` : String(sessions_date);
  }

  private askOpeningWay(): Promise<OpeningWay> {
    return this.selectors.openSelectOptionModal<OpeningWay>(
      [
        { value: 'calculator', text: 'Usar Contador de Dinheiro', icon: 'calculator-outline' },
        { value: 'set-working-capital', text: 'Definir Fundo de Maneio', icon: 'cash-outline' },
      ],
      null,
      { title: 'Abertura de Caixa' },
    );
  }

  private async setWorkingCapital(amount: number): Promise<unknown> {
    // Another window may have asked at the same time: what it was told must not turn into this one's 0.
    if (!(await this.auth.isOpeningValueMissing())) {
      // It was this one, whose answer got lost.
      if (this.settings.appSessionWorkingCapital === amount) return undefined;
      return this.loaders.showAlert(
        'A Caixa já foi Aberta!',
        'O Fundo de Maneio já foi definido noutra janela ou noutro posto. O valor que indicou não foi guardado.',
      );
    }
    const reply = await this.requests.send('Definir Fundo de Maneio', () =>
      this.apiRoutes.setWorkingCapital({ working_capital: amount }),
    );
    this.settings.appSessionWorkingCapital = amount;
    return reply;
  }

  private refuseClosing(what: 'a Caixa' | 'o Dia'): Promise<never> {
    return this.loaders.refuse(
      `Não Pode Fechar ${what}!`,
      `O seu nível de acesso não permite fechar ${what.toLowerCase()}.<br>Para mais informação por favor contacte a gerência e tente novamente.`,
    );
  }

  private async refuseOpenSales(): Promise<void> {
    if (await this.closing.canCloseTills()) return;
    await this.closing.alertCanCloseTills();
    throw new Cancelled();
  }

  private async endSession<Choice extends CloseTillChoice>(
    id: Id,
    choice: Choice,
    isOwn: boolean,
    pause = 0,
  ): Promise<Choice> {
    const prints = choice === 'close-and-print-till';
    await this.unsent.refuseWhileAnyWait(({ session_id }) => isSameId(session_id, id));
    await this.close('Caixa', prints, isOwn, pause, () => this.apiRoutes.closeSession(id, prints));
    return choice;
  }

  /** The close counts once the cloud service has it, with or without its paper. */
  private async close(
    what: 'Caixa' | 'Dia',
    prints: boolean,
    isOwn: boolean,
    pause: number,
    request: () => Promise<PrintReply>,
  ): Promise<void> {
    const doing = prints ? `A Fechar e a Imprimir ${what}` : `A Fechar ${what}`;
    const reply = await this.requests.send(
      prints ? `Fechar e Imprimir ${what}` : `Fechar ${what}`,
      () => explainSilence(request(), () => MAY_BE_CLOSED + (prints ? ` Nesse caso, ${PRINT_LATER}` : '')),
      doing,
    );
    if (prints && !(await this.print(reply)))
      void this.loaders.showAlert('Falta o Talão!', `O fecho foi feito. Por favor, ${PRINT_LATER}`);
    if (!isOwn) return;
    if (prints && pause)
      await this.loaders.showWhile(
        `${doing}...<br>Por Favor Aguarde.`,
        () => new Promise((resolve) => setTimeout(resolve, pause)),
        { noDismiss: true },
      );
    this.tokens.quitApplication = true;
    await this.auth.onLogout();
  }

  private async printSummary(
    action: string,
    title: string,
    drawer: { noCashDrawer?: boolean },
    request: (isHtml: boolean) => Promise<PrintReply>,
  ): Promise<true> {
    const isHtml = (await this.reports.askReportOutput()) === 'html';
    const reply = await this.requests.read(action, () => request(isHtml));
    if (isHtml) await this.reports.openReportPreview(title, reply);
    else await this.salePrints.onSendPrintSale(RECEIPT_PRINTER, reply, drawer);
    return true;
  }

  /** False when there is no paper; the printer has told the operator why. */
  private print(data: Printable | PrintReply, options: { noCashDrawer?: boolean } = {}): Promise<boolean> {
    return succeeds(this.salePrints.onSendPrintSale(RECEIPT_PRINTER, data, options));
  }
}

const closingSubTitle = (isOwn: boolean): string =>
  isOwn
    ? 'O Fecho de Caixa irá encerrar a sessão seleccionada e Sair da aplicação.'
    : 'O Fecho de Caixa irá encerrar a sessão seleccionada';
