import type { Id, QueryValues } from '../../core/api-routes/cloud-requests';
import type { ServerForm } from '../../core/records/server-form.model';
import type { ToldChange } from '../../core/session/record-changes.service';
import type { FormChangeEndpoint, FormSection, FormTab, FormValues } from '../forms/form.model';
import type { ListItem } from '../lists/rows/list-item';

/** A form's words, and where it is read from and sent to. */
interface RecordForm<T, Read extends unknown[], Sent extends unknown[]> {
  title: string;
  /** Name both the wait and the failure: "Preparar Família", "Criar Nova Família". */
  preparing: string;
  saving: string;
  get: (...of: Read) => Promise<ServerForm>;
  post: (...of: Sent) => Promise<T>;
}

/** A key in the form of an existing record that leads to what belongs to it. The form closes, unsaved. */
interface WayOut {
  /** On a key below the fields … */
  text?: string;
  when?: (instance: FormValues) => boolean;
  /** … or the `button` among them with this id. */
  field?: string;
  open: (id: Id) => Promise<unknown>;
}

/** The text is markup. */
interface Question {
  title: string;
  text?: string;
  color?: 'danger';
}

/** Something that is done to a record without a form. */
export interface RecordChange {
  /** What the operator must confirm first. */
  ask?: Question;
  /** Names both the wait and the failure: "Apagar Família". */
  action: string;
  /** The wait's own words, where they are others: "A Eliminar Impressora". */
  doing?: string;
  send: (id: Id) => Promise<unknown>;
  /** Takes the place of the cloud service's reason for a refusal, or of the whole alert. */
  refusal?: string | Question;
  /** Offered when the cloud service refuses: what can't be deleted may be disabled. */
  otherwise?: RecordChange;
}

interface RecordList {
  title: string;
  /** Names the failure: "Carregar Grupos de Pedidos". */
  reading: string;
  /** Reads the records and draws them, with `listedUnder`. */
  rows: () => Promise<ListItem[]>;
  cssClass?: string;
  /** The key that makes a new record, and what stands beside it. */
  addText?: string;
  addHelp?: readonly string[];
}

/** What the salesman of the moment may do with such records. A right that isn't there is nobody's: everybody may. */
export interface RecordRights {
  /** As a refusal names them: "Famílias", "Novas Famílias". */
  records: string;
  newOnes: string;
  create?: () => boolean;
  /** Who may not sees the form, to read. */
  change?: () => boolean;
  remove?: () => boolean;
}

/** For records that one right is asked for, whatever is done to them. */
export const keptBy = (may: () => boolean, records: string, newOnes: string): RecordRights => ({
  records,
  newOnes,
  create: may,
  change: may,
  remove: may,
});

/** A kind of record that is kept on the cloud service: all that its dialogs say and ask. Only what it can do is there. */
export interface RecordKind<T> {
  rights?: RecordRights;
  sections?: (instance: FormValues, isNew: boolean) => FormSection[];
  tabs?: readonly FormTab[];
  /** The field that the cursor stands in when the form opens. */
  focusField?: string;
  /** The fields whose change the cloud service is asked about, and where. */
  watched?: (isNew: boolean) => Record<string, FormChangeEndpoint>;
  create?: RecordForm<T, [prefill?: QueryValues], [values: FormValues]>;
  edit?: RecordForm<T, [id: Id], [id: Id, values: FormValues]>;
  leadsTo?: WayOut;
  remove?: RecordChange;
  list?: RecordList;
  /** What a change of such a record has the till read anew. */
  tells?: (id: Id | undefined) => ToldChange;
}

/** Rows under one header, or the sentence that stands where there are none. Each can be deleted, unless it says no. */
export const listedUnder = <Row extends { id: Id }>(
  header: ListItem,
  empty: string,
  records: readonly Row[],
  row: (record: Row) => ListItem,
): ListItem[] => [
  { type: 'header', ...header },
  ...records.map((record) => ({ delete: true, ...row(record), id: record.id })),
  ...(records.length ? [] : [{ title: empty, align: 'center' }]),
];
