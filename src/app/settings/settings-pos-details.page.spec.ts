/*
 * Checks that the page keeps to its newest build and marks the row just saved. The tab service is
 * replaced by one that merely collects the page's callbacks, so the test decides when, and in
 * which order, each build is answered.
 */
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute } from '@angular/router';
import { Subject } from 'rxjs';
import { RecordChanges } from '../core/session/record-changes.service';
import { SettingsActionsService } from './actions/settings-actions.service';
import { SettingsPosDetailsPage } from './settings-pos-details.page';
import { row } from './tabs/settings-tab.rules';
import { SettingsTabsService } from './tabs/settings-tabs.service';

type Show = Parameters<SettingsTabsService['build']>[1];

it('shows what was saved last, also when an older answer comes after it, and points it out', async () => {
  const builds: Show[] = [];
  const saved = new Subject();
  // Stands for an editor that saves: the change is announced before it returns.
  const start = vi.fn(async () => saved.next(null));
  TestBed.configureTestingModule({
    providers: [
      { provide: ActivatedRoute, useValue: { snapshot: { params: { tab: 'tills' } } } },
      { provide: RecordChanges, useValue: { of: () => saved } },
      { provide: SettingsActionsService, useValue: { start } },
      {
        provide: SettingsTabsService,
        useValue: { build: async (_tab: string, show: Show) => void builds.push(show) },
      },
    ],
  });
  const page = TestBed.createComponent(SettingsPosDetailsPage);
  const host = page.nativeElement as HTMLElement;
  const answer = async (build: number, time: string) => {
    const rows = [row('Hora de Fecho de Dia', time, 'workday-change-time')];
    builds[build]!({ title: 'Caixas', card: {}, rows }, true);
    await page.whenStable();
  };
  await answer(0, '06:00');
  // Two saves without an answer between them. Build 0 came from opening the page, so these are
  // builds 1 and 2.
  saved.next(null);
  saved.next(null);
  await answer(2, '05:00');
  // Build 1 answers after build 2 and must be dropped, so 05:00 stays.
  await answer(1, '04:00');
  expect(host.querySelectorAll('.tk-row')).toHaveLength(1);
  expect(host.querySelector('.value')?.textContent).toBe('05:00');

  const key = host.querySelector<HTMLElement>('.tk-row button')!;
  // A form that comes too late for the operator: he goes on without it.
  start.mockReturnValueOnce(new Promise(() => undefined));
  // The first touch gets the promise that never settles; the second one saves, and its row must
  // still be marked.
  key.click();
  key.click();
  await page.whenStable();
  expect(host.querySelector('.is-saved')?.textContent).toContain('Hora de Fecho');
});
