/*
 * Tries out the form components in three ways: a form on the page with the various field kinds,
 * local dialogs with fixed fields, and record forms whose data is fetched and saved through the
 * API routes. The dialogs return promises, and each result ends up as JSON in `text`, which the
 * template prints. The record forms are driven by the `records` table: `openRecord` turns an entry
 * into fields, titles and API calls, and a second argument switches it from creating to editing.
 * Those forms need a signed-in session.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import type {
  FormChangeEndpoint,
  FormField,
  FormSection,
  FormValues,
} from '../../components/forms/form.model';
import { FormFieldsComponent } from '../../components/forms/form-fields.component';
import { FormsService } from '../../components/forms/forms.service';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import { UserRecordStore } from '../../core/session/user-record.store';

/**
 * Values count from 1, not 0: `options(3)` gives 1, 2 and 3 with the texts 'Opção 1' to 'Opção 3'.
 * A field's preset value has to be one of these numbers.
 */
const options = (count: number) =>
  Array.from({ length: count }, (_, index) => ({ value: index + 1, text: `Opção ${index + 1}` }));

/**
 * The fields mix preset and empty values, so both looks can be seen. With `multiple`, the value is
 * an array, here [1, 3], whereas a single choice holds one number. The ids must be unique, as they
 * identify the fields in events and form data. The array lives at module level and is shared by
 * all instances of the section.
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
  { id: 'family', type: 'select', label: 'Lista Longa', options: options(30), value: 12 },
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

/**
 * These names are also parts of method names: 'Customer' leads to `getAddCustomer`,
 * `getUpdateCustomer`, `addCustomer` and `updateCustomer`. A new name needs all four on the API
 * service, plus an entry in `records`.
 */
type RecordName = 'Customer' | 'Product' | 'Family';

/**
 * Describes one kind of record by data alone, so that a single method can open the form for each
 * of them.
 */
interface RecordForm {
  title: string;
  /**
   * Chooses the Portuguese article form in the title when creating: 'Nova Família' but 'Novo
   * Cliente'.
   */
  isFeminine?: boolean;
  /** Names with their kinds, by tab: the cloud service knows labels and choices. */
  fields: Record<'main' | 'more', Record<string, FormField['type']>>;
  /**
   * Keyed by the id of the field whose change triggers the call. A dependency is a name or a pair
   * of field and value, and it need not be among the fields listed above: '$$is_create' is not.
   */
  onChangeEndpoints: Record<string, FormChangeEndpoint>;
}

/** A few fields of the real forms, with all that they ask the cloud service. */
const records: Record<RecordName, RecordForm> = {
  Customer: {
    title: 'Cliente',
    fields: {
      main: {
        code: 'number',
        fiscal_number: 'text',
        fiscal_country: 'select',
        customer_name: 'text',
        commercial_name: 'text',
      },
      more: {
        street1: 'text',
        zip_code: 'text',
        zip_locale: 'text',
        country: 'select',
        email1: 'email',
        phone1: 'tel',
      },
    },
    onChangeEndpoints: {
      fiscal_number: { url: 'customer-onfiscalnumber-changed', dependencies: ['fiscal_country'] },
      fiscal_country: {
        url: 'customer-onfiscalcountry-changed',
        dependencies: ['fiscal_number', '$$is_create'],
      },
      country: { url: 'customer-oncountry-changed' },
    },
  },
  Product: {
    title: 'Produto',
    fields: {
      main: {
        code: 'text',
        description: 'text',
        short_description: 'text',
        family: 'select',
        sub_family: 'select',
        product_type: 'select',
        measure_unit: 'select',
        vat_tax: 'select',
      },
      more: {
        bar_code_type: 'select',
        bar_code: 'text',
        pos_sequence_number: 'number',
        do_stock_management: 'checkbox',
        can_have_negative_stock: 'checkbox',
        obs: 'textarea',
      },
    },
    onChangeEndpoints: {
      family: {
        url: 'product-onfamily-changed',
        dependencies: [{ field: 'apply_product_type', value: true }],
      },
      code: { url: 'product-oncode-changed' },
      sub_family: { url: 'product-onsubfamily-changed', dependencies: ['family'] },
      bar_code_type: { url: 'product-onbarcodetype-changed' },
      do_stock_management: { url: 'product-ondostockmanagement-changed', dependencies: ['family'] },
    },
  },
  Family: {
    title: 'Família',
    isFeminine: true,
    fields: {
      main: {
        code: 'text',
        description: 'text',
        button_background_color: 'select',
        vat_tax: 'select',
        max_discount: 'number',
      },
      more: {
        print_order: 'checkbox',
        order_printer_type: 'select',
        do_stock_management: 'checkbox',
        can_have_negative_stock: 'checkbox',
      },
    },
    onChangeEndpoints: {
      print_order: { url: 'family-onprintorder-changed' },
      do_stock_management: { url: 'family-ondostockmanagement-changed' },
    },
  },
};

/**
 * Makes one section per tab, in the order the tabs are written. A value under the id plus '_id'
 * wins over the plain one: with `family_id` 3 and `family` 'Bebidas', the select gets 3. The `??`
 * moves on only for null or undefined, so a stored 0, false or empty string is kept. When
 * creating, a field missing from the instance gets undefined.
 */
const sections = ({ fields }: RecordForm, instance: FormValues): FormSection[] =>
  Object.entries(fields).map(([tab, kinds]) => ({
    title: tab === 'main' ? 'Informação Geral' : 'Outros',
    tab,
    fields: Object.entries(kinds).map(([id, type]) => ({
      id,
      type,
      value: instance[`${id}_id`] ?? instance[id],
    })),
  }));

/**
 * The `#form` reference gives the buttons direct access to the form's methods, so reading and
 * clearing need no state here. The edit buttons pass 2 as the key, so record 2 has to exist for
 * the signed-in company.
 */
@Component({
  selector: 'app-section-forms',
  imports: [FormFieldsComponent],
  template: `
    <component-form-fields #form [options]="{ fields }" (formFieldChange)="log('mudou ' + $event.id)" />
    <div class="tk-footer">
      <button type="button" class="tk-key" (click)="log(json(form.getFormData()))">Ler Valores</button>
      <button type="button" class="tk-key" (click)="form.clearForm()">Limpar</button>
      <button type="button" class="tk-key" (click)="openLocal()">Formulário Local</button>
      <button type="button" class="tk-key" (click)="openWithExtras()">Botões Extra</button>
      <button type="button" class="tk-key" (click)="useKeyboard()">Teclado</button>
    </div>
    <p class="tk-hint">Com sessão iniciada:</p>
    <div class="tk-footer">
      @for (record of records; track record.name) {
        <button type="button" class="tk-key" (click)="openRecord(record.name)">
          Criar {{ record.title }}
        </button>
        <button type="button" class="tk-key" (click)="openRecord(record.name, 2)">
          Editar {{ record.title }}
        </button>
      }
    </div>
    <pre>{{ text() }}</pre>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FormsSection {
  private readonly forms = inject(FormsService);
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly store = inject(UserRecordStore);
  /**
   * Built once, so the form on the page keeps receiving the same array however often the view is
   * checked.
   */
  protected readonly fields: FormSection[] = [{ title: 'Todos os Campos', fields: everyKind }];
  /**
   * Holds the latest message only; each new one replaces the last.
   */
  protected readonly text = signal('');

  /**
   * Inside this initialiser `records` means the module's table, not the field being defined. `as
   * const` keeps the names as literal types, which `openRecord` requires of its argument.
   */
  protected readonly records = (['Customer', 'Product', 'Family'] as const).map((name) => ({
    name,
    title: records[name].title,
  }));
  /**
   * The values have to match the keys of `fields` in the records table, since `sections` uses
   * those keys as each section's `tab`.
   */
  private readonly tabs = [
    { value: 'main', text: 'Geral' },
    { value: 'more', text: 'Outros' },
  ];

  protected log(text: string): void {
    this.text.set(text);
  }

  /**
   * `JSON.stringify` leaves out keys whose value is undefined, so a field without a value may be
   * missing from the printed text.
   */
  protected json(values: unknown): string {
    return JSON.stringify(values);
  }

  /** The company's usual settings, and the on-screen keyboard beside the fields. */
  protected useKeyboard(): void {
    // Written to the shared store rather than to this section, so other readers of the store see
    // the change too. Nothing here sets the values back.
    this.store.merge({
      terminal__pos_use_virtual_keyboard: true,
      config_system__currency__num_decimals: 2,
      config_system__thousands_separator: '.',
    });
  }

  protected async openLocal(): Promise<void> {
    // The tabs are spread into a new array, so 'contacts' is added for this dialog without
    // touching the list the record forms use. Two sections share the tab 'main', and the family's
    // preset 9 is the extra option added after 1 to 5.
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
            {
              id: 'family',
              type: 'select',
              label: 'Família',
              options: [...options(5), { value: 9, text: 'Produtos Regionais, Conservas e Mercearias' }],
              value: 9,
            },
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
      // False for a missing or empty name, true for other text, a single space included.
      confirm: (data) => !!data['name'],
    });
    this.log(this.json(values));
  }

  protected async openWithExtras(): Promise<void> {
    // Has no tabs and a single section without a title, which shows that both are optional. The
    // help texts contain HTML.
    const values = await this.forms.open({
      title: 'Anular Documento',
      subTitle: 'FS A/2417, 7,35 €',
      fields: [{ fields: [{ id: 'reason', type: 'textarea', label: 'Motivo', rows: 3, required: true }] }],
      toggleButton: {
        offText: 'Devolver Stock',
        onText: 'Stock Devolvido',
        helpText: 'Os artigos voltam ao armazém de onde saíram.',
      },
      extraButton: {
        text: 'Ver Documento',
        icon: 'document-text-outline',
        helpTexts: [
          'O documento já foi <b>comunicado</b>.',
          'A anulação segue hoje para a Autoridade Tributária.',
        ],
      },
      // Receives the form itself and prints its current data. The line after the dialog's promise
      // settles replaces that text with the result.
      extraButtonClick: (form) => this.log(this.json(form.getFormData())),
      actions: [
        { id: 'print', text: 'Imprimir', icon: 'print-outline' },
        { id: 'delete', text: 'Apagar', icon: 'trash-outline', color: 'danger' },
      ],
      // Receives the id of the touched action, here 'print' or 'delete', and just prints it.
      actionClick: (id) => this.log(id),
    });
    this.log(this.json(values));
  }

  /**
   * Without `pk` the form creates a record, with one it edits that record. The test is for truth,
   * so a key of 0 would count as creating.
   */
  protected async openRecord(name: RecordName, pk?: number): Promise<void> {
    const record = records[name];
    const { title, onChangeEndpoints } = record;
    // The title puts the verb before the name: key 2 on 'Family' gives 'Editar Família', no key
    // gives 'Nova Família'.
    const saved = await this.forms.openServerForm<unknown>({
      title: `${pk ? 'Editar' : record.isFeminine ? 'Nova' : 'Novo'} ${title}`,
      pk,
      tabs: this.tabs,
      // A function and not a ready list, because the field values come from the instance that is
      // passed in.
      sections: (instance) => sections(record, instance),
      preparing: `Preparar Ficha de ${title}`,
      // Builds the method's name from the record's: 'Product' with key 2 calls
      // `getUpdateProduct(2)`, without a key `getAddProduct()`. Access through `this.apiRoutes`
      // keeps `this` bound in the call.
      get: () => (pk ? this.apiRoutes[`getUpdate${name}`](pk) : this.apiRoutes[`getAdd${name}`]()),
      saving: `${pk ? 'Actualizar' : 'Criar'} ${title}`,
      // Has to branch on `pk` just as `get` does, or a form filled from an existing record would
      // be saved as a new one. The watched fields below are taken from the endpoint keys, so for
      // 'Customer' they are `fiscal_number`, `fiscal_country` and `country`, and the two cannot
      // drift apart.
      post: (values) =>
        pk ? this.apiRoutes[`update${name}`](pk, values) : this.apiRoutes[`add${name}`](values),
      onChange: Object.keys(onChangeEndpoints),
      onChangeEndpoints,
    });
    // Runs after the form's promise resolves; if it rejects, the printed text stays as it was.
    this.log(this.json(saved));
  }
}
