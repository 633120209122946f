/*
 * Runs the details page of the dashboard against Angular's test backend for HTTP, with the tab
 * taken from a faked route. Each test calls setUp, which creates the page and hands out helpers to
 * press keys, read the text and collect requests. Replies are flushed by hand, so a test decides
 * when they arrive, in which order and whether they fail.
 */
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute } from '@angular/router';
import { aUserRecord } from '../../../testing/a-user-record';
import { rightsTo } from '../../../testing/rights-to';
import { LoadersService } from '../../core/overlays/loaders.service';
import { UserRecordStore } from '../../core/session/user-record.store';
import { CompleteFiguresService } from '../../offline/complete-figures.service';
import { SyncState } from '../../offline/sync-state';
import { DashboardPosDetailsPage } from './dashboard-pos-details.page';

describe('a tab of the dashboard', () => {
  const all = rightsTo('_DASHBOARD_MAIN:view', '_DASHBOARD_SALES:view', '_SALES_INVOICING:view');
  const setUp = (tab: string, permissions = all) => {
    TestBed.configureTestingModule({
      providers: [
        provideHttpClientTesting(),
        { provide: ActivatedRoute, useValue: { snapshot: { params: { tab } } } },
      ],
    });
    TestBed.inject(UserRecordStore).replace(aUserRecord({ is_staff: true, permissions }));
    const page = TestBed.createComponent(DashboardPosDetailsPage);
    const element: HTMLElement = page.nativeElement;
    const http = TestBed.inject(HttpTestingController);
    // Requests that match are taken out of the queue, so each call returns just those made since
    // the last one, and an empty list means that nothing new was asked.
    const asked = () => http.match(({ url }) => url.includes('dashboard/'));
    const text = async () => {
      await page.whenStable();
      return element.textContent!;
    };
    const touch = async (name: string) => {
      await page.whenStable();
      const keys = [...element.querySelectorAll('button')];
      // A key is found by its visible text or by its label for screen readers. When none matches,
      // the click throws and the test fails there.
      keys.find((key) => key.textContent!.trim() === name || key.ariaLabel === name)!.click();
    };
    return { asked, element, page, text, touch };
  };
  const month = (profit: string) => ({ locations: [], stats: { current_month_profit_amount: profit } });
  // The handler is replaced, so a failure is recorded without an alert being raised.
  const alerts = () =>
    vi.spyOn(TestBed.inject(LoadersService), 'handleLoadingMessageError').mockReturnValue();

  it.each([
    ['daily-resume', '_DASHBOARD_MAIN'],
    ['monthly-invoicing', '_SALES_INVOICING'],
    ['annual-invoicing', '_SALES_INVOICING'],
    ['top-cust-debtors', '_DASHBOARD_SALES'],
    ['top-selling-products', '_DASHBOARD_SALES'],
  ])('asks and shows nothing of %s without %s, nor to who comes later', async (tab, right) => {
    // Empties one right and keeps the others, so that a refusal can only come from the right in
    // the row.
    const { asked, text, touch } = setUp(tab, { ...all, [right]: {} });
    expect(await text()).toContain('Não tem Permissões');
    // Asking by hand must not get round the missing right either.
    await touch('Actualizar');
    expect(asked()).toHaveLength(0);
    // The same page stays open while the right is granted, and the notice has to go without the
    // page being made anew.
    TestBed.inject(UserRecordStore).merge({ permissions: all });
    expect(await text()).not.toContain('Não tem Permissões');
  });

  it('asks again for another view of a month, and shows what was asked last', async () => {
    const { asked, element, text, touch } = setUp('monthly-invoicing');
    // Taken out before the key is pressed, so that the next call returns the request for the
    // profits alone.
    const [first] = asked();
    await touch('Lucros');
    const [second] = asked();
    // The replies come in reverse order: 20,00 € for the newer request, then 10,00 € for the older
    // one. The late reply must not replace what was asked last.
    second!.flush(month('20,00 €'));
    first!.flush(month('10,00 €'));
    expect(await text()).toContain('20,00 €');

    await touch('Actualizar');
    await text();
    // While new figures are on their way the old ones stay, marked as waiting. After the failure
    // below they are still there, beside the alert.
    expect(element.querySelector('.tk-waiting')!.textContent).toContain('20,00 €');
    const alert = alerts();
    asked()[0]!.flush('', { status: 500, statusText: 'Error' });
    await vi.waitFor(() => expect(alert).toHaveBeenCalledWith('Carregar Vendas do Mês', expect.anything()));
    expect(await text()).toContain('20,00 €');
  });

  it('asks for nothing before what was sold offline is sent', async () => {
    const { asked, touch, text } = setUp('annual-invoicing');
    // The first load is settled here, so the one request expected at the end can only come from
    // the refresh.
    asked()[0]!.flush({ stats: {}, months_ids: [] });
    await text();
    let arrive!: () => void;
    // Stays open until the test calls arrive, which leaves time to look at the page while the
    // sending is under way.
    const sent = new Promise<void>((resolve) => (arrive = resolve));
    TestBed.inject(SyncState).canStart.set(true);
    const send = vi.spyOn(TestBed.inject(CompleteFiguresService), 'sendFirst').mockReturnValue(sent);
    await touch('Actualizar');
    await vi.waitFor(() => expect(send).toHaveBeenCalled());
    // By now sendFirst has been called but has not finished, which is the moment at which no
    // request may exist.
    expect(asked()).toEqual([]);
    arrive();
    await vi.waitFor(() => expect(asked()).toHaveLength(1));
  });

  it('shows figures within three frames of their arrival', async () => {
    const { asked, element } = setUp('monthly-invoicing');
    asked()[0]!.flush({ locations: [], stats: { current_month_total_amount: '20,00 €' } });
    // Counts frames and does not wait for the page to be stable, because the test is about how
    // soon the figures are drawn.
    for (let frame = 0; frame < 3; frame++) await new Promise(requestAnimationFrame);
    expect(element.textContent).toContain('20,00 €');
  });

  it('offers to ask again for figures that could not be loaded', async () => {
    const { asked, element, text, touch } = setUp('annual-invoicing');
    alerts();
    await text();
    expect(element.querySelector('component-dashboard-loading')).not.toBeNull();
    asked()[0]!.flush('', { status: 500, statusText: 'Error' });
    await vi.waitFor(async () => expect(await text()).toContain('Não foi possível carregar os valores.'));
    // The placeholder must give way to the message, or the page would seem to be loading for ever.
    expect(element.querySelector('component-dashboard-loading')).toBeNull();
    await touch('Tentar Novamente');
    expect(asked()).toHaveLength(1);
  });

  it('shows the tills of a day without asking again', async () => {
    const { asked, touch, text } = setUp('daily-resume');
    TestBed.inject(UserRecordStore).merge({ has_feature_accounts: true });
    asked()[0]!.flush({ locations: [], stats: {} });
    await touch('Caixas');
    expect(await text()).toContain('Caixas da Empresa');
    // Both views of the day are drawn from the one reply, so changing between them costs no
    // request.
    expect(asked()).toHaveLength(0);
  });

  it('tells of half a reply, which can not be drawn', async () => {
    const { asked } = setUp('daily-resume');
    const alert = alerts();
    // The request itself succeeds but its reply lacks locations. That must be told in the same way
    // as a failed request.
    asked()[0]!.flush({ stats: {} });
    await vi.waitFor(() => expect(alert).toHaveBeenCalledWith('Carregar Resumo Diário', expect.anything()));
  });

  it('tells nobody who has left of a failure', async () => {
    const { asked, page } = setUp('annual-invoicing');
    const alert = alerts();
    const [late] = asked();
    // Dispatched by hand, as the page is created here without the Ionic outlet that would fire it.
    page.nativeElement.dispatchEvent(new Event('ionViewWillLeave'));
    late!.flush('', { status: 500, statusText: 'Error' });
    await page.whenStable();
    // Gives a late handler one more turn of the event loop. Without it the check could pass before
    // an alert had its chance to appear.
    await new Promise((resolve) => setTimeout(resolve));
    expect(alert).not.toHaveBeenCalled();
  });
});
