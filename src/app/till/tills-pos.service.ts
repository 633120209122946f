/*
 * Asks for the money that a till begins with and sends it, asks for the dates to view or close,
 * and hands printing on to `TillPrintsService`. The opening amount comes from a numpad or, on the
 * web, from a money counter; both ways meet in `setWorkingCapital`, which first asks whether the
 * value is still missing. Once sent, the amount is kept in the settings. The default for the next
 * session uses the same kind of numpad but leaves the settings untouched.
 */
import { inject, Injectable } from '@angular/core';
import { CashCalculatorService } from '../components/cash-calculator/cash-calculator.service';
import { FormsService } from '../components/forms/forms.service';
import { MenusService } from '../components/menus/menus.service';
import { SelectorsService } from '../components/pickers/selectors.service';
import { ApiRoutesService } from '../core/api-routes/api-routes.service';
import { LoadersService } from '../core/overlays/loaders.service';
import { PlatformService } from '../core/platform/platform.service';
import type { TillSession } from '../core/records/till.model';
import { lackingRight } from '../core/rights/lacking-right.rules';
import { AuthService } from '../core/session/auth.service';
import { Settings } from '../core/session/settings';
import { TillPrintsService } from './till-prints.service';
import { TillRequests } from './till-requests';
import { dateProblem } from './tills-pos.rules';

type Id = number | string;
type OpeningWay = 'calculator' | 'set-working-capital';

/**
 * The money that a till begins with, and the figures of tills and days. Each operation rejects with `Cancelled` when the
 * operator steps back, and also when it fails: he has read why.
 */
@Injectable({ providedIn: 'root' })
export class TillsPosService {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly auth = inject(AuthService);
  private readonly settings = inject(Settings);
  private readonly cashCalculator = inject(CashCalculatorService);
  private readonly forms = inject(FormsService);
  private readonly loaders = inject(LoadersService);
  private readonly menus = inject(MenusService);
  private readonly platform = inject(PlatformService);
  private readonly requests = inject(TillRequests);
  private readonly prints = inject(TillPrintsService);
  private readonly selectors = inject(SelectorsService);

  /** Opens the till with the money that is in it. */
  async openSetWorkingCapitalModal(preset?: OpeningWay): Promise<unknown> {
    await this.loaders.closeAllOverlays();
    // Away from the web the numpad is the only way, whatever `preset` says. On the web a `preset`
    // saves the question.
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
    // Carries the server's reply out of `confirm`, which itself can only answer true or false.
    let reply: unknown;
    await this.cashCalculator.open({
      title: 'Contador de Dinheiro',
      submitText: 'Definir Fundo de Maneio',
      // An unbelievable total answers false before anything is sent. A rejection from
      // `setWorkingCapital` passes through, so true is given only after it has resolved.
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
      // Sent for the terminal and not for the open session, hence without the check in
      // `setWorkingCapital` whether an opening value is still missing.
      send: (amount) =>
        this.requests.send('Definir Fundo de Maneio - Dia Seguinte', () =>
          this.apiRoutes.setTerminalDefaultWorkingCapital(this.settings.terminalId, amount),
        ),
    });
  }

  printSession(id: Id): Promise<true> {
    // `printSummary` tells the callback through `isHtml` which form it wants, so one route serves
    // both.
    const options = { noCashDrawer: true, session: id };
    return this.prints.printSummary('Imprimir Caixa', 'Resumo de Caixa:', options, (isHtml) =>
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
    // Leaves out `isHtml`, as there is no choice of form to pass on here.
    return this.prints.printTicket('Imprimir Dia', {}, () => this.apiRoutes.printLocation(id, date));
  }

  /** `missing`: what its figures lack. */
  printEstimatedSession(session: TillSession, missing = ''): Promise<true> {
    return this.prints.printEstimatedSession(session, missing);
  }

  /** A date, or two joined by "__": to see what was sold then, or to close that day. */
  async askViewLocationDate(isRange = false, isClosing = false): Promise<string> {
    // Viewing needs the right to the day's totals; for closing, that right is not asked here. The
    // form is held back only by `refuse` rejecting, since nothing returns after it.
    if (!isClosing && !this.menus.context.rights.hasPermissionViewDayTotals())
      await this.loaders.refuse(...lackingRight('consultar Totais do Dia'));
    const kind = isClosing ? 'Fecho' : 'Consulta';
    const date = (id: string, label: string) => ({ id, label, type: 'date', required: true });
    // Without a range the form has no second field, and `sessions_date2` is not used afterwards.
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
        // For a single day the first date stands in for the last as well: "2025-03-14" against
        // itself is no problem, whereas the absent second field would be reported as a missing
        // end.
        const problem = dateProblem(first, isRange ? last : first);
        if (problem) this.loaders.handleLoadingMessageError('Data Inválida!', problem, { rawTitle: true });
        // False tells the form that the dates were not accepted; the reason has been shown just
        // before.
        return !problem;
      },
    });
    // A range from 1 to 14 March gives "2025-03-01__2025-03-14", the form that `printLocation`
    // takes as its `date`.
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

  /**
   * Both ways of opening end here. If the value is already set to 50, giving 50 again ends
   * quietly, while giving 60 shows the message; neither sends anything.
   */
  private async setWorkingCapital(amount: number): Promise<unknown> {
    // Another window may have asked at the same time: what it was told must not turn into this one's 0.
    if (!(await this.auth.isOpeningValueMissing())) {
      // It was this one, whose answer got lost.
      if (this.settings.appSessionWorkingCapital === amount) return undefined;
      // This resolves and does not reject, so for the caller the opening has ended normally
      // although the amount was not sent.
      return this.loaders.showAlert(
        'A Caixa já foi Aberta!',
        'O Fundo de Maneio já foi definido noutra janela ou noutro posto. O valor que indicou não foi guardado.',
      );
    }
    const reply = await this.requests.send('Definir Fundo de Maneio', () =>
      this.apiRoutes.setWorkingCapital({ working_capital: amount }),
    );
    // Kept only after the sending has succeeded, because the numpad's `preset` and the comparison
    // above both read it as the value that is in force.
    this.settings.appSessionWorkingCapital = amount;
    return reply;
  }
}
