/*
 * Describes the forms for a sale's printed texts and its take-away details, and turns what was
 * entered back into fields of the sale. Each field's id is also the key of the sale it edits:
 * `section` reads the current value by it, and `textsOf` returns the entries under the same keys.
 * Nothing is stored here.
 */
import type { FormField, FormSection, FormValues } from '../../components/forms/form.model';
import type { PosSale } from '../../core/records/sale.model';
import type { Billing } from '../store/sale-names.rules';

/**
 * The keys of a sale that hold text, so a field for a number or a list does not compile. `-?`
 * keeps optional keys from adding `undefined` to the union.
 */
type TextKey = {
  [K in keyof PosSale]-?: PosSale[K] extends string | undefined ? K : never;
}[keyof PosSale];
type Fields = readonly (FormField & { id: TextKey })[];

/** What was left empty is emptied in the sale too. */
export function textsOf(values: FormValues): Partial<PosSale> {
  // Null and undefined become an empty text instead of the words "null" or "undefined"; a number 5
  // becomes "5".
  return Object.fromEntries(Object.entries(values).map(([key, value]) => [key, String(value ?? '')]));
}

/**
 * Fills each field with what the sale has now, so confirming an untouched form changes no text.
 */
const section = (sale: PosSale, title: string, fields: Fields): FormSection => ({
  title,
  fields: fields.map((field) => ({ ...field, value: sale[field.id] ?? '' })),
});

/**
 * Only where tables are billed does the name of the table appear, as a field and in the help.
 */
export function headerForm(sale: PosSale, { isPosBillingSystemTables }: Billing) {
  const name: Fields = [{ id: 'table_description', type: 'text', label: 'Nome da Mesa' }];
  return {
    title: 'Texto no Início e Rodapé',
    fields: [
      section(sale, 'Outras Informações', [
        ...(isPosBillingSystemTables ? name : []),
        { id: 'header_text', type: 'textarea', rows: 3, label: 'Texto no Início' },
        { id: 'footer_text', type: 'textarea', rows: 3, label: 'Texto no Rodapé' },
        { id: 'obs', type: 'text', label: 'Observações' },
      ]),
    ],
    extraButton: {
      icon: 'information-circle-outline',
      helpTexts: [
        '<b>Texto no Início do Documento:</b><br>Informação a ser impressa nos documentos antes da primeira linha de detalhes.',
        '<b>Texto no Rodapé do Documento:</b><br>Informação a ser impressa no rodapé dos documentos depois dos Impostos e Transportes.',
        '<b>Observações:</b><br>Informação não impressa nos documentos. Apenas para uso interno.',
        ...(isPosBillingSystemTables
          ? [
              '<b>Nome da Mesa:</b><br>Poderá alterar o nome da mesa enquanto estiver aberta. Após fecho de conta, o nome da mesa voltará ao original.',
            ]
          : []),
      ],
    },
  };
}

/**
 * `obs` is the same key as in the header form, so both forms edit one text.
 */
export function takeAwayForm(sale: PosSale) {
  return {
    title: 'Dados para Take-Away/Delivery:',
    fields: [
      section(sale, 'Campos Obrigatórios', [
        { id: 'take_away_name', type: 'text', label: 'Nome', required: true },
        { id: 'take_away_date', type: 'date', label: 'Data', required: true },
        { id: 'take_away_hour', type: 'time', label: 'Hora', required: true },
      ]),
      section(sale, 'Campos Opcionais', [
        { id: 'take_away_contact', type: 'tel', label: 'Contacto' },
        { id: 'take_away_address', type: 'text', label: 'Morada' },
        { id: 'obs', type: 'text', label: 'Observações' },
      ]),
    ],
  };
}
