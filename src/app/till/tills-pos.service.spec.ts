/*
 * Drives the service through its numpad: keys are touched as an operator would, requests are
 * caught by Angular's HTTP testing controller, and messages are replaced by spies.
 */
import type { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Cancelled } from '../core/cancelled';
import { LoadersService } from '../core/overlays/loaders.service';
import { AuthService } from '../core/session/auth.service';
import { sentTo, signInBesideCloud } from '../../testing/beside-cloud';
import { keyNamed, touchKeys } from '../../testing/touch-keys';
import { TillsPosService } from './tills-pos.service';

/**
 * Gives what follows a message 50 ms of real time before the next key is touched.
 */
const settled = () => new Promise((done) => setTimeout(done, 50));

let http: HttpTestingController;
let loaders: LoadersService;

function setUp(): TillsPosService {
  http = signInBesideCloud();
  loaders = TestBed.inject(LoadersService);
  return TestBed.inject(TillsPosService);
}

it('sends no opening value that is none or comes second, and takes 0', async () => {
  const tills = setUp();
  const isMissing = vi.spyOn(TestBed.inject(AuthService), 'isOpeningValueMissing').mockResolvedValue(true);
  const alert = vi.spyOn(loaders, 'showAlert').mockResolvedValue();
  const opening = tills.openSetWorkingCapitalModal('set-working-capital');
  // "1.2.3" is no amount, so a message must come and no request.
  await touchKeys('1', '.', '2', '.', '3', 'Confirmar');
  await vi.waitFor(() => expect(alert).toHaveBeenCalledTimes(1));
  await settled();
  // Confirming an emptied field must not count as 0; only the typed 0 further down may be sent.
  await touchKeys('C', 'Confirmar');
  await vi.waitFor(() => expect(alert).toHaveBeenCalledTimes(2));
  await settled();
  await touchKeys('0', 'Confirmar');
  const request = await sentTo('set-working-capital');
  expect(request.request.body).toEqual({ working_capital: 0 });
  request.flush({});
  await opening;

  // The first numpad has to be gone, or the next touches could land on its keys.
  await vi.waitFor(() => expect(keyNamed('Confirmar')).toBeUndefined());
  // From here on the value counts as set. The accepted 0 is in the settings, so the 5 differs from
  // it and brings the message, instead of passing for a repeat of the same amount.
  isMissing.mockResolvedValue(false);
  const late = tills.openSetWorkingCapitalModal('set-working-capital');
  await touchKeys('5', 'Confirmar');
  await late;
  expect(alert).toHaveBeenLastCalledWith('A Caixa já foi Aberta!', expect.anything());
  http.expectNone(({ url }) => url.includes('set-working-capital'));
});

it('leads out of a numpad without "Cancelar" when its amount is refused', async () => {
  const tills = setUp();
  vi.spyOn(loaders, 'handleLoadingMessageError').mockReturnValue();
  // The expectation is attached before any key is touched, so the rejection already has a handler
  // when it comes.
  const ended = expect(tills.openSetDefaultWorkingCapitalModal()).rejects.toBeInstanceOf(Cancelled);
  await touchKeys('5', 'Confirmar');
  (await sentTo('set_default_working_capital')).flush({}, { status: 400, statusText: 'Bad Request' });
  await ended;
  await vi.waitFor(() => expect(keyNamed('Confirmar')).toBeUndefined());
});
