/*
 * Leads through the internal consumptions step by step: person, period, loading, totals and, if
 * wanted, the single lines. The rules module decides what each step offers, and this service
 * supplies rights, settings and data to it. Each answer narrows the next step, so the order is
 * fixed. The details are loaded together with the totals, which lets the last list open without
 * another request.
 */
import { inject, Injectable } from '@angular/core';
import { ListsService } from '../../components/lists/lists.service';
import { SelectorsService } from '../../components/pickers/selectors.service';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import { html } from '../../core/formats/markup.rules';
import { RendersService } from '../../core/formats/renders.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { InternalConsumption } from '../../core/records/salesman.model';
import { PermissionsService } from '../../core/rights/permissions.service';
import { Settings } from '../../core/session/settings';
import { isSameId } from '../../core/utils/values.rules';
import {
  type ConsumptionRights,
  DETAILS,
  EVERYBODY,
  periodChoices,
  salesmanChoices,
  summaryTiles,
} from './internal-consumptions.rules';

/** What salesmen have consumed themselves, as far as somebody may see it. Rejects with `Cancelled` when he leaves. */
@Injectable({ providedIn: 'root' })
export class InternalConsumptionsService {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly lists = inject(ListsService);
  private readonly loaders = inject(LoadersService);
  private readonly permissions = inject(PermissionsService);
  private readonly renders = inject(RendersService);
  private readonly selectors = inject(SelectorsService);
  private readonly settings = inject(Settings);

  /**
   * Resolves once the tiles are answered; the list of details is opened but not waited for. A
   * picker that rejects ends the whole course, as nothing here catches it.
   */
  async open(): Promise<void> {
    // The getter is read once, so the people and the periods are worked out from the same set of
    // rights.
    const { rights, settings, selectors } = this;
    const people = salesmanChoices(settings.salesmen, settings.activeSalesmanId, rights);
    const salesman = await selectors.openSelectOptionModal(people);
    const isEverybody = salesman === EVERYBODY;

    // Everybody stands as -1 and does not match the active salesman, so the right to the others'
    // consumptions applies to it.
    const periods = periodChoices(isSameId(salesman, settings.activeSalesmanId), rights);
    const period = await selectors.openSelectItemModal(periods, null, {
      title: 'Seleccione um Intervalo de Datas',
      hideSearch: true,
    });
    // The loader covers just the request. For everybody `salesman_id` is left out instead of
    // sending -1, which has a meaning only inside the app.
    const consumed = await this.loaders
      .showWhile('A Carregar Consumos Internos...<br>Por Favor Aguarde.', () =>
        this.apiRoutes.getInternalConsumptions({
          include_details: true,
          ...(!isEverybody && { salesman_id: salesman }),
          date_range: period,
        }),
      )
      .catch(this.loaders.explain('Carregar Consumos'));

    // The text was already escaped by `salesmanChoices`, so it goes into the titles as it is;
    // escaping it again would show the entities.
    const who = people.find(({ value }) => value === salesman)?.text ?? '';
    const title = `${who} - ${periods.find(({ id }) => id === period)!.text}`;
    const tiles = summaryTiles(consumed, isEverybody, this.currency);
    // Only the tile for details leads on. Any other answer, such as a touch on a salesman's total,
    // simply ends here.
    if ((await selectors.openSelectOptionModal(tiles, null, { title, force: true })) === DETAILS)
      this.showDetails(`Lista de ${title}`, consumed.details);
  }

  /**
   * Works on the lines fetched earlier. The `html` templates mix fixed markup with names from the
   * records, and the time is cut to its first five characters: '13:45:20' becomes '13:45'.
   */
  private showDetails(title: string, details: readonly InternalConsumption[]): void {
    this.lists.open({
      title,
      backdropDismiss: true,
      items: details.map((line) => ({
        title: html`${line.product_description} <span class="t-small">x ${line.quantity}</span>`,
        subTitle: html`${line.salesman_name} às ${line.document_time.slice(0, 5)}`,
        value: this.currency(line.total_amount),
      })),
    });
  }

  /**
   * An arrow function, because `summaryTiles` receives it as a bare callback and a method would
   * lose `this` there.
   */
  private readonly currency = (amount: number): string => this.renders.renderFormatCurrency(amount);

  /**
   * Asks the permissions at each access instead of keeping them, so every `open` works with the
   * rights that hold at that moment.
   */
  private get rights(): ConsumptionRights {
    const { permissions } = this;
    return {
      own: permissions.hasPermissionPosViewInternalConsumptionSelf(),
      others: permissions.hasPermissionPosViewInternalConsumptionOthers(),
      recent: permissions.hasPermissionPosViewInternalConsumptionLast2Days(),
      history: permissions.hasPermissionPosViewInternalConsumptionHistory(),
    };
  }
}
