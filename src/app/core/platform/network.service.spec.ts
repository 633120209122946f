/*
 * Checks how overlapping network readings settle, with HTTP probes answered by hand instead of by
 * a server. The tests start readings through the service, then flush, fail or ignore their probes
 * in a chosen order and look at the connection state that results.
 */
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { NetworkService } from './network.service';

it('believes the reading that started last, whichever ends last', async () => {
  TestBed.configureTestingModule({ providers: [provideHttpClientTesting()] });
  const network = TestBed.inject(NetworkService);
  const http = TestBed.inject(HttpTestingController);

  const readings = [network.resetNetworkStatus(), network.resetNetworkStatus()];
  const [older, newer] = await vi.waitFor(() => {
    const probes = http.match((request) => request.url.endsWith('/api/status/'));
    expect(probes).toHaveLength(2);
    return probes;
  });
  // Reading 2 finishes first and sets `finishedReading` to 2; reading 1 then fails, but as 1 < 2
  // it returns before it touches the status.
  newer!.flush('');
  await readings[1];
  older!.error(new ProgressEvent('error'));
  await readings[0];
  expect(network.isNetworkConnected).toBe(true);
});

it('takes a connection that swallows everything for none', async () => {
  vi.useFakeTimers();
  try {
    TestBed.configureTestingModule({ providers: [provideHttpClientTesting()] });
    const reading = TestBed.inject(NetworkService).checkNetworkStatus(true);
    // Past the probe's limit of 5 s, yet short of the next look, which comes 10 s after the
    // failure, at about 15 s.
    await vi.advanceTimersByTimeAsync(11_000);
    expect(await reading).toBe(false);
  } finally {
    vi.useRealTimers();
  }
});

it('hears that the network is back while the first reading still waits for an answer', async () => {
  TestBed.configureTestingModule({ providers: [provideHttpClientTesting()] });
  const network = TestBed.inject(NetworkService);
  const http = TestBed.inject(HttpTestingController);
  const nextProbe = () => vi.waitFor(() => http.expectOne(({ url }) => url.endsWith('/api/status/')));

  const ready = network.setupNetworkListener();
  const first = await nextProbe();
  window.dispatchEvent(new Event('online'));
  // `expectOne` has taken the first probe off the open requests, so this waits for the one that
  // the `online` event causes.
  (await nextProbe()).flush('');
  await vi.waitFor(() => expect(network.isNetworkConnected).toBe(true));
  first.error(new ProgressEvent('error'));
  await ready;
  expect(network.isNetworkConnected).toBe(true);
  network.networkListener.clear();
});
