import { html } from '../core/formats/markup.rules';
import type { DocumentNumberRecord } from '../core/records/document-number.model';
import type { OfflineSeries } from '../core/records/offline.model';
import { isSameId } from '../core/utils/values.rules';
import { refusal } from './offline-failure.rules';

/** The offline series as the cloud service knows it. */
interface KnownSeries {
  id: number | undefined;
  /** The agent's database in which it was begun; empty before that. */
  path: string | undefined;
  created: string | undefined;
  /** One for each kind of document. */
  series: readonly OfflineSeries[];
  hasKey: boolean;
}

/** What the master station's agent holds. */
interface HeldSeries {
  path: string;
  created: string;
  records: readonly DocumentNumberRecord[];
}

interface Days {
  session: string;
  today: string;
}

const PROBLEMS = {
  101: 'Esta Série Offline não pode ser inicializada nesta loja/posto de trabalho.',
  103: 'Esta Série Offline já está a ser usada por outra loja/posto de trabalho e não poderá ser utilizada nesta localização.',
  104: 'Esta Série Offline já foi inicializada noutra altura e não poderá ser novamente inicializada nesta localização.',
  106: 'Esta Série Offline já foi inicializada neste posto e não poderá ser novamente inicializada.',
  108: 'Esta Série Offline foi corrompida neste posto de trabalho e não poderá ser novamente usada.',
} as const;

/** The series that the agent doesn't number yet. Throws the reason when no document may be made offline. */
export function seriesToBegin(known: KnownSeries, held: HeldSeries, days: Days): OfflineSeries[] {
  const { path, created, records } = held;
  if (!path) throw problem(101);
  if (known.path && known.path !== path) throw problem(103);
  if (created && known.created && known.created !== created) throw problem(104);
  const other = records.find(({ serie_id }) => !isSameId(serie_id, known.id));
  if (other)
    throw refusal(
      html`Já existe uma série offline configurada nesta loja/posto de trabalho e não pode ser alterada. Série
        Offline -> ${other.serie_code}.<br />Erro: 105`,
    );
  if (!known.hasKey && known.series.some(({ is_hash_signed }) => is_hash_signed))
    throw refusal('Falta a chave com que os documentos desta Série Offline são assinados.');

  return known.series.filter((series) => {
    const record = records.find(({ guid }) => guid === series.guid);
    if (record?.is_corrupted) throw problem(108);
    if (!record && known.path) throw problem(106);
    const number = wrongNumbering(series, record) ?? (days.session > days.today ? 1005 : undefined);
    if (number)
      throw refusal(
        html`Numeração para os documentos ${series.document_code} ${series.serie_code} encontra-se inválida e
        não pode ser usada. Erro: ${number}`,
      );
    // Somebody sold while the clock was ahead: no document may be older than the one before it.
    const last = record?.last_document_date ?? '';
    if (last > days.today)
      throw refusal(
        html`O último documento ${series.document_code} ${series.serie_code} tem a data ${last}, e hoje é
        ${days.today}. Por favor confirme a data do Posto Principal.`,
      );
    return !record;
  });
}

function wrongNumbering(series: OfflineSeries, record?: DocumentNumberRecord): number | undefined {
  const { last_number = 0, last_hash } = series;
  if (!record) return last_number > 0 || last_hash ? 1004 : undefined;
  const number = record.last_number ?? 0;
  // Before the first document, one may say null and the other "".
  if (number === last_number && (record.last_hash || '') !== (last_hash || '')) return 1001;
  return number < last_number ? 1002 : undefined;
}

const problem = (number: keyof typeof PROBLEMS) => refusal(`${PROBLEMS[number]}<br>Erro: ${number}`);
