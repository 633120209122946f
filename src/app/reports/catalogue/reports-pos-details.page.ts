/*
 * Shows the reports of the tab named in the route as one list, with a header row above the reports
 * of each heading. A touched row comes back as an id, which `open` turns into its report again and
 * hands to the reports service.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { ListItemsModalComponent } from '../../components/lists/list-items-modal.component';
import type { ListOptions } from '../../components/lists/list-options';
import type { ListItemEvent, ListRow } from '../../components/lists/rows/list-item';
import { MenusService } from '../../components/menus/menus.service';
import { REPORT_TABS } from './report-tabs';
import { headingsOf } from './reports.rules';
import { ReportsService } from './reports.service';

/** The reports of one tab. */
@Component({
  selector: 'app-reports-pos-details',
  imports: [ListItemsModalComponent],
  template: `<component-list-items-modal [options]="options()" (itemClick)="open($event)" />`,
  host: { class: 'ion-page' },
  styles: `
    :host {
      padding: var(--tk-gap);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ReportsPosDetailsPage {
  private readonly context = inject(MenusService).context;
  private readonly reports = inject(ReportsService);

  /**
   * Read once, when the page is created: title and headings keep this tab for as long as the page
   * lives.
   */
  private readonly tab = inject(ActivatedRoute).snapshot.params['tab'] as string;
  private readonly title = `Relatórios de ${REPORT_TABS.find(({ id }) => id === this.tab)?.title}`;
  private readonly headings = computed(() => headingsOf(this.tab, this.context));
  protected readonly options = computed<ListOptions>(() => ({
    isRoute: true,
    home: true,
    useMenu: true,
    hideSearch: true,
    useDetail: true,
    title: this.title,
    card: { title: this.title, subTitle: `Hoje: ${this.context.settings.appSessionSessionDate}` },
    items: this.headings().flatMap(({ title, reports }): ListRow[] => [
      { type: 'header', title },
      ...reports.map(({ type: id, title }) => ({ id, title, low: true })),
    ]),
  }));

  protected async open({ item }: ListItemEvent): Promise<void> {
    // Searches the same filtered headings that filled the list, so a report the operator is not
    // offered cannot be opened from here. The row's id is the report's type; an id that matches
    // none is ignored.
    const report = this.headings()
      .flatMap(({ reports }) => reports)
      .find(({ type }) => type === item);
    if (report) await this.reports.open(report);
  }
}
