/*
 * Takes a record through `openServerForm` with the real dialog in the document; only reading and
 * saving are replaced by functions of the test. The tests press keys by their caption and follow
 * one promise to its end: saved, refused and then left, or saved after the dialog had gone.
 */
import { TestBed } from '@angular/core/testing';
import { Cancelled } from '../../core/cancelled';
import { Dialogs } from '../../core/overlays/dialogs.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { FormValues } from './form.model';
import { FormsService } from './forms.service';

const dialog = () => document.querySelector('component-list-form-fields-modal');
/**
 * The dialog opens only after `get` has answered, so every test must wait for it before pressing a
 * key.
 */
const shown = () => vi.waitFor(() => expect(dialog()).not.toBeNull());
const press = (text: string) =>
  [...dialog()!.querySelectorAll('button')].find((key) => key.textContent?.includes(text))!.click();

const editFamily = (post: (values: FormValues) => Promise<unknown>) =>
  TestBed.inject(FormsService).openServerForm({
    title: 'Editar Família',
    preparing: 'Preparar Família',
    // `code` has a value but no description, so its field is hidden.
    get: async () => ({ form: { name: { label: 'Nome' } }, instance: { name: 'Bebidas', code: 7 } }),
    sections: ({ name, code }) => [
      {
        fields: [
          { id: 'name', type: 'text', value: name },
          { id: 'code', type: 'text', value: code },
        ],
      },
    ],
    saving: 'Actualizar Família',
    post,
  });

describe('a record of the cloud service in a form', () => {
  it('is sent whole, and the reply to it is the answer', async () => {
    const answer = editFamily(async (values) => ({ id: 3, ...values }));
    await shown();
    expect(dialog()!.querySelectorAll('input')).toHaveLength(1);
    press('Confirmar');
    // The hidden `code` is sent all the same. Without a `pk` the record counts as new, so it is
    // not read again before saving.
    expect(await answer).toEqual({ id: 3, name: 'Bebidas', code: 7 });
    expect(dialog()).toBeNull();
  });

  it('stays open as it was typed when the save is refused, until the operator leaves', async () => {
    const answer = editFamily(() => Promise.reject({ kind: 'refused', message: 'O código já está em uso.' }));
    await shown();
    const name = dialog()!.querySelector('input')!;
    name.value = 'Vinhos';
    name.dispatchEvent(new Event('input'));
    press('Confirmar');
    // The alert marks the end of the refused save; only then does the typed text prove anything.
    await vi.waitFor(() => expect(TestBed.inject(LoadersService).alerts.hasError()).toBe(true));
    expect(name.value).toBe('Vinhos');

    press('Cancelar');
    await expect(answer).rejects.toBeInstanceOf(Cancelled);
  });

  it('counts as saved when something else has closed the form meanwhile', async () => {
    // Assigned when `post` runs, so the test itself decides that the answer arrives after the
    // dialog has closed.
    let reply!: (saved: unknown) => void;
    const answer = editFamily(() => new Promise((resolve) => (reply = resolve)));
    await shown();
    press('Confirmar');
    await TestBed.inject(Dialogs).closeEverything();
    reply({ id: 3 });
    expect(await answer).toEqual({ id: 3 });
  });
});
