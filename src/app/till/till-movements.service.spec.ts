/*
 * Runs the movements service against a fake cloud service and the real dialogs, touching keys and
 * list buttons as an operator would. The reasons and the movement itself go to the same
 * `add_till_outbound` address, so the order of the `sentTo` calls tells them apart: reasons first,
 * then the booking. `setUp` signs in anew for each test and fills the shared `http` and `loaders`.
 */
import type { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Cancelled } from '../core/cancelled';
import { LoadersService } from '../core/overlays/loaders.service';
import { NetworkService } from '../core/platform/network.service';
import { ExpiredSessionService } from '../core/session/expired-session.service';
import { sentTo, signInBesideCloud } from '../../testing/beside-cloud';
import { touchKeys } from '../../testing/touch-keys';
import { TillMovementsService } from './till-movements.service';

/**
 * Gives pending promises and timers 50 ms to finish, for steps that leave nothing to wait for.
 */
const settled = () => new Promise((done) => setTimeout(done, 50));

let http: HttpTestingController;
let loaders: LoadersService;

function setUp(): TillMovementsService {
  http = signInBesideCloud('pos_create_entry_exit_till_docs:view', 'till_outbounds:add');
  loaders = TestBed.inject(LoadersService);
  return TestBed.inject(TillMovementsService);
}

it('takes no money out of a till whose day is over', async () => {
  const tills = setUp();
  const explain = vi.spyOn(TestBed.inject(ExpiredSessionService), 'explain').mockResolvedValue(false);
  await expect(tills.openAddTillBound(true)).rejects.toBeInstanceOf(Cancelled);
  expect(explain).toHaveBeenCalled();
  // The refusal has to come before the first request: not even the reasons are loaded.
  http.expectNone(() => true);
});

it('hands over the movement that a second try brings, and asks before it sends what may be there', async () => {
  const tills = setUp();
  const error = vi.spyOn(loaders, 'handleLoadingMessageError').mockReturnValue();
  const again = vi.spyOn(loaders, 'confirmActionAlert').mockResolvedValue(true);
  vi.spyOn(TestBed.inject(NetworkService), 'isConnectedSince').mockResolvedValue(true);
  vi.spyOn(TestBed.inject(ExpiredSessionService), 'requireSession').mockResolvedValue();
  const movement = tills.openAddTillBound(true);
  (await sentTo('add_till_outbound')).flush({ till_reasons: [{ id: 1, description: 'Troco < 5' }] });
  await vi.waitFor(() => expect(document.body.textContent).toContain('Troco < 5'));
  // The first button of the list is the only reason that was sent.
  document.querySelector<HTMLElement>('component-list-items button.touch')!.click();

  await touchKeys('5', 'Guardar');
  const first = await sentTo('add_till_outbound');
  // The title is markup, so the reason is escaped in it. The body checked further down carries the
  // same reason as plain text.
  expect(loaders.indicator.busy()?.title).toBe('A Inserir Troco &lt; 5 de Caixa...');
  // A network error without any reply, which leaves open whether the movement was booked. That is
  // what makes the next try ask first.
  first.error(new ProgressEvent('error'));
  await vi.waitFor(() => expect(error).toHaveBeenCalled());
  await settled();

  // No digit is touched again: the 5 from the first try is still in the field, as the second body
  // shows.
  await touchKeys('Guardar');
  const second = await sentTo('add_till_outbound');
  expect(again).toHaveBeenCalled();
  expect(second.request.body).toEqual({ description: 'Troco < 5', total_document_amount: 5 });
  second.flush({ id: 9 });
  await expect(movement).resolves.toEqual({ id: 9 });
});

// Each of these replies boils down to an empty list of reasons, so the first button is the entry
// for the operator's own words. The `null` that answers the booking is a success without a
// movement, not a failure.
it.each([null, {}, { till_reasons: null }, { till_reasons: {} }])(
  'books a movement in the operator’s own words when %j comes for its reasons, and nothing for the movement',
  async (reasons) => {
    const tills = setUp();
    vi.spyOn(TestBed.inject(ExpiredSessionService), 'requireSession').mockResolvedValue();
    const error = vi.spyOn(loaders, 'handleLoadingMessageError');
    vi.spyOn(tills, 'askReason').mockResolvedValue('Troco');
    const movement = tills.openAddTillBound(true);
    (await sentTo('add_till_outbound')).flush(reasons);
    await vi.waitFor(() => expect(document.body.textContent).toContain('Indique outro Motivo...'));
    document.querySelector<HTMLElement>('component-list-items button.touch')!.click();
    await touchKeys('5', 'Guardar');
    (await sentTo('add_till_outbound')).flush(null);
    expect(await movement).toBeNull();
    expect(error).not.toHaveBeenCalled();
  },
);

it('books no movement without an amount above 0', async () => {
  const tills = setUp();
  vi.spyOn(TestBed.inject(ExpiredSessionService), 'requireSession').mockResolvedValue();
  const alert = vi.spyOn(loaders, 'showAlert').mockResolvedValue();
  const movement = tills.openAddTillBound(true);
  (await sentTo('add_till_outbound')).flush({ till_reasons: [{ id: 1, description: 'Despesas' }] });
  await vi.waitFor(() => expect(document.body.textContent).toContain('Despesas'));
  document.querySelector<HTMLElement>('component-list-items button.touch')!.click();

  // Saved without touching a digit, so the amount is not above 0. The service refuses before it
  // sends, and the dialog stays open for the 5 that follows.
  await touchKeys('Guardar');
  await vi.waitFor(() => expect(alert).toHaveBeenCalledWith('Valor Inválido!', expect.anything()));
  await settled();
  http.expectNone(({ url }) => url.includes('add_till_outbound'));
  await touchKeys('5', 'Guardar');
  const { request } = await sentTo('add_till_outbound');
  expect(request.body).toMatchObject({ total_document_amount: 5 });
  // The booking is left unanswered, so this promise stays pending; the test is only about what was
  // sent.
  void movement;
});
