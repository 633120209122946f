import { tillsBesideSimulator } from '../../../../simulator/tills/till';
import { MenusService } from '../../components/menus/menus.service';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import { RendersService } from '../../core/formats/renders.service';
import { DASHBOARD_TABS } from './dashboard-tabs';
import type { FiguresSection } from './figures.rules';
import type { Shortcut } from './shortcuts.rules';

const tills = tillsBesideSimulator();

const shortcutsOf = (sections: readonly FiguresSection[]): Shortcut[] =>
  sections
    .flatMap(({ shortcuts, metrics }) => [shortcuts, ...metrics.map((metric) => metric.shortcuts)])
    .flatMap((shortcuts) => shortcuts?.entries ?? [])
    .flatMap((entry) => ('show' in entry ? shortcutsOf(entry.show.sections) : [entry]));

it.each(DASHBOARD_TABS)(
  '$title shows figures everywhere, and reports that the cloud service makes',
  async (tab) => {
    const till = await tills.counter();
    const [api, renders] = [till.get(ApiRoutesService), till.get(RendersService)];
    const { context } = till.get(MenusService);
    expect(tab.when(context)).toBe(true);

    const reports = new Map<string, Shortcut>();
    for (const { source, when, draw } of tab.segments) {
      const reply = (await source.ask(api)) as never;
      expect(when?.(context, reply) ?? true).toBe(true);
      const sections = draw(reply, context, (text) => renders.getFloat(text));
      const figures = sections.flatMap(({ metrics }) => metrics.flatMap((metric) => metric.figures));
      expect(figures).not.toHaveLength(0);
      expect(figures.filter(({ text }) => !/\d/.test(text))).toEqual([]);
      for (const shortcut of shortcutsOf(sections)) reports.set(JSON.stringify(shortcut), shortcut);
    }
    for (const shortcut of reports.values()) {
      if (!('endpoint' in shortcut)) continue;
      const { task_id } = await api.postReport(shortcut.endpoint, shortcut.params);
      const end = await vi.waitFor(async () => {
        const task = await api.getReportStatus(task_id!);
        expect(task.status).not.toBe('running');
        return task.errors ?? task.status;
      });
      // There may be nothing to report, which the operator reads.
      expect(['completed', 'Não foram encontrados registos.'], shortcut.text).toContain(end);
    }
  },
);

it.each([
  ['_DASHBOARD_MAIN', []],
  ['_DASHBOARD_SALES', ['Resumo Diário']],
  ['_SALES_INVOICING', ['Resumo Diário', 'Estatísticas de Clientes', 'Estatísticas de Produtos']],
])('offers without %s what the cloud service answers, and nothing else', async (right, titles) => {
  tills.control.change({ withoutRights: [right] });
  const till = await tills.counter();
  const { context } = till.get(MenusService);
  const answered = await Promise.all(
    DASHBOARD_TABS.map(({ segments }) =>
      segments[0]!.source.ask(till.get(ApiRoutesService)).then(
        () => true,
        () => false,
      ),
    ),
  );
  expect(DASHBOARD_TABS.filter(({ when }) => when(context)).map(({ title }) => title)).toEqual(titles);
  expect(DASHBOARD_TABS.filter((_tab, index) => answered[index]).map(({ title }) => title)).toEqual(titles);
});
