/*
 * Drives `RecordsService` through dialogs drawn in the document, with a made-up kind of record in
 * place of the cloud service. A test starts an operation without awaiting it, since its promise
 * settles only once the dialogs are answered; then it waits for each alert or form, answers it,
 * and awaits the outcome. `families` keeps the records in an array that the form reads and writes,
 * and gathers in `told` the ids that the rest of the till would hear of.
 */
import { TestBed } from '@angular/core/testing';
import { Cancelled } from '../../core/cancelled';
import { LoadersService } from '../../core/overlays/loaders.service';
import { RecordChanges } from '../../core/session/record-changes.service';
import { listedUnder, type RecordKind } from './record-kind';
import { RecordsService } from './records.service';

const dialogs = () => [...document.querySelectorAll('component-list-form-fields-modal')];
const alerts = () => TestBed.inject(LoadersService).alerts;
const alertShown = (title: string) => vi.waitFor(() => expect(alerts().current()?.title).toBe(title));
/** A form that stands alone: the dialog before it has gone. */
const form = () =>
  vi.waitFor(() => {
    // While one dialog takes the place of another, both can be in the document; typing then might
    // reach the one that is leaving.
    expect(document.querySelectorAll('ion-modal')).toHaveLength(1);
    return dialogs()[0] ?? expect.fail('No form');
  });
const press = (text: string) => {
  const keys = [...document.querySelectorAll<HTMLElement>('ion-modal button')];
  // Searched from the end, so of several keys with this text the last in the document is pressed.
  (keys.reverse().find((key) => key.textContent?.includes(text)) ?? expect.fail(text)).click();
};
const touchRow = (text: string) =>
  [...document.querySelectorAll('li')]
    .find((row) => row.textContent?.includes(text))!
    .querySelector('button')!
    .click();
const type = async (text: string) => {
  const input = (await form()).querySelector('input')!;
  input.value = text;
  // Setting `value` from code fires no event, so without this one the form would not learn of the
  // typing.
  input.dispatchEvent(new Event('input'));
};

const REFUSED = { kind: 'refused', message: 'Já tem vendas.' };
const UNANSWERED = { kind: 'unanswered', message: 'Erro de Ligação' };

/** Families that stand in `rows`; what is told of them, in `told`. */
function families(more: Partial<RecordKind<{ id: number }>> = {}) {
  const rows = [{ id: 3, name: 'Bebidas' }];
  const told: unknown[] = [];
  const kind: RecordKind<{ id: number }> = {
    sections: ({ name }) => [{ fields: [{ id: 'name', type: 'text', value: name }] }],
    list: {
      title: 'Famílias',
      reading: 'Carregar Famílias',
      // Builds the rows anew from `rows` at each call, which is how a saved name gets into the
      // list shown next.
      rows: async () => listedUnder({ title: 'Famílias' }, 'Nenhuma', rows, ({ name }) => ({ title: name })),
      addText: 'Nova',
    },
    edit: {
      title: 'Editar Família',
      preparing: 'Preparar Família',
      saving: 'Actualizar Família',
      get: async () => ({ form: { name: { label: 'Nome' } }, instance: rows[0] }),
      // Writes into the record itself and returns it, so `rows` changes only on saving, and the id
      // that is told comes from the reply.
      post: async (_id, values) => Object.assign(rows[0]!, values),
    },
    remove: {
      ask: { title: 'Confirma Apagar?' },
      action: 'Apagar Família',
      // Refused unless a test replaces it. The `otherwise` below replies without an id, so the id
      // handed to `remove` is told instead.
      send: () => Promise.reject(REFUSED),
      otherwise: { ask: { title: 'Desactivar?' }, action: 'Desactivar Família', send: async () => ({}) },
    },
    tells: (id) => ['families', id],
    ...more,
  };
  const changes = TestBed.inject(RecordChanges);
  // Both spies fill the same `told`: it shows that a record was announced, not whether as changed
  // or as to be read again.
  vi.spyOn(changes, 'tell').mockImplementation(async (_what, id) => void told.push(id));
  vi.spyOn(changes, 'readAgain').mockImplementation(async (_what, id) => told.push(id) > 0);
  return { kind, rows, told, records: TestBed.inject(RecordsService) };
}

describe('a record that is deleted', () => {
  it('may be disabled instead, once the cloud service has refused', async () => {
    const { kind, told, records } = families();
    const removed = records.remove(kind, 3);
    await alertShown('Confirma Apagar?');
    alerts().answer(true);
    await alertShown('Desactivar?');
    // A plain refusal has changed nothing, so nothing is told until the disabling succeeds.
    expect(told).toEqual([]);
    alerts().answer(true);
    expect(await removed).toBe(true);
    expect(told).toEqual([3]);
  });

  it.each([
    ['is not offered to be disabled where only the line is dead', UNANSWERED],
    ['nor where somebody else has deleted it before', { kind: 'refused', message: '', code: 404 }],
  ])('%s, and may be gone', async (_what, failure) => {
    const { kind, told, records } = families();
    // `remove` looks up `send` only when it is called, so replacing it here is early enough.
    kind.remove!.send = () => Promise.reject(failure);
    const removed = records.remove(kind, 3);
    await alertShown('Confirma Apagar?');
    alerts().answer(true);
    await expect(removed).rejects.toBeInstanceOf(Cancelled);
    expect(alerts().current()?.title).toBe('Erro ao Apagar Família');
    // The record may have gone although the call failed, so it is read again under the id 3.
    expect(told).toEqual([3]);
  });

  it('stays when the operator says no', async () => {
    const { kind, told, records } = families();
    const removed = records.remove(kind, 3);
    await alertShown('Confirma Apagar?');
    alerts().answer(false);
    await expect(removed).rejects.toBeInstanceOf(Cancelled);
    expect(told).toEqual([]);
  });
});

describe('a key that leads out of a form', () => {
  const open = vi.fn(async () => undefined);
  // `open` is shared by these tests; calls left from the one before would spoil the counts.
  beforeEach(() => open.mockClear());

  it('asks first whether what was typed may be lost', async () => {
    const { kind, records, rows } = families({ leadsTo: { text: 'Ver Mensagens', open } });
    const edited = records.edit(kind, 3);
    await type('Vinhos');
    press('Ver Mensagens');
    await alertShown('Sair sem Gravar?');
    alerts().answer(false);
    expect((await form()).querySelector('input')!.value).toBe('Vinhos');
    expect(open).not.toHaveBeenCalled();

    press('Ver Mensagens');
    await alertShown('Sair sem Gravar?');
    alerts().answer(true);
    await expect(edited).rejects.toBeInstanceOf(Cancelled);
    // `edit` awaits `open` before it rejects, so the call has been made by now.
    expect(open).toHaveBeenCalledExactlyOnceWith(3);
    expect(rows[0]!.name).toBe('Bebidas');
  });

  it('leads on at once from one that nobody has touched', async () => {
    const { kind, records } = families({ leadsTo: { text: 'Ver Mensagens', open } });
    const edited = records.edit(kind, 3);
    await form();
    press('Ver Mensagens');
    // No alert is answered here: had one come up, this promise would stay pending and the test
    // would time out.
    await expect(edited).rejects.toBeInstanceOf(Cancelled);
    expect(open).toHaveBeenCalledOnce();
  });
});

it('shows the list again after each form, saved or left, with the records as they are now', async () => {
  const { kind, records, told } = families();
  const managed = records.manage(kind);
  /** The list stands alone: the dialog before it has gone. */
  const row = (text: string) =>
    vi.waitFor(() => {
      const open = document.querySelectorAll('ion-modal');
      // The first `li` is the header from `listedUnder`, so `li + li` finds the first record. With
      // no dialog there, `open[0]` throws and `waitFor` tries again.
      expect([open.length, open[0]!.querySelector('li + li')?.textContent?.trim()]).toEqual([1, text]);
    });
  await row('Bebidas');
  touchRow('Bebidas');
  await type('Vinhos');
  press('Confirmar');
  await row('Vinhos');
  expect(told).toEqual([3]);
  touchRow('Vinhos');
  await form();
  press('Cancelar');
  await row('Vinhos');
  press('Fechar');
  // Closing the list ends the loop in `manage`, which drops the `Cancelled` and resolves, unlike
  // `edit` and `remove`.
  expect(await managed).toBeUndefined();
});
