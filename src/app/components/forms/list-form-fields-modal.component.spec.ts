/*
 * Drives the form dialog through its rendered labels, inputs and buttons, with the cloud service
 * replaced. Typing into a watched field and leaving it puts a question into a list, where it stays
 * pending until the test calls its answer. So each test decides in which order replies arrive and
 * what the operator does before them. Confirmed data is collected in a second list, which shows
 * when the dialog hands its values over and what they hold by then.
 */
import { inputBinding, outputBinding } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { CloudRequests } from '../../core/api-routes/cloud-requests';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { FormField, FormValues, ServerForm } from './form.model';
import type { FormDialogOptions } from './form-options';
import { ListFormFieldsModalComponent } from './list-form-fields-modal.component';

interface Question {
  path: string;
  query: FormValues;
  answer: (reply: ServerForm) => Promise<void>;
}

const text = (id: string, more: Partial<FormField> = {}): FormField => ({
  id,
  type: 'text',
  label: id,
  ...more,
});

/** A dialog with text fields whose questions to the cloud service wait for the test's answer. */
function open(fields: FormField[], options: Partial<FormDialogOptions> = {}) {
  const questions: Question[] = [];
  const confirmed: FormValues[] = [];
  // The dialog gets here before its first await, so the question is in the list as soon as the
  // field is left, and it stays pending until answer is called.
  const get = (path: string, query: FormValues) =>
    new Promise((resolve) => {
      const answer = async (reply: ServerForm) => {
        resolve(reply);
        // The timer fires only after the waiting promise steps, so the dialog has taken in the
        // reply and asked any follow-up question before the view is rendered.
        await new Promise((done) => setTimeout(done));
        fixture.detectChanges();
      };
      questions.push({ path, query, answer });
    });
  TestBed.configureTestingModule({ providers: [{ provide: CloudRequests, useValue: { get } }] });
  const given: FormDialogOptions = { fields: [{ fields }], ...options };
  const fixture = TestBed.createComponent(ListFormFieldsModalComponent, {
    bindings: [
      inputBinding('options', () => given),
      outputBinding('formButtonClick', ({ data }: { data: FormValues }) => confirmed.push(data)),
    ],
  });
  fixture.detectChanges();
  const element = fixture.nativeElement as HTMLElement;
  const input = (id: string) => {
    // Finds a field by its exact label, which works because text() uses the id as the label.
    const label = [...element.querySelectorAll('label')].find((one) => one.textContent === `${id}:`)!;
    return element.querySelector<HTMLInputElement>(`#${label.htmlFor}`)!;
  };
  return {
    element,
    questions,
    confirmed,
    value: (id: string) => input(id).value,
    leave: (id: string) => input(id).dispatchEvent(new Event('blur')),
    type: (id: string, value: string) => {
      input(id).value = value;
      input(id).dispatchEvent(new Event('input'));
    },
    confirm: () => {
      [...element.querySelectorAll('button')].find((key) => key.textContent?.includes('Confirmar'))!.click();
      fixture.detectChanges();
    },
  };
}

const hooks = {
  family: { url: 'family-changed' },
  number: { url: 'number-changed' },
  tax: { url: 'tax-changed', dependencies: ['price'] },
};

describe('the form dialog', () => {
  // Only street takes its value from the reply. The dialog removes the 999 for number, the field
  // it asked about, and passes the rest on with the time of the question, which lies before the
  // typing of Ana.
  it('never overwrites what was typed while the reply was under way', async () => {
    const form = open([text('number'), text('name'), text('street')], {
      onChange: ['number'],
      onChangeEndpoints: hooks,
    });
    form.type('number', '505');
    form.leave('number');
    form.type('name', 'Ana');
    await form.questions[0]!.answer({ instance: { number: '999', name: '', street: 'Rua Nova' } });
    expect([form.value('number'), form.value('name'), form.value('street')]).toEqual([
      '505',
      'Ana',
      'Rua Nova',
    ]);
  });

  it('drops the answer to a question that the same field has asked anew', async () => {
    const form = open([text('number'), text('name')], { onChange: true, onChangeEndpoints: hooks });
    for (const number of ['1', '2']) {
      form.type('number', number);
      form.leave('number');
    }
    await form.questions[1]!.answer({ instance: { name: 'Segundo' } });
    // This reply belongs to the question about 1. The time kept for number is by now that of the
    // question about 2, so the late reply is dropped whole.
    await form.questions[0]!.answer({ instance: { name: 'Primeiro' } });
    expect(form.value('name')).toBe('Segundo');
  });

  it('asks about the fields that a reply names once its values are in the form', async () => {
    const form = open([text('number'), text('tax'), text('price', { value: '1' })], {
      onChange: ['number'],
      onChangeEndpoints: hooks,
    });
    form.type('number', '7');
    form.leave('number');
    // Since number began the chain, only tax is asked about, although onChange does not list it.
    // Its query already holds the 23 and the 9 of the first reply. After that both names are in
    // the chain, and the same triggers lead to no third question.
    const again = { __triggers__: ['tax', 'number'] } as never;
    await form.questions[0]!.answer({ form: again, instance: { tax: '23', price: '9' } });
    expect(form.questions[1]).toMatchObject({ path: 'tax-changed', query: { tax: '23', price: '9' } });
    await form.questions[1]!.answer({ form: again });
    expect(form.questions).toHaveLength(2);
  });

  it('is sent with what the last change brings, however soon it is confirmed', async () => {
    const form = open([text('family'), text('tax')], { onChange: ['family'], onChangeEndpoints: hooks });
    form.type('family', 'Vinhos');
    form.leave('family');
    form.confirm();
    // Confirming waits for the pending question: nothing is emitted until the reply has put 13
    // into tax.
    expect(form.confirmed).toEqual([]);
    await form.questions[0]!.answer({ instance: { tax: '13' } });
    expect(form.confirmed).toEqual([{ family: 'Vinhos', tax: '13' }]);
  });

  it('asks nothing about a field that was only passed through', () => {
    const form = open([text('number', { value: '505' })], { onChange: true, onChangeEndpoints: hooks });
    form.leave('number');
    expect(form.questions).toEqual([]);
  });

  it('says where there is nothing to choose', () => {
    const series: FormField = { id: 'series', type: 'select', label: 'Série Offline', required: true };
    const told = (options: FormField['options']) =>
      open([{ ...series, options }]).element.textContent!.includes('Não existe nada para escolher em "Série');
    expect(told([])).toBe(true);
    // TestBed accepts no new configuration once a component has been created, and told calls open
    // a second time.
    TestBed.resetTestingModule();
    expect(told([{ value: 1, text: 'OFF' }])).toBe(false);
  });

  it('ends the wait for a reply that says nothing', async () => {
    // Without a hook for name, the question goes to the form's own endpoint with the record's pk,
    // and only such questions show the loading message. An empty reply has to hide it too.
    const form = open([text('name')], { onChange: true, endpoint: 'customer', pk: 5, subendpoint: 'update' });
    const { indicator } = TestBed.inject(LoadersService);
    form.type('name', 'Ana');
    form.leave('name');
    expect(form.questions[0]).toMatchObject({ path: 'customer/5/update', query: { name: 'Ana' } });
    expect(indicator.busy()).not.toBeNull();
    await form.questions[0]!.answer({});
    expect(indicator.busy()).toBeNull();
  });

  it('hands over the values also when something is missing, and marks that', () => {
    const form = open([text('name', { required: true }), text('price', { format: 'currency', value: 1000 })]);
    // With no question pending, submit emits before any await, so the result can be checked at
    // once.
    form.confirm();
    expect(form.confirmed).toEqual([{ name: '', price: 1000 }]);
    expect(form.element.textContent).toContain('Campo é obrigatório*');
  });
});
