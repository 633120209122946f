/*
 * Closes a till session or a whole day of a location, and ends the operator's own session when
 * that is what was closed. Questions come before the request: whether the operator's own sales are
 * still open, which way of closing he wants, and what this station has yet to send. Both kinds of
 * closing then meet in `close`, which sends the request, prints when asked, and signs out. The
 * steps are awaited one after another, so a rejection at one of them keeps the later ones from
 * running.
 */
import { inject, Injectable } from '@angular/core';
import { entriesFor } from '../components/menus/menu.rules';
import { MenusService } from '../components/menus/menus.service';
import { ApiRoutesService } from '../core/api-routes/api-routes.service';
import { Cancelled, isCancelled } from '../core/cancelled';
import { html } from '../core/formats/markup.rules';
import { explainSilence } from '../core/http/failure.rules';
import { NavService } from '../core/navigation/nav.service';
import { LoadersService } from '../core/overlays/loaders.service';
import type { PrintReply } from '../core/records/print-reply.model';
import { AuthService } from '../core/session/auth.service';
import { Settings } from '../core/session/settings';
import { delay } from '../core/utils';
import { isSameId } from '../core/utils/values.rules';
import { UnsentDocumentsService } from '../offline/unsent-documents.service';
import { SaleStorageService } from '../sale/store/sale-storage.service';
import { mayCloseWithOpenSales } from './till-closing.rules';
import { PRINT_LATER, TillPrintsService } from './till-prints.service';
import { TillRequests } from './till-requests';
import {
  type CloseDayChoice,
  closeDayMenu,
  type CloseTillChoice,
  closeTillMenu,
  isOwnDay,
  isOwnSession,
  type TillChoice,
  tillMenu,
} from './tills-pos.rules';

type Id = number | string;

/** Whoever closes his own till reads that it was printed before the till is gone. */
const PRINT_SEEN = 2000;
const LOOKS_WHAT_WAITS = 'A Verificar Vendas por Sincronizar...<br>Por Favor Aguarde.';
/**
 * Shown when the request got no answer. `close` adds the hint about printing later when paper was
 * asked for.
 */
const MAY_BE_CLOSED = 'O fecho pode ter sido feito, apesar de não haver resposta.';

/**
 * Closes tills and days, unless somebody still has to pay. Each operation rejects with `Cancelled` when the operator steps
 * back, and also when it fails: he has read why.
 */
@Injectable({ providedIn: 'root' })
export class TillClosingService {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly auth = inject(AuthService);
  private readonly loaders = inject(LoadersService);
  private readonly menus = inject(MenusService);
  private readonly nav = inject(NavService);
  private readonly prints = inject(TillPrintsService);
  private readonly requests = inject(TillRequests);
  private readonly saleStorage = inject(SaleStorageService);
  private readonly settings = inject(Settings);
  private readonly unsent = inject(UnsentDocumentsService);

  /**
   * The right is checked before anything else, so an operator without it sees no menu. Open sales
   * are looked up only for his own session, because only that close also signs him out here.
   */
  async closeSession(id: Id): Promise<CloseTillChoice> {
    if (!this.menus.context.rights.hasPermissionCloseSession()) return this.refuseClosing('a Caixa');
    const isOwn = isOwnSession(this.settings, id);
    if (isOwn) await this.refuseOpenSales();
    const choice = await this.menus.choose(closeTillMenu, {
      title: 'Confirma Fecho de Caixa?',
      subTitle: closingSubTitle(isOwn),
    });
    // `PRINT_SEEN` is handed on only here and for days; a close from the history leaves the pause
    // at 0.
    return this.endSession(id, choice, isOwn, PRINT_SEEN);
  }

  /** What can be done with a session of the history. */
  async openSessionActions(id: Id): Promise<TillChoice> {
    const isOwn = isOwnSession(this.settings, id);
    const choice = await this.menus.choose(tillMenu, {
      title: 'Seleccione uma Opção:',
      subTitle: closingSubTitle(isOwn),
    });
    // Looking at a till closes nothing, so it returns before open sales are counted. It also
    // narrows `choice` to the two ways of closing that `endSession` accepts.
    if (choice === 'view-till') {
      await this.nav.gotoPosTab(null, 'tills', `session-${id}`);
      return choice;
    }
    // Here the menu comes first, unlike in `closeSession`: open sales matter only once the
    // operator has chosen to close.
    if (isOwn) await this.refuseOpenSales();
    return this.endSession(id, choice, isOwn);
  }

  /**
   * Ends every till of the location. `among`: it was chosen among others, so that its name stands in the question; and
   * whether that list knows the day as today's of this location.
   */
  async closeLocation(
    id: Id,
    date: string,
    among?: { name: string; isOwn: boolean },
  ): Promise<CloseDayChoice> {
    const { context } = this.menus;
    if (!context.rights.hasPermissionCloseDay()) return this.refuseClosing('o Dia');
    // A list that says `isOwn: false` does not settle it: `||` then still asks `isOwnDay`. Either
    // one is enough to make this a close that signs out.
    const isOwn = among?.isOwn || isOwnDay(this.settings, id, date);
    if (isOwn) await this.refuseOpenSales();
    const title = 'Confirma Fecho de Dia?';
    const subTitle = isOwn
      ? `O Fecho do Dia ${date} irá encerrar todas as caixas da localização seleccionada e Sair da aplicação.`
      : `O Fecho de Dia ${date} irá encerrar todas as caixas da localização seleccionada`;
    // Both branches offer the entries of `closeDayMenu` and give back one of its values. The first
    // turns them into buttons by hand, because the question has to carry the name of the location;
    // hence the cast.
    const choice = among
      ? ((await this.loaders.offerWaysOut(
          title,
          html`<b>${among.name}</b><br /><br />${subTitle}`,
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
    if (isSameId(id, this.settings.locationId))
      await this.loaders.showWhenSlow(LOOKS_WHAT_WAITS, () => this.unsent.settleBeforeDayCloses());
    await this.close('Dia', prints, isOwn, PRINT_SEEN, () => this.apiRoutes.closeLocation(id, date, prints));
    return choice;
  }

  /**
   * Whether no open sale keeps a till from being closed. When nobody can tell, the operator reads why and
   * the closing ends as cancelled.
   */
  async canCloseTills(): Promise<boolean> {
    // Settings that allow closing with open sales answer at once, without counting anything.
    if (mayCloseWithOpenSales(this.settings)) return true;
    try {
      const count = await this.loaders.showWhile(
        `A Verificar ${this.salesWord} em Aberto...<br>Por Favor Aguarde.`,
        () => this.saleStorage.countActivePosSales(),
      );
      return count === 0;
    } catch (error) {
      // A cancelled count passes through unchanged, so that the operator gets no failure message
      // for it. Any other error is explained, and the method gives no `false`: that would claim
      // there are open sales.
      if (isCancelled(error)) throw error;
      return this.loaders.fail(
        `Verificar ${this.salesWord} em Aberto`,
        'Não foi possível ler as vendas em curso. Verifique a ligação ao posto principal e tente novamente.',
      );
    }
  }

  async alertCanCloseTills(): Promise<void> {
    const word = this.salesWord;
    await this.loaders.confirmActionAlert(
      `Existem ${word} Abertas!`,
      `Não tem permissões para fechar caixas com ${word} em curso.<br><br>Antes de sair da aplicação, deve garantir que não deixa nenhuma em aberto.`,
      { hideCancel: true, confirmText: 'Ok, Compreendi' },
    );
    // Reached once the alert is answered: the operator is taken to the sales he has to finish. The
    // caller `refuseOpenSales` still throws `Cancelled` afterwards, which is what stops the close.
    this.auth.gotoPosSale();
  }

  private async refuseOpenSales(): Promise<void> {
    if (await this.canCloseTills()) return;
    await this.alertCanCloseTills();
    throw new Cancelled();
  }

  /**
   * `what` carries its article, so one value serves both texts: 'a Caixa' stands as it is in the
   * title and becomes 'a caixa' in the sentence. The promise never resolves, so callers can return
   * it whatever they promise themselves.
   */
  private refuseClosing(what: 'a Caixa' | 'o Dia'): Promise<never> {
    return this.loaders.refuse(
      `Não Pode Fechar ${what}!`,
      `O seu nível de acesso não permite fechar ${what.toLowerCase()}.<br>Para mais informação por favor contacte a gerência e tente novamente.`,
    );
  }

  /**
   * Generic so that each caller gets back the type of choice it passed in.
   */
  private async endSession<Choice extends CloseTillChoice>(
    id: Id,
    choice: Choice,
    isOwn: boolean,
    pause = 0,
  ): Promise<Choice> {
    const prints = choice === 'close-and-print-till';
    // Must come before the close: what waits for this session is settled while the session is
    // still there to take it. If this rejects, no close is sent.
    await this.loaders.showWhenSlow(LOOKS_WHAT_WAITS, () => this.unsent.settleBeforeTillCloses(id));
    // Handed over as a function, so that the request starts only inside `close`. With paper, the
    // pending reply goes through `withWhatIsMissing` first; without paper nothing would show the
    // addition.
    await this.close('Caixa', prints, isOwn, pause, () => {
      const reply = this.apiRoutes.closeSession(id, prints);
      return prints ? this.prints.withWhatIsMissing(reply, id) : reply;
    });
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
    // The order matters: the reply carries what is printed, and signing out comes last. A till
    // that is not his own ends after the printing. For his own, closed on paper with a pause of
    // 2000, the wait falls between printing and signing out; without paper there is nothing to
    // read and no wait.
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

  /**
   * Both words are feminine plurals, so the fixed 'Abertas' and 'nenhuma' in the messages agree
   * with either.
   */
  private get salesWord(): 'Mesas' | 'Vendas' {
    return this.settings.isPosBillingSystemTables ? 'Mesas' : 'Vendas';
  }
}

/**
 * Declared below the class that uses it, which works because it is read only when a method runs,
 * after the whole module has been loaded.
 */
const closingSubTitle = (isOwn: boolean): string =>
  isOwn
    ? 'O Fecho de Caixa irá encerrar a sessão seleccionada e Sair da aplicação.'
    : 'O Fecho de Caixa irá encerrar a sessão seleccionada';
