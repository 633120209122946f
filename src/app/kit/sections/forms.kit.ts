import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import type { FormField, FormSection, FormValues } from '../../components/forms/form.model';
import { FormFieldsComponent } from '../../components/forms/form-fields.component';
import { FormsService } from '../../components/forms/forms.service';

const options = (count: number) =>
  Array.from({ length: count }, (_, index) => ({ value: index + 1, text: `Opção ${index + 1}` }));

const everyKind: FormField[] = [
  { id: 'name', type: 'text', label: 'Nome', required: true },
  { id: 'price', type: 'text', label: 'Preço', format: 'currency', value: 1234.5 },
  { id: 'quantity', type: 'text', label: 'Quantidade', format: 'quantity', value: 1000 },
  { id: 'order', type: 'number', label: 'Ordenação', value: 999 },
  {
    id: 'email',
    type: 'email',
    label: 'E-mail',
    value: 'ana.martins',
    help_text: 'Para onde segue a factura.',
  },
  { id: 'password', type: 'password', label: 'Palavra-Passe', toggle: true, value: 'segredo' },
  { id: 'country', type: 'select', label: 'País', options: options(5), value: 2 },
  { id: 'family', type: 'select', label: 'Família', options: options(30), value: 12 },
  { id: 'methods', type: 'select', label: 'Métodos', options: options(6), multiple: true, value: [1, 3] },
  { id: 'date', type: 'date', label: 'Data', value: '2026-07-24' },
  { id: 'moment', type: 'datetime', label: 'Data e Hora' },
  { id: 'time', type: 'time', label: 'Hora', value: '12:47' },
  { id: 'active', type: 'checkbox', label: 'Esconder Produto em POS', value: true },
  { id: 'zoom', type: 'range', label: 'Zoom', min: 50, max: 150, step: 10, value: 100 },
  { id: 'print', type: 'radio', label: 'Impressão', options: options(3), value: 1, empty: true },
  { id: 'note', type: 'label', label: 'Nota', value: 'Só de leitura.' },
  { id: 'obs', type: 'textarea', label: 'Observações', rows: 3 },
  { id: 'messages', type: 'button', title: 'Ver Mensagens Associadas', icon: 'list-outline' },
];

@Component({
  selector: 'kit-forms',
  imports: [FormFieldsComponent],
  template: `
    <component-form-fields
      #form
      [fields]="fields"
      [useHeader]="false"
      (formFieldChange)="log('mudou ' + $event.id)"
    />
    <div class="tk-footer">
      <button type="button" class="tk-key" (click)="log(json(form.getFormData()))">Ler Valores</button>
      <button type="button" class="tk-key" (click)="openCustomer()">Novo Cliente</button>
    </div>
    <pre>{{ text() }}</pre>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FormsKit {
  private readonly forms = inject(FormsService);
  protected readonly fields: FormSection[] = [{ title: 'Todos os Campos', fields: everyKind }];
  protected readonly text = signal('');

  protected log(text: string): void {
    this.text.set(text);
  }

  protected json(values: FormValues): string {
    return JSON.stringify(values);
  }

  protected async openCustomer(): Promise<void> {
    const values = await this.forms.open({
      title: 'Novo Cliente',
      tabs: [
        { value: 'main', text: 'Geral' },
        { value: 'address', text: 'Morada' },
        { value: 'contacts', text: 'Contactos' },
      ],
      fields: [
        {
          title: 'Informação Geral',
          tab: 'main',
          fields: [
            { id: 'code', type: 'number', label: 'Código', value: '1043' },
            { id: 'fiscal_number', type: 'text', label: 'Contribuinte', value: '509 123 457' },
            { id: 'country', type: 'select', label: 'País', options: options(5), value: 2 },
          ],
        },
        {
          title: 'Dados do Cliente',
          tab: 'main',
          fields: [
            { id: 'name', type: 'text', label: 'Nome', required: true },
            { id: 'commercial_name', type: 'text', label: 'Nome Comercial', value: 'Padaria Central' },
          ],
        },
        { title: 'Morada Fiscal', tab: 'address', fields: [{ id: 'street', type: 'text', label: 'Rua' }] },
        { title: 'Contacto', tab: 'contacts', fields: [{ id: 'phone', type: 'tel', label: 'Telefone' }] },
      ],
      confirm: (data) => !!data['name'],
    });
    this.log(this.json(values));
  }
}
