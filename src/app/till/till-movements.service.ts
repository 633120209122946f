/*
 * Books money put into or taken out of the till by hand, and prints or deletes such a movement.
 * Booking checks the rights and the session, gets a reason from the list or in the operator's
 * words, and asks for the amount last. Requests go through `TillRequests`, apart from printing.
 * Stepping back at a question rejects with `Cancelled`, so a caller that gets a value knows the
 * work was carried through.
 */
import { inject, Injectable } from '@angular/core';
import { FormsService } from '../components/forms/forms.service';
import type { MenuEntry } from '../components/menus/menu.rules';
import { ListsService } from '../components/lists/lists.service';
import { MenusService } from '../components/menus/menus.service';
import { ApiRoutesService } from '../core/api-routes/api-routes.service';
import { Cancelled } from '../core/cancelled';
import { SaleDocumentKind } from '../core/enums';
import { escapeHtml, html } from '../core/formats/markup.rules';
import { explainSilence } from '../core/http/failure.rules';
import { LoadersService } from '../core/overlays/loaders.service';
import type { TillMovement } from '../core/records/till.model';
import { lackingRight } from '../core/rights/lacking-right.rules';
import { ExpiredSessionService } from '../core/session/expired-session.service';
import { findByField } from '../core/utils';
import { SalePrintsService } from '../sale/printing/sale-prints.service';
import { TillRequests } from './till-requests';

/**
 * Id of the list entry that stands for no reason of the cloud service. `pickReason` finds no
 * reason with it and gives an empty text, which leads on to `askReason`. It must differ from the
 * ids of real reasons.
 */
const OWN_WORDS = -1;
const MAY_BE_THERE =
  'O movimento pode ter ficado registado, apesar de não haver resposta. Consulte os Movimentos de Caixas antes de inserir outra vez.';

const directionOf = (isOutbound: boolean) => (isOutbound ? 'Saída' : 'Entrada');

/** Money that is put into the till or taken out of it, beside the sales. */
@Injectable({ providedIn: 'root' })
export class TillMovementsService {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly expired = inject(ExpiredSessionService);
  private readonly forms = inject(FormsService);
  private readonly lists = inject(ListsService);
  private readonly loaders = inject(LoadersService);
  private readonly menus = inject(MenusService);
  private readonly requests = inject(TillRequests);
  private readonly salePrints = inject(SalePrintsService);

  /** Gives the movement, where the cloud service hands it over. */
  async openAddTillBound(isOutbound: boolean): Promise<TillMovement | null> {
    const { rights } = this.menus.context;
    const hasDirection = isOutbound
      ? rights.hasPermissionAddTillOutbound()
      : rights.hasPermissionAddTillInbound();
    // Two rights are needed: the one for this direction and the general one for these documents.
    if (!hasDirection || !rights.hasPermissionPosCreateEntryExitTillDocs())
      return this.loaders.refuse(...lackingRight('criar Entradas e Saídas de Caixa'));
    await this.expired.requireSession();
    const direction = directionOf(isOutbound);
    // `||` rather than `??`, because `pickReason` says 'none of these' with an empty text. A
    // listed reason with an empty description therefore also leads to the operator's own words.
    const reason = (await this.pickReason(isOutbound)) || (await this.askReason(isOutbound));
    // Lives as long as this one question for the amount, across all its tries. It turns true when
    // a request stays without an answer, and from then on each further try needs a confirmation,
    // since the movement could be booked twice.
    let mayBeThere = false;
    const explain = () => {
      mayBeThere = true;
      return MAY_BE_THERE;
    };
    return this.requests.askAmount({
      field: 'total_document_amount',
      text: `Valor de ${direction}`,
      send: async (amount) => {
        // The refusal rejects, so 0 or less never reaches the request below.
        if (amount <= 0)
          await this.loaders.refuse('Valor Inválido!', `Indique um valor acima de 0 para a ${direction}.`);
        if (mayBeThere && !(await this.loaders.confirmActionAlert('Inserir Outra Vez?', MAY_BE_THERE)))
          throw new Cancelled();
        return this.requests.send(
          `Inserir ${direction} de Caixa`,
          () => explainSilence(this.apiRoutes.addTillBound(isOutbound, reason, amount), explain),
          html`A Inserir ${reason} de Caixa`,
        );
      },
    });
  }

  /** The operator's own words. */
  async askReason(isOutbound: boolean): Promise<string> {
    const direction = directionOf(isOutbound);
    const { description } = await this.forms.open({
      title: `Indique o Motivo de ${direction}:`,
      cssClass: 'modal-small modal-auto',
      formButtonText: 'Confirmar',
      fields: [{ fields: [{ id: 'description', type: 'text', label: `Motivo de ${direction}` }] }],
    });
    // A missing description and one of blanks alone both end up empty, and count as stepping back:
    // no movement is booked without a reason.
    const reason = String(description ?? '').trim();
    if (!reason) throw new Cancelled();
    return reason;
  }

  async openTillBoundActions(id: number | string, movement: TillMovement): Promise<true> {
    // Escaped once, here, for the menu, its title and the messages. `remove` gets it already
    // escaped and must not do it again, or the operator would read the escape signs.
    const name = escapeHtml(movement.document_name);
    const menu: MenuEntry<'print-till' | 'print-till-2x' | 'delete-till'>[] = [
      { value: 'print-till', text: `Imprimir ${name}`, icon: 'print-outline' },
      { value: 'print-till-2x', text: `Imprimir ${name} 2x`, icon: 'print-outline' },
      {
        value: 'delete-till',
        text: `Apagar ${name}`,
        icon: 'trash-outline',
        color: 'danger',
        when: ({ rights }) => rights.hasPermissionPosAnnulTillMovements(),
      },
    ];
    const choice = await this.menus.choose(menu, { title: `${name} - ${escapeHtml(movement.description)}` });
    if (choice === 'delete-till') return this.remove(id, name);
    // Whatever is not 'delete-till' prints; the two remaining choices differ only in the number of
    // copies.
    await this.salePrints
      .sendPrintSale(SaleDocumentKind.pos, Number(id), {
        print_mode: 'receipt_printer',
        print_copies: choice === 'print-till-2x' ? 2 : 1,
      })
      .catch(this.loaders.explain(`Imprimir ${name}`));
    return true;
  }

  /** Empty when the operator wants to say it in his own words. */
  private async pickReason(isOutbound: boolean): Promise<string> {
    const direction = directionOf(isOutbound);
    const reply = await this.requests.send(`Carregar Motivos de ${direction}`, () =>
      this.apiRoutes.getTillBoundReasons(isOutbound),
    );
    // `Object.values` takes a list as well as an object keyed by id. A missing reply or `null`
    // reasons give an empty list, so that the entry for own words can still be picked.
    const reasons = Object.values(reply?.till_reasons ?? {});
    const { item } = await this.lists.pick({
      title: `Lista de Motivos de ${direction}`,
      cssClass: 'modal-medium',
      hideSearch: true,
      items: [
        { type: 'header', title: `Seleccione o Motivo de ${direction}:` },
        ...reasons.map(({ id, description }) => ({ id, title: escapeHtml(description) })),
        { id: OWN_WORDS, title: 'Indique outro Motivo...' },
      ],
    });
    return findByField(reasons, 'id', item)?.description ?? '';
  }

  /**
   * Deletes only after a confirmation; declining rejects with `Cancelled` and sends nothing.
   */
  private async remove(id: number | string, name: string): Promise<true> {
    const title = `Ao confirmar, esta ${name} será eliminada e não poderá ser recuperada.`;
    if (!(await this.loaders.confirmActionAlert(title))) throw new Cancelled();
    await this.requests.send(`Apagar ${name}`, () => this.apiRoutes.deleteTillBound(id));
    return true;
  }
}
