/*
 * Pins down the exact address, method and body that the operations of ApiRoutesService send, with
 * Angular's HTTP testing backend in place of the network. A table covers the ordinary requests:
 * each is called, caught, compared and answered. Two further tests cover how nulls in a reply are
 * treated, and a download that goes through a link instead of HttpClient.
 */
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { PosDeviceType, ReportType, SaleDocumentKind, UserInfoSection } from '../enums';
import { environment } from '../environment';
import { ApiRoutesService } from './api-routes.service';

describe('an endpoint of the cloud service', () => {
  let routes: ApiRoutesService;
  let http: HttpTestingController;

  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [provideHttpClientTesting()] });
    routes = TestBed.inject(ApiRoutesService);
    http = TestBed.inject(HttpTestingController);
  });

  // The rule, the call, the address after "/v2/" and the body. A case without a body expects a
  // GET; one with a body, even an empty {}, expects a POST.
  type Case = [string, (routes: ApiRoutesService) => Promise<unknown>, string, unknown?];
  const { sale, pos, auto_sale, receipt } = SaleDocumentKind;
  // Stands both in the call and as the expected body: the annulment fields are sent as they are,
  // with no wrapper around them.
  const wrongCustomer = { change_reason: '3', status_reason: 'Cliente Errado' };

  // The addresses are written out in full, since "/?" and a leading "&" belong to what is sent.
  // Sign-in and the user record build theirs without the "&", and the bare record without the "?"
  // too. Typed text is encoded in both places: "1/2?" stays one segment as "1%2F2%3F".
  it.each<Case>([
    ['has one plain parameter at sign-in', (r) => r.signIn({}), 'login/?full_info=true', {}],
    ['has no "?" for the whole record', (r) => r.info(), 'info/'],
    ['names the section of the record', (r) => r.info(UserInfoSection.settings), 'info/?only=settings'],
    ['ends in "/?" without a query', (r) => r.getSalesmen(), 'salesmen/?'],
    [
      'says false where silence means something else',
      (r) => r.closeSession(7),
      'session/7/close/?&auto_print=false',
      {},
    ],
    [
      'leaves out what was not asked',
      (r) => r.printLocation(3, '2025-01-05'),
      'sessions/3/print/?&sessions_date=2025-01-05&is_rest_resume=false',
      {},
    ],
    ['puts the movement before the action', (r) => r.deleteTillBound(41), '41/delete_till_bound/?', {}],
    [
      'gets what was typed intact',
      (r) => r.getProducts(2, 'café & água #1'),
      'products/?&price_line=2&search=caf%C3%A9%20%26%20%C3%A1gua%20%231&limit=100',
    ],
    ['keeps a PIN in its place', (r) => r.getUpdateTicketUser('1/2?'), 'tickets/user/1%2F2%3F/update/?'],
    [
      'disables the ticket user, not the salesman of the same number',
      (r) => r.deleteTicketUser('12', true, 'Utilizador Desactivado'),
      'tickets/user/12/delete/?',
      { is_disabled: true, disabled_reason: 'Utilizador Desactivado' },
    ],
    [
      'shows a sale of the till as a sale',
      (r) => r.getDocument(pos, 5, true),
      'sale/5/?&include_details=true',
    ],
    ['shows a machine’s sale under its own name', (r) => r.getDocument(auto_sale, 5), 'auto-sale/5/?'],
    ['prints it as any other sale', (r) => r.printSale(auto_sale, 5, {}), 'sale/5/print/?', {}],
    [
      'sends a stub ticket to the stub printer',
      (r) => r.printSale(sale, 5, { is_stub_ticket: true }),
      'sale/5/print/?&is_stub_ticket=true&is_stub_printer=true',
      { is_stub_ticket: true },
    ],
    [
      'annuls a receipt as a receipt',
      (r) => r.annulSale(receipt, 5, wrongCustomer),
      'receipt/5/annul/?',
      wrongCustomer,
    ],
    [
      'has the name of the report',
      (r) => r.getReport(ReportType.sales_vat_map, { party_id: null }),
      'sales-vat-map-report/?',
    ],
    [
      'prefills a device of the asked kind',
      (r) => r.getAddHardware(PosDeviceType.pos_printer, { description: 'Bar' }),
      `hardware/new/?&description=Bar&pos_device_type=${PosDeviceType.pos_printer}`,
    ],
  ])('%s', async (_rule, call, address, body) => {
    // Not awaited yet: the reply settles only after the flush below, so waiting here would hang.
    const reply = call(routes);
    const request = http.expectOne(`${environment.BASE_URL}/v2/${address}`);
    // An empty object is truthy, so {} still selects the POST branch. Angular gives a GET the body
    // null, not undefined.
    expect([request.request.method, request.request.body]).toEqual(body ? ['POST', body] : ['GET', null]);
    request.flush({ id: 1 });
    await expect(reply).resolves.toEqual({ id: 1 });
  });

  // Both get the same reply. For the document the outer `details` turns from null into undefined,
  // which toEqual treats as missing, while the nested `party_id` keeps its null. The section of
  // the record comes back unchanged.
  it('takes what it says is null for missing, where that does not clear what the till knew', async () => {
    const said = { details: null, document: { party_id: null } };
    // Both requests must be pending before the flush, which answers whatever is open at that
    // moment.
    const replies = [routes.getDocument(sale, 5), routes.info(UserInfoSection.settings)];
    http.match(() => true).forEach((request) => request.flush(said));
    expect(await Promise.all(replies)).toEqual([{ document: { party_id: null } }, said]);
  });

  it('leaves a tax file to the browser: the file may lie where no request may read it', () => {
    const visited: string[] = [];
    // Keeps the test page from navigating and notes the target instead. It is a `function` because
    // the clicked link arrives as `this`.
    vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (this: HTMLAnchorElement) {
      visited.push(this.href);
    });
    routes.downloadSaft(9);
    // The href of a link reads back as an absolute address, so the expected one is resolved
    // against the page in the same way.
    expect(visited).toEqual([
      new URL(`${environment.BASE_URL}/v2/download-saft/9/?&compressed=false`, location.href).href,
    ]);
    http.expectNone(() => true);
  });
});
