import { provideHttpClient, withInterceptors } from '@angular/common/http';
import {
  HttpTestingController,
  provideHttpClientTesting,
  type TestRequest,
} from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Cancelled } from '../core/cancelled';
import { httpErrorsInterceptor } from '../core/http/http-errors.interceptor';
import { LoadersService } from '../core/overlays/loaders.service';
import { NetworkService } from '../core/platform/network.service';
import type { OfflineDocument } from '../core/records/offline-document.model';
import { AuthService } from '../core/session/auth.service';
import { ExpiredSessionService } from '../core/session/expired-session.service';
import { UserRecordStore } from '../core/session/user-record.store';
import { UnsentDocumentsService } from '../offline/unsent-documents.service';
import { aUserRecord } from '../../testing/a-user-record';
import { rightsTo } from '../../testing/rights-to';
import { TillsPosService } from './tills-pos.service';

const settled = () => new Promise((done) => setTimeout(done, 50));
const keyNamed = (text: string) =>
  [...document.querySelectorAll('button')].find((key) => key.textContent?.trim() === text);
const touch = async (...texts: string[]) => {
  for (const text of texts) {
    await vi.waitFor(() => expect(keyNamed(text), text).toBeDefined());
    keyNamed(text)!.click();
  }
};

describe('TillsPosService', () => {
  let http: HttpTestingController;
  let loaders: LoadersService;
  const setUp = () => {
    TestBed.configureTestingModule({
      providers: [provideHttpClient(withInterceptors([httpErrorsInterceptor])), provideHttpClientTesting()],
    });
    const permissions = rightsTo(
      'pos_close_session:view',
      'pos_create_entry_exit_till_docs:view',
      'till_outbounds:add',
    );
    TestBed.inject(UserRecordStore).replace(aUserRecord({ permissions }));
    http = TestBed.inject(HttpTestingController);
    loaders = TestBed.inject(LoadersService);
    return TestBed.inject(TillsPosService);
  };
  const sent = (path: string): Promise<TestRequest> =>
    vi.waitFor(() => http.expectOne(({ url }) => url.includes(path)));

  it('sends no opening value that is none or comes second, and takes 0', async () => {
    const tills = setUp();
    const isMissing = vi.spyOn(TestBed.inject(AuthService), 'isOpeningValueMissing').mockResolvedValue(true);
    const alert = vi.spyOn(loaders, 'showAlert').mockResolvedValue();
    const opening = tills.openSetWorkingCapitalModal('set-working-capital');
    await touch('1', '.', '2', '.', '3', 'Confirmar');
    await vi.waitFor(() => expect(alert).toHaveBeenCalledTimes(1));
    await settled();
    await touch('C', 'Confirmar');
    await vi.waitFor(() => expect(alert).toHaveBeenCalledTimes(2));
    await settled();
    await touch('0', 'Confirmar');
    const request = await sent('set-working-capital');
    expect(request.request.body).toEqual({ working_capital: 0 });
    request.flush({});
    await opening;

    await vi.waitFor(() => expect(keyNamed('Confirmar')).toBeUndefined());
    isMissing.mockResolvedValue(false);
    const late = tills.openSetWorkingCapitalModal('set-working-capital');
    await touch('5', 'Confirmar');
    await late;
    expect(alert).toHaveBeenLastCalledWith('A Caixa já foi Aberta!', expect.anything());
    http.expectNone(({ url }) => url.includes('set-working-capital'));
  });

  it('leads out of a numpad without "Cancelar" when its amount is refused', async () => {
    const tills = setUp();
    vi.spyOn(loaders, 'handleLoadingMessageError').mockReturnValue();
    const ended = expect(tills.openSetDefaultWorkingCapitalModal()).rejects.toBeInstanceOf(Cancelled);
    await touch('5', 'Confirmar');
    (await sent('set_default_working_capital')).flush({}, { status: 400, statusText: 'Bad Request' });
    await ended;
    await vi.waitFor(() => expect(keyNamed('Confirmar')).toBeUndefined());
  });

  it('takes no money out of a till whose day is over', async () => {
    const tills = setUp();
    const explain = vi.spyOn(TestBed.inject(ExpiredSessionService), 'explain').mockResolvedValue(false);
    await expect(tills.openAddTillBound(true)).rejects.toBeInstanceOf(Cancelled);
    expect(explain).toHaveBeenCalled();
    http.expectNone(() => true);
  });

  it('hands over the movement that a second try brings, and asks before it sends what may be there', async () => {
    const tills = setUp();
    const error = vi.spyOn(loaders, 'handleLoadingMessageError').mockReturnValue();
    const again = vi.spyOn(loaders, 'confirmActionAlert').mockResolvedValue(true);
    vi.spyOn(TestBed.inject(NetworkService), 'isConnectedSince').mockResolvedValue(true);
    vi.spyOn(TestBed.inject(ExpiredSessionService), 'requireSession').mockResolvedValue();
    const movement = tills.openAddTillBound(true);
    (await sent('add_till_outbound')).flush({ till_reasons: [{ id: 1, description: 'Troco < 5' }] });
    await vi.waitFor(() => expect(document.body.textContent).toContain('Troco < 5'));
    document.querySelector<HTMLElement>('component-list-items button.touch')!.click();

    await touch('5', 'Guardar');
    const first = await sent('add_till_outbound');
    expect(loaders.indicator.busy()?.title).toBe('A Inserir Troco &lt; 5 de Caixa...');
    first.error(new ProgressEvent('error'));
    await vi.waitFor(() => expect(error).toHaveBeenCalled());
    await settled();

    await touch('Guardar');
    const second = await sent('add_till_outbound');
    expect(again).toHaveBeenCalled();
    expect(second.request.body).toEqual({ description: 'Troco < 5', total_document_amount: 5 });
    second.flush({ id: 9 });
    await expect(movement).resolves.toEqual({ id: 9 });
  });

  it('books no movement without an amount above 0', async () => {
    const tills = setUp();
    vi.spyOn(TestBed.inject(ExpiredSessionService), 'requireSession').mockResolvedValue();
    const alert = vi.spyOn(loaders, 'showAlert').mockResolvedValue();
    const movement = tills.openAddTillBound(true);
    (await sent('add_till_outbound')).flush({ till_reasons: [{ id: 1, description: 'Despesas' }] });
    await vi.waitFor(() => expect(document.body.textContent).toContain('Despesas'));
    document.querySelector<HTMLElement>('component-list-items button.touch')!.click();

    await touch('Guardar');
    await vi.waitFor(() => expect(alert).toHaveBeenCalledWith('Valor Inválido!', expect.anything()));
    await settled();
    http.expectNone(({ url }) => url.includes('add_till_outbound'));
    await touch('5', 'Guardar');
    const { request } = await sent('add_till_outbound');
    expect(request.body).toMatchObject({ total_document_amount: 5 });
    void movement;
  });

  it.each([
    ['leaves the operator where he is after the close of another till', 2, 0],
    ['signs him out after that of his own', 1, 1],
  ])('%s', async (_what, id, times) => {
    const tills = setUp();
    const logout = vi.spyOn(TestBed.inject(AuthService), 'onLogout').mockResolvedValue();
    const closing = tills.closeSession(id);
    // Without the right to see totals there is one way to close, and no question.
    (await sent(`session/${id}/close`)).flush({});
    await expect(closing).resolves.toBe('close-till');
    expect(logout).toHaveBeenCalledTimes(times);
  });

  it.each<[string, (tills: TillsPosService) => Promise<unknown>]>([
    ['till', (tills) => tills.closeSession(2)],
    ['day', (tills) => tills.closeLocation(1, '2025-03-13')],
  ])('closes no %s whose documents the cloud service does not have yet', async (_what, close) => {
    const tills = setUp();
    TestBed.inject(UserRecordStore).merge({
      permissions: rightsTo('pos_close_session:view', 'pos_close_day:view'),
    });
    const refuse = vi.spyOn(TestBed.inject(UnsentDocumentsService), 'refuseWhileAnyWait');
    refuse.mockImplementation(async (isMeant = () => true) => {
      if (isMeant({ session_id: 2 } as OfflineDocument)) throw new Cancelled();
    });
    const closing = close(tills).then(
      () => 'closed',
      () => 'refused',
    );
    await vi.waitFor(() => expect(refuse).toHaveBeenCalled());
    expect(await closing).toBe('refused');
    http.expectNone(({ url }) => url.includes('close'));
  });

  it('closes the day of another location by its name, whatever waits here, and goes on', async () => {
    const tills = setUp();
    TestBed.inject(UserRecordStore).merge({
      permissions: rightsTo('pos_close_day:view', 'pos_view_day_totals:view'),
    });
    const logout = vi.spyOn(TestBed.inject(AuthService), 'onLogout').mockResolvedValue();
    vi.spyOn(TestBed.inject(UnsentDocumentsService), 'refuseWhileAnyWait').mockRejectedValue(new Cancelled());
    const closing = tills.closeLocation(9, '2025-03-14', 'Quiosque <Norte>');
    await vi.waitFor(() =>
      expect(loaders.alerts.current()).toMatchObject({
        text: expect.stringContaining('Quiosque &lt;Norte&gt;'),
        keys: [{ text: 'Cancelar' }, { text: 'Fechar Dia' }, { text: 'Fechar e Imprimir Dia' }],
      }),
    );
    loaders.alerts.answer('close-location');
    (await sent('sessions/9/close')).flush({});
    await expect(closing).resolves.toBe('close-location');
    expect(logout).not.toHaveBeenCalled();
  });

  it('closes no day for who has no right to', async () => {
    const tills = setUp();
    const closing = expect(tills.closeLocation(9, '2025-03-14', 'Norte')).rejects.toBeInstanceOf(Cancelled);
    await vi.waitFor(() => expect(loaders.alerts.current()?.title).toBe('Não Pode Fechar o Dia!'));
    loaders.alerts.answer(true);
    await closing;
    http.expectNone(({ url }) => url.includes('close'));
  });

  it('says where the paper can be had when the printer gives none', async () => {
    const tills = setUp();
    TestBed.inject(UserRecordStore).merge({
      permissions: rightsTo('pos_close_session:view', 'pos_view_session_totals:view'),
    });
    const closing = tills.closeSession(2);
    await touch('Fechar e Imprimir Caixa');
    (await sent('session/2/close')).flush({ print_commands: ['Fecho'] });
    // No printer is set up here.
    await closing;
    expect(loaders.alerts.current()?.text).toContain('Histórico de Caixas');
  });

  it('ends as cancelled once the operator has read why a till was not closed', async () => {
    const tills = setUp();
    const error = vi.spyOn(loaders, 'handleLoadingMessageError').mockReturnValue();
    const closing = expect(tills.closeSession(2)).rejects.toBeInstanceOf(Cancelled);
    const refusal = { errors: { non_field_errors: ['Esta caixa já está fechada.'] } };
    (await sent('session/2/close')).flush(refusal, { status: 400, statusText: 'Bad Request' });
    await closing;
    expect(error).toHaveBeenCalledWith('Fechar Caixa', expect.anything());
  });
});
