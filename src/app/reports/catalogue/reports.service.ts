/*
 * Turns a report of the catalogue into a PDF or a mail. The method open first runs the picker that
 * the report names, if any, and hands its result to openReportModal, which fetches the form and
 * shows it. Confirming that form starts generate, where the PDF viewer makes the report and may
 * get a callback to mail, a second form that starts from the same values. No state is kept between
 * calls: report and values travel as arguments.
 */
import { inject, Injectable } from '@angular/core';
import type { FormValues } from '../../components/forms/form.model';
import { FormsService } from '../../components/forms/forms.service';
import { SelectorsService } from '../../components/pickers/selectors.service';
import { PdfViewerService } from '../../components/screens/pdf-viewer.service';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import type { QueryValues } from '../../core/api-routes/cloud-requests';
import { dropCancelled } from '../../core/cancelled';
import { LoadersService } from '../../core/overlays/loaders.service';
import { Settings } from '../../core/session/settings';
import { CustomersService } from '../../master-data/customers/customers.service';
import { ProductsService } from '../../master-data/products/products.service';
import { CompleteFiguresService } from '../../offline/complete-figures.service';
import { salesmanWords } from '../../salesman/salesman.rules';
import { afterChange, MAIL, reportSections, sentValues } from './report-fields.rules';
import type { Report, ReportPicker } from './reports.rules';

/** Asks for what a report is about, and has it made as often as the operator likes. */
@Injectable({ providedIn: 'root' })
export class ReportsService {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly customers = inject(CustomersService);
  private readonly figures = inject(CompleteFiguresService);
  private readonly forms = inject(FormsService);
  private readonly loaders = inject(LoadersService);
  private readonly pdfViewer = inject(PdfViewerService);
  private readonly products = inject(ProductsService);
  private readonly selectors = inject(SelectorsService);
  private readonly settings = inject(Settings);

  /** Ends when the operator has left the form, and rejects with `Cancelled` when he steps back before. */
  async open(report: Report): Promise<void> {
    // Without a picker the prefill is undefined and the form is fetched at once. Nothing here
    // catches a rejection, so a cancelled choice ends open before a form is asked for.
    const prefill = report.picker && (await this.pickers[report.picker]());
    await this.openReportModal(report, prefill);
  }

  /**
   * Each entry turns a choice into the query values with which the form is fetched, and undefined
   * stands for all. One entry may call another through this.pickers, since they run only after the
   * field has been set.
   */
  private readonly pickers: Record<ReportPicker, () => Promise<QueryValues | undefined>> = {
    customer: async () => ((await this.isForOne('Cliente')) ? this.pickers['one-customer']() : undefined),
    'customer-code': async () => {
      if (!(await this.isForOne('Cliente'))) return undefined;
      const { code } = await this.customers.showSelectCustomerModal();
      // A range with equal ends holds just this customer: code 20 gives code__gte 20 and code__lte
      // 20.
      return { code__gte: code, code__lte: code };
    },
    'one-customer': async () => ({ party_id: (await this.customers.showSelectCustomerModal()).id }),
    product: async () =>
      (await this.isForOne('Produto'))
        ? { product: Number((await this.products.openProductsModal()).item) }
        : undefined,
  };

  private async isForOne(what: 'Cliente' | 'Produto'): Promise<boolean> {
    const choice = await this.selectors.openSelectOptionModal([
      { value: 'one', text: `Seleccionar ${what}` },
      { value: 'all', text: `Todos os ${what}s` },
    ]);
    // Every value but 'one' counts as all, which leaves the form without a prefill.
    return choice === 'one';
  }

  private async openReportModal(report: Report, prefill?: QueryValues): Promise<void> {
    // A report without watched fields gets an empty record, from which no hooks and no change
    // handlers follow below.
    const { type, title, help, watched = {} } = report;
    const path = this.apiRoutes.getReportPrefixUrl(type);
    const { form, instance } = await this.loaders
      .showWhile('A Preparar Relatório...<br>Por Favor Aguarde.', () =>
        this.apiRoutes.getReport(type, prefill),
      )
      .catch(this.loaders.explain('Preparar Relatório'));
    const word = salesmanWords(this.settings.terminalPosLayoutModeIsRestaurant).one;
    // The initial values are set on the form before the sections are built, and the metadata comes
    // last because it is applied to the fields of those sections. The instance goes in as a copy.
    const sections = reportSections(report, this.forms.setFormInitial(form, { ...instance }), word);
    for (const { fields } of sections) this.forms.applyFormMetadata(form, fields);
    // A field watched as 'whole' still counts in onChange but gets no endpoint of its own. For the
    // others the underscores are taken out of the address: an id party_id would give
    // onpartyid-changed.
    const hooks = Object.entries(watched).filter(([, dependencies]) => dependencies !== 'whole');
    await this.forms
      .open({
        title,
        subTitle: 'Gerar Relatório',
        fields: [...(help ? [{ fields: [{ id: 'help', type: 'label', value: help }] }] : []), ...sections],
        sends: 'record',
        endpoint: path,
        onChange: Object.keys(watched),
        onChangeEndpoints: Object.fromEntries(
          hooks.map(([id, dependencies]) => [
            id,
            { url: `${path}/on${id.replaceAll('_', '')}-changed`, dependencies: [...dependencies] },
          ]),
        ),
        // The field that changed and the first of the report's dates decide what is written back
        // into the form.
        formFieldChange: ({ field, form }) =>
          form.setFormData(afterChange(field, form.getField(report.dates?.[0] ?? ''))),
        formButtonText: 'Gerar Relatório',
        // The form stays: people change a date and want the next one. Nor does it wait for one that takes long.
        confirm: (values) => {
          // Nobody awaits this promise, so a Cancelled from it has to be dropped here: the catch
          // around the form never sees it.
          this.generate(report, values).catch(dropCancelled);
          return false;
        },
      })
      .catch(dropCancelled);
  }

  /**
   * The toast comes after the report has been made, and a rejection on the way skips it.
   */
  private async generate(report: Report, values: FormValues): Promise<void> {
    const path = this.apiRoutes.getReportPrefixUrl(report.type);
    const mail = () => void this.mail(report, values).catch(dropCancelled);
    // The mail callback goes along only for a report that has email set; otherwise the viewer gets
    // the falsy value itself.
    const make = () =>
      this.pdfViewer.downloadReport(path, {}, sentValues(report, values), report.email && mail);
    // Reports of people are made straight away. For the others figures.ask receives make as a
    // function, so that it runs when the figures allow it and not before.
    await (report.isOfPeople ? make() : this.figures.ask(make));
    this.loaders.showSuccessMessage(
      values['send_email'] ? 'Relatório gerado e enviado com sucesso!' : 'Relatório gerado com sucesso!',
    );
  }

  /** Has the report that is being read made once more, as a mail. */
  private async mail(report: Report, values: FormValues): Promise<void> {
    const path = this.apiRoutes.getReportPrefixUrl(report.type);
    await this.forms.open({
      title: 'Enviar por E-mail',
      subTitle: report.title,
      fields: MAIL,
      data: values,
      formButtonText: 'Enviar',
      confirm: async (letter) => {
        // The order of the spreads counts: what was typed in the mail form replaces the same keys
        // of the report form, and send_email comes last so that a false among the values can not
        // win.
        const body = sentValues(report, { ...values, ...letter, send_email: true });
        await this.pdfViewer.makeReport(path, {}, body);
      },
    });
    // Reached only when the form's promise resolves. A Cancelled goes to the catch in generate
    // instead and shows no toast.
    this.loaders.showSuccessMessage('Relatório enviado com sucesso!');
  }
}
