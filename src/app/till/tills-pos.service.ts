import { inject, Injectable } from '@angular/core';
import { CashCalculatorService } from '../components/cash-calculator/cash-calculator.service';
import { FormsService } from '../components/forms/forms.service';
import { entriesFor } from '../components/menus/menu.rules';
import { MenusService } from '../components/menus/menus.service';
import { SelectorsService } from '../components/pickers/selectors.service';
import { ApiRoutesService } from '../core/api-routes/api-routes.service';
import { Cancelled } from '../core/cancelled';
import { html } from '../core/formats/markup.rules';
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
import { delay } from '../core/utils';
import { isSameId } from '../core/utils/values.rules';
import { UnsentDocumentsService } from '../offline/unsent-documents.service';
import { TillClosingService } from './till-closing.service';
import { TillMovementsService } from './till-movements.service';
import { PRINT_LATER, TillPrintsService } from './till-prints.service';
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
} from './tills-pos.rules';

type Id = number | string;
type OpeningWay = 'calculator' | 'set-working-capital';

/** Whoever closes his own till reads that it was printed before the till is gone. */
const PRINT_SEEN = 2000;
const MAY_BE_CLOSED = 'O fecho pode ter sido feito, apesar de não haver resposta.';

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
  private readonly forms = inject(FormsService);
  private readonly loaders = inject(LoadersService);
  private readonly menus = inject(MenusService);
  private readonly movements = inject(TillMovementsService);
  private readonly nav = inject(NavService);
  private readonly platform = inject(PlatformService);
  private readonly renders = inject(RendersService);
  private readonly requests = inject(TillRequests);
  private readonly prints = inject(TillPrintsService);
  private readonly selectors = inject(SelectorsService);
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
    return this.prints.printSummary('Imprimir Caixa', 'Resumo de Caixa:', { noCashDrawer: true }, (isHtml) =>
      this.apiRoutes.printSession(id, isHtml),
    );
  }

  /** `date` may be a range: two dates joined by "__". */
  printLocation(id: Id, date: string, isRestResume = false): Promise<true> {
    return this.prints.printSummary('Imprimir Dia', 'Resumo de Dia:', {}, (isHtml) =>
      this.apiRoutes.printLocation(id, date, isHtml, isRestResume),
    );
  }

  /** The same on paper, without asking whether the screen would do. */
  printLocationTicket(id: Id, date: string): Promise<void> {
    return this.prints.printTicket('Imprimir Dia', {}, () => this.apiRoutes.printLocation(id, date));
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

  printEstimatedSession(session: TillSession): Promise<true> {
    return this.prints.printEstimatedSession(session);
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
    const action = prints ? `Fechar e Imprimir ${what}` : `Fechar ${what}`;
    const closing = async () => {
      const reply = await explainSilence(
        request(),
        () => MAY_BE_CLOSED + (prints ? ` Nesse caso, ${PRINT_LATER}` : ''),
      );
      if (prints) await this.prints.printClosing(reply);
      if (!isOwn) return;
      if (prints) await delay(pause);
      await this.auth.onLogout({ quits: true });
    };
    // Until he is signed out: who sold on meanwhile would lose his customer in the middle of a payment.
    await this.requests.send(action, closing, prints ? `A Fechar e a Imprimir ${what}` : `A Fechar ${what}`);
  }
}

const closingSubTitle = (isOwn: boolean): string =>
  isOwn
    ? 'O Fecho de Caixa irá encerrar a sessão seleccionada e Sair da aplicação.'
    : 'O Fecho de Caixa irá encerrar a sessão seleccionada';
