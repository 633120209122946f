/*
 * Shows the form components at work, first with local data and then against the cloud service. The
 * upper form is built from everyKind and needs no session. The buttons open forms through
 * FormsService: openLocal() describes its fields in full, whereas the customer, product and family
 * forms share sections(), which gives only ids, types and values. What a form gives back is
 * written as JSON into the text signal, which the template prints below the buttons.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import type { FormField, FormSection, FormValues } from '../../components/forms/form.model';
import { FormFieldsComponent } from '../../components/forms/form-fields.component';
import { FormsService } from '../../components/forms/forms.service';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import { UserRecordStore } from '../../core/session/user-record.store';

/**
 * Makes numbered choices for the selects. Array.from counts from 0, so 1 is added: options(3) has
 * the values 1, 2 and 3, with the texts "Opção 1" to "Opção 3". A preset value has to lie within
 * that range to match a choice.
 */
const options = (count: number) =>
  Array.from({ length: count }, (_, index) => ({ value: index + 1, text: `Opção ${index + 1}` }));

/**
 * One flat section with the field types side by side. Several values are picked to show something:
 * 1234.5 and 1000 are large enough for a thousands separator, the e-mail has no @, and the family
 * is choice 12 of 30, well down a long list. The date and time values are ISO-like strings, and
 * the multiple select takes an array.
 */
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

/** A few fields of the real forms: the cloud service knows their labels and choices. */
const sections = (instance: FormValues): FormSection[] => {
  // A relation may come as family_id or as family, and the id goes first. With { family_id: 7,
  // family: 3 } the value is 7; with family_id null or absent it is 3. Since ?? is used, 0 and an
  // empty text count as values.
  const field = (id: string, type: FormField['type'] = 'text'): FormField => ({
    id,
    type,
    value: instance[`${id}_id`] ?? instance[id],
  });
  // Customer and product fields stand together because the same list serves all the server forms
  // here. A field the instance doesn't know simply gets undefined as its value. Each tab has to be
  // one of the values in the tabs field of the class.
  return [
    {
      title: 'Informação Geral',
      tab: 'main',
      fields: [
        field('code'),
        field('fiscal_number'),
        field('fiscal_country', 'select'),
        field('customer_name'),
        field('commercial_name'),
        field('description'),
        field('short_description'),
        field('family', 'select'),
        field('sub_family', 'select'),
        field('product_type', 'select'),
        field('measure_unit', 'select'),
        field('vat_tax', 'select'),
      ],
    },
    {
      title: 'Outros',
      tab: 'more',
      fields: [
        field('street1'),
        field('zip_code'),
        field('country', 'select'),
        field('bar_code'),
        field('do_stock_management', 'checkbox'),
        field('can_have_negative_stock', 'checkbox'),
      ],
    },
  ];
};

@Component({
  selector: 'app-kit-forms',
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
      <button type="button" class="tk-key" (click)="form.clearForm()">Limpar</button>
      <button type="button" class="tk-key" (click)="openLocal()">Formulário Local</button>
      <button type="button" class="tk-key" (click)="useKeyboard()">Teclado</button>
    </div>
    <p class="tk-hint">Com sessão iniciada:</p>
    <div class="tk-footer">
      <button type="button" class="tk-key" (click)="openCustomer()">Novo Cliente</button>
      <button type="button" class="tk-key" (click)="openCustomer(2)">Editar Cliente</button>
      <button type="button" class="tk-key" (click)="openProduct()">Novo Produto</button>
      <button type="button" class="tk-key" (click)="openFamily()">Nova Família</button>
    </div>
    <pre>{{ text() }}</pre>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FormsKit {
  private readonly forms = inject(FormsService);
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly store = inject(UserRecordStore);
  /**
   * Typed as sections since the form component takes sections, not loose fields.
   */
  protected readonly fields: FormSection[] = [{ title: 'Todos os Campos', fields: everyKind }];
  /**
   * Holds only the latest result; each log() replaces the one before.
   */
  protected readonly text = signal('');

  /**
   * Shared by all the forms opened here. The values have to match the tab of each section, and
   * openLocal() adds a third one for its contacts.
   */
  private readonly tabs = [
    { value: 'main', text: 'Geral' },
    { value: 'more', text: 'Outros' },
  ];

  protected log(text: string): void {
    this.text.set(text);
  }

  /**
   * A method because Angular templates can't reach the global JSON object. Properties that are
   * undefined don't appear in the text.
   */
  protected json(values: unknown): string {
    return JSON.stringify(values);
  }

  /** The company's usual settings, and the on-screen keyboard beside the fields. */
  protected useKeyboard(): void {
    // Goes into the shared user record and not into this component, so other readers of the store
    // see it too, and nothing here takes it back.
    this.store.merge({
      terminal__pos_use_virtual_keyboard: true,
      config_system__currency__num_decimals: 2,
      config_system__thousands_separator: '.',
    });
  }

  /**
   * Needs no session: labels, choices and values are all written here, unlike in the server forms.
   * The tabs array is spread into a new one, so the shared field keeps its two entries.
   */
  protected async openLocal(): Promise<void> {
    const values = await this.forms.open({
      title: 'Novo Cliente',
      tabs: [...this.tabs, { value: 'contacts', text: 'Contactos' }],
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
        { title: 'Contacto', tab: 'contacts', fields: [{ id: 'phone', type: 'tel', label: 'Telefone' }] },
      ],
      // The name field starts without a value, so this is false until something is typed; an empty
      // text gives false as well.
      confirm: (data) => !!data['name'],
    });
    this.log(this.json(values));
  }

  /**
   * One method for creating and editing: pk decides the title, the request that prepares the form
   * and the one that saves it. The template calls it without an argument for a new customer and
   * with 2 to edit. As the tests are for truthiness, a pk of 0 would count as new.
   */
  protected async openCustomer(pk?: number): Promise<void> {
    const saved = await this.forms.openServerForm({
      title: pk ? 'Editar Cliente' : 'Novo Cliente',
      pk,
      tabs: this.tabs,
      focusField: 'fiscal_number',
      sections,
      preparing: 'Preparar Ficha de Cliente',
      // Wrapped in a function so that the request is made when the form service asks for it, not
      // while these options are built. It has to fit post below: both look at the same pk.
      get: () => (pk ? this.apiRoutes.getUpdateCustomer(pk) : this.apiRoutes.getAddCustomer()),
      saving: pk ? 'Actualizar Cliente' : 'Criar Novo Cliente',
      post: (values) => (pk ? this.apiRoutes.updateCustomer(pk, values) : this.apiRoutes.addCustomer(values)),
      onChange: ['fiscal_number', 'fiscal_country', 'country'],
      onChangeEndpoints: {
        fiscal_number: { url: 'customer-onfiscalnumber-changed', dependencies: ['fiscal_country'] },
        fiscal_country: {
          url: 'customer-onfiscalcountry-changed',
          dependencies: ['fiscal_number', '$$is_create'],
        },
        country: { url: 'customer-oncountry-changed' },
      },
    });
    // Reached only if the form resolves; when it rejects, the text keeps what it showed before.
    this.log(this.json(saved));
  }

  /**
   * Always creates, so no pk is passed. It differs from the customer form in the questions asked
   * on a change: the family's question carries a dependency with a fixed value, true, where the
   * others name a field.
   */
  protected async openProduct(): Promise<void> {
    const saved = await this.forms.openServerForm({
      title: 'Novo Produto',
      tabs: this.tabs,
      sections,
      preparing: 'Preparar Ficha de Produto',
      get: () => this.apiRoutes.getAddProduct(),
      saving: 'Criar Novo Produto',
      post: (values) => this.apiRoutes.addProduct(values),
      onChange: ['family', 'sub_family', 'do_stock_management'],
      onChangeEndpoints: {
        family: {
          url: 'product-onfamily-changed',
          dependencies: [{ field: 'apply_product_type', value: true }],
        },
        code: { url: 'product-oncode-changed' },
        sub_family: { url: 'product-onsubfamily-changed', dependencies: ['family'] },
        do_stock_management: { url: 'product-ondostockmanagement-changed', dependencies: ['family'] },
      },
    });
    this.log(this.json(saved));
  }

  /**
   * The plainest server form, with no questions on change. It passes the same sections() as the
   * others, customer and product fields included.
   */
  protected async openFamily(): Promise<void> {
    const saved = await this.forms.openServerForm({
      title: 'Nova Família',
      tabs: this.tabs,
      sections,
      preparing: 'Preparar Família',
      get: () => this.apiRoutes.getAddFamily(),
      saving: 'Criar Nova Família',
      post: (values) => this.apiRoutes.addFamily(values),
    });
    this.log(this.json(saved));
  }
}
