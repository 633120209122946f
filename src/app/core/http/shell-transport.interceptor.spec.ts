/*
 * Checks that JSON requests to a device agent go through the shell's `send` instead of the
 * browser, and that callers can't tell the difference. The error interceptor stands before the
 * transport, as it has to turn the shell's rejections into failures. The testing backend receives
 * only what the transport passes on.
 */
import { HttpClient, provideHttpClient, withInterceptors } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { DEVICE_SHELL } from '../platform/device-shell';
import { httpErrorsInterceptor } from './http-errors.interceptor';
import { shellTransportInterceptor } from './shell-transport.interceptor';

const AGENT = 'http://192.168.1.20:4100/';
const send = vi.fn();

beforeEach(() => {
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(withInterceptors([httpErrorsInterceptor, shellTransportInterceptor])),
      provideHttpClientTesting(),
      { provide: DEVICE_SHELL, useValue: { http: { send } } },
    ],
  });
  // The mock is shared by the whole file, so replies and calls of the test before must go.
  send.mockReset();
});
const post = (path: string) => firstValueFrom(TestBed.inject(HttpClient).post(AGENT + path, { number: 7 }));

// Missing data is read as an empty text, which is no JSON either, so both last rows end as null.
it.each([
  ['a record', '{"updated":"2025"}', { updated: '2025' }],
  ['no JSON, which is an answer all the same', 'OK', null],
  ['nothing', undefined, null],
])('lets the shell ask the device agent, which answers %s', async (_what, data, body) => {
  send.mockResolvedValue({ status: 200, data });
  expect(await post('pos_sale/1')).toEqual(body);
  expect(send).toHaveBeenCalledWith({ method: 'POST', url: `${AGENT}pos_sale/1`, body: { number: 7 } });
});

// A rejection without a reason becomes status 0, hence 'unanswered'. The code in the first row
// arrives as JSON text and is parsed on the way.
it.each([
  [
    'refuses with a code',
    { status: 400, error: '{"error_code":"sale_out_of_date"}' },
    { kind: 'agent', code: 'sale_out_of_date' },
  ],
  ['does not answer', undefined, { kind: 'unanswered' }],
])('tells callers how an agent %s, as in a browser', async (_what, reason, failure) => {
  send.mockRejectedValue(reason);
  await expect(post('pos_sale/1')).rejects.toMatchObject(failure);
});

it('leaves order numbers to the page', async () => {
  const stored = post('set_pos_last_order_number/CAFE');
  TestBed.inject(HttpTestingController).expectOne(`${AGENT}set_pos_last_order_number/CAFE`).flush({});
  await stored;
  expect(send).not.toHaveBeenCalled();
});
