/*
 * Shows the parameters of one ticket report as rows, lets the operator change or clear them, and
 * has the report printed or previewed. `parameters` is the state that the rest works on: a touched
 * row runs its question, which answers with a function that makes new parameters from the current
 * ones, and `options` draws the rows from the result. `generate` posts the parameters and leads
 * the reply to the preview, to an alert or to the printer.
 */
import { ChangeDetectionStrategy, Component, computed, inject, linkedSignal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { FormsService } from '../../components/forms/forms.service';
import { ListItemsModalComponent } from '../../components/lists/list-items-modal.component';
import type { ListOptions } from '../../components/lists/list-options';
import type { ListItemId } from '../../components/lists/rows/list-item';
import { MenusService } from '../../components/menus/menus.service';
import { SelectorsService } from '../../components/pickers/selectors.service';
import { ReportOutputService } from '../../components/screens/report-output.service';
import { Stay } from '../../components/section/stay';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import { DatesService } from '../../core/formats/dates.service';
import { escapeHtml, html } from '../../core/formats/markup.rules';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { ReportTicketParameters } from '../../core/records/report.model';
import { findByField } from '../../core/utils/values.rules';
import { CustomersService } from '../../master-data/customers/customers.service';
import { ProductsService } from '../../master-data/products/products.service';
import { printedItems } from '../../devices/printing/print-commands.rules';
import { CompleteFiguresService } from '../../offline/complete-figures.service';
import { salesmanWords } from '../../salesman/salesman.rules';
import { SalePrintsService } from '../../sale/printing/sale-prints.service';
import { dateProblem } from '../../till/tills-pos.rules';
import { TICKET_MENU } from './ticket-menu';
import {
  DATE_TITLES,
  freshParameters,
  onDay,
  parameterRows,
  RANGES,
  type TicketDate,
  type TicketFilter,
  withFilter,
  withRange,
} from './ticket-parameters.rules';

/**
 * The template compares the touched action with this id, so an action with another id prints.
 */
const PREVIEW = 'preview-report';
const NOTHING_FOUND = 'Não foram encontrados registos.';

/** What a report on the receipt printer is about. It starts afresh for each report. */
@Component({
  selector: 'app-reports-tickets-pos-details',
  imports: [ListItemsModalComponent],
  template: `
    <component-list-items-modal
      [options]="options()"
      (itemClick)="change($event.item)"
      (itemDelete)="clear($event.item)"
      (actionClick)="generate($event === preview)"
    />
  `,
  providers: [Stay],
  host: { class: 'ion-page' },
  styles: `
    :host {
      padding: var(--tk-gap);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ReportsTicketsPosDetailsPage {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly context = inject(MenusService).context;
  private readonly customers = inject(CustomersService);
  private readonly dates = inject(DatesService);
  private readonly figures = inject(CompleteFiguresService);
  private readonly forms = inject(FormsService);
  private readonly loaders = inject(LoadersService);
  private readonly output = inject(ReportOutputService);
  private readonly products = inject(ProductsService);
  private readonly salePrints = inject(SalePrintsService);
  private readonly selectors = inject(SelectorsService);
  private readonly stay = inject(Stay);

  /**
   * A template reaches members of its class but not constants of the module, hence this copy.
   */
  protected readonly preview = PREVIEW;
  /**
   * Fields are initialised from top to bottom, so `context` must stand above this one.
   */
  private readonly settings = this.context.settings;
  /**
   * Taken from the snapshot, so it stays the same for as long as the page lives.
   */
  private readonly report: string = inject(ActivatedRoute).snapshot.params['tab'];
  private readonly title = computed(() => {
    // The `!` rests on the route naming an id of `TICKET_MENU`; with another one, reading `title`
    // would throw.
    const title = TICKET_MENU.find(({ id }) => id === this.report)!.title;
    return typeof title === 'string' ? title : title(this.context);
  });
  /** A page that was left open overnight goes on with the new day: "Hoje" and "Mês Passado" have other dates then. */
  private readonly parameters = linkedSignal<string, ReportTicketParameters>({
    // While the day stays the same, what the operator has chosen through `update` is kept. A new
    // day runs the computation again with the value so far in `last`, which `onDay` carries over.
    // The first run has no `last` and begins with `freshParameters`.
    source: () => this.settings.todayStr,
    computation: (today, last) =>
      last ? onDay(last.value, today, this.settings.rangeDatesHelpers) : freshParameters(this.report, today),
  });

  /**
   * Reads `parameters` within the computation, so a changed parameter or a new day gives new rows
   * without a further call.
   */
  protected readonly options = computed<ListOptions>(() => {
    const word = salesmanWords(this.settings.terminalPosLayoutModeIsRestaurant).one;
    return {
      isRoute: true,
      home: true,
      useMenu: true,
      hideSearch: true,
      title: this.title(),
      card: {
        title: this.title(),
        subTitle: html`${this.settings.location} - Seleccione o Intervalo de Datas, ${word}, Produto, Cliente`,
      },
      actions: [
        { id: PREVIEW, title: 'Pre-Visualizar', icon: 'desktop-outline', color: 'primary', size: 6 },
        { id: 'print-report', title: 'Imprimir em Talão', icon: 'print-outline', color: 'primary', size: 6 },
      ],
      items: parameterRows(this.parameters(), word, (date) => this.shortDate(date)),
      toggleButton: {
        helpText:
          'Para Imprimir em Talão deve configurar pelo menos uma Impressora de Talões em "Empresa -> Impressoras e Hardware -> Impressoras de Talões"',
      },
    };
  });

  /**
   * Nothing is altered until the question is answered: if it rejects, `update` is not reached and
   * the parameters stay as they were. The answer is a function, applied to the parameters of that
   * later moment, so a change made in the meantime is not undone.
   */
  protected async change(parameter: ListItemId): Promise<void> {
    const change = await this.questions[parameter as keyof typeof this.questions]();
    this.parameters.update(change);
  }

  /**
   * Calls the same `withFilter` that sets a filter, but without a value and a text.
   */
  protected clear(filter: ListItemId): void {
    this.parameters.update((all) => withFilter(all, filter as TicketFilter));
  }

  /**
   * Both actions post the same parameters and differ in `isPreview`, which goes with the request
   * and then decides where the reply is shown.
   */
  protected async generate(isPreview: boolean): Promise<void> {
    const title = this.title();
    // Handed over uncalled: the request is made when `figures.ask` runs it, with the parameters of
    // that moment.
    const ask = () => this.apiRoutes.postReportTicket(this.parameters(), isPreview);
    const reply = await this.stay.load('Gerar Relatório', () =>
      // Some tell of salesmen rather than of sales.
      this.figures.ask(ask, { alsoActions: true }),
    );
    // Without a reply it ends here, with neither an alert nor paper.
    if (!reply) return;
    if (isPreview) {
      // A preview is dropped once the stay is over, unlike the paper below. An empty reply is not
      // held back here: the preview opens and says itself that nothing was found.
      if (!this.stay.isOver) await this.output.openReportPreview(`Relatório: ${title}`, reply);
    } else if (!printedItems(reply).length)
      await this.loaders.showAlert(title, NOTHING_FOUND, { color: 'primary' });
    // The paper comes, wherever the operator has gone on to.
    else await this.salePrints.onSendPrintSale('receipt_printer', reply, { noCashDrawer: true });
  }

  /** What a touch on a row asks, and what follows from the answer. */
  private readonly questions: Record<
    'date_range' | TicketDate | TicketFilter,
    () => Promise<(parameters: ReportTicketParameters) => ReportTicketParameters>
  > = {
    date_range: async () => {
      // The picker is given the current range along with the choices.
      const range = await this.selectors.openSelectItemModal(RANGES, this.parameters().date_range, {
        title: 'Seleccione um Intervalo de Datas',
      });
      // Sets the range through `withRange`, which also gets the helpers, read when the function is
      // applied and not when the picker was opened.
      return (all) => withRange(all, range, this.settings.rangeDatesHelpers);
    },
    initial_date: () => this.askDate('initial_date'),
    end_date: () => this.askDate('end_date'),
    salesman: async () => {
      // Held from before the picker opens, so the chosen id is looked up in the same list that was
      // offered. The `!` below depends on that.
      const { salesmen } = this.settings;
      // The picker gets the names escaped, whereas the filter keeps the name as it stands in the
      // settings.
      const chosen = await this.selectors.openSelectItemModal(
        salesmen.map(({ value, text }) => ({ id: value, text: escapeHtml(text) })),
        this.parameters().salesman,
      );
      return (all) => withFilter(all, 'salesman', chosen, findByField(salesmen, 'value', chosen)!.text);
    },
    product: async () => {
      const { item, _item } = await this.products.openProductsModal();
      // The id is turned into a number before it goes into the filter, and a product without a
      // description gets an empty text.
      return (all) => withFilter(all, 'product', Number(item), _item.description ?? '');
    },
    customer: async () => {
      const { id, customer_name } = await this.customers.showSelectCustomerModal();
      return (all) => withFilter(all, 'customer', id, customer_name);
    },
  };

  /**
   * Serves both dates, because `id` is the name of the form's field and of the parameter alike.
   * That lets the typed values be laid over the current ones under the same keys.
   */
  private async askDate(id: TicketDate) {
    const values = await this.forms.open({
      title: `Preencha a ${DATE_TITLES[id]}`,
      cssClass: 'modal-medium',
      formButtonText: 'Confirmar',
      fields: [
        {
          fields: [
            { id, label: DATE_TITLES[id], type: 'date', required: true, value: this.parameters()[id] },
          ],
        },
      ],
      // The form holds just one of the two dates, so the other is taken from the parameters before
      // the period is judged. With an end on 14 March, a typed start of the 15th shows the error
      // and gives false, while the 14th gives true.
      confirm: (typed) => {
        const { initial_date, end_date } = { ...this.parameters(), ...typed };
        const problem = dateProblem(initial_date, end_date);
        if (problem) this.loaders.handleLoadingMessageError('Data Inválida!', problem, { rawTitle: true });
        return !problem;
      },
    });
    // Replaces the one date that was asked for, as text, and leaves the range and the other date
    // alone.
    return (all: ReportTicketParameters) => ({ ...all, [id]: String(values[id]) });
  }

  /**
   * Serves the rows alone: the parameters keep the form '2025-03-14', and that is what the request
   * carries.
   */
  private shortDate(date: string): string {
    return this.dates.getLocaleDateString(date, { day: '2-digit', month: '2-digit', year: 'numeric' });
  }
}
