/*
 * Turns a status report of the cash machine into list rows, and tells whether one of those rows
 * calls for somebody. Both answers are built from the same two groups of rows, one for the machine
 * as a whole and one for its recyclers, so the list and the alarm follow the same conditions.
 * Nothing is kept between calls.
 */
import type { ListItem } from '../../components/lists/rows/list-item';
import { escapeHtml } from '../../core/formats/markup.rules';
import type { AliceDenomination, AliceStatus } from './alice.model';
import { numberIn } from './cash-operation.rules';

interface StatusRow {
  text: string;
  value: string;
  /**
   * Decides the look of the row, not the alarm: a busy machine shows `alert` and yet wants nobody,
   * hence the separate `needsCare`.
   */
  icon: 'ok' | 'alert';
  /** Somebody has to see to the machine. */
  needsCare?: boolean;
  disabled?: boolean;
}
const alert = (text: string, value: string): StatusRow => ({ text, value, icon: 'alert', needsCare: true });

/** Whether the machine wants somebody to see to it. */
export const needsCare = (status: AliceStatus): boolean =>
  [...generalRows(status), ...recyclerRows(status)].some((row) => row.needsCare);

export function aliceStatusRows(status: AliceStatus): ListItem[] {
  const version = status.hardware_info?.api_version || '--';
  const header = (title: string): ListItem => ({ type: 'header', title });
  return [
    header(`Estado Geral [Versão: ${escapeHtml(version)}]`),
    ...generalRows(status).map(item),
    ...(status.denominations ? [header('Estado dos Recicladores')] : []),
    ...recyclerRows(status).map(item),
  ];
}

function item({ text, value, icon, disabled }: StatusRow): ListItem {
  const isOk = icon === 'ok';
  return {
    title: text,
    value,
    disabled,
    icon: isOk ? 'checkmark-circle-outline' : 'alert-circle-outline',
    iconColor: isOk ? 'success' : 'danger',
  };
}

function generalRows({ busy, db_error, hardware_state }: AliceStatus): StatusRow[] {
  const { sensors, motors } = hardware_state ?? {};
  return [
    { text: 'Estado', value: busy ? 'Em Uso!' : 'Pronta!', icon: busy ? 'alert' : 'ok' },
    { text: 'Base de Dados', value: db_error ? 'Erro' : 'OK', icon: db_error ? 'alert' : 'ok' },
    ...(sensors?.front_door_open ? [alert('Porta da Gaveta', 'Aberta')] : []),
    ...(sensors?.collection_container_full ? [alert('Colector de Moedas', 'FULL')] : []),
    ...(sensors?.bills_vault_removed ? [alert('Cofre de Notas', 'OFF')] : []),
    ...(motors?.belt_motor_error ? [alert('Motor de Aviso', 'Erro')] : []),
    ...(motors?.sorter_motor_error ? [alert('Motor dos Recicladores', 'Erro')] : []),
  ];
}

/**
 * An entry without a recycler, or whose denomination is left out and so reads as 0, gets no row
 * and can't raise the alarm.
 */
const recyclerRows = ({ denominations }: AliceStatus): StatusRow[] =>
  (denominations ?? [])
    .filter(({ denomination, recycler }) => numberIn(denomination) >= 1 && recycler)
    .map(recyclerRow);

/**
 * The first check that matches wins. A recycler that is off must be caught before the levels, or
 * its count of 0 would call for somebody.
 */
function recyclerRow(recycler: AliceDenomination): StatusRow {
  const cents = numberIn(recycler.denomination);
  const status = numberIn(recycler.status);
  const count = numberIn(recycler.recycler_count);
  const most = numberIn(recycler.recycler_max);
  // 50 gives "50 CENTS", 200 gives "2 EUR"; 250 is rounded to "3 EUR".
  const value = cents < 100 ? `${cents} CENTS` : `${Math.round(cents / 100)} EUR`;
  const text = `${numberIn(recycler.device_type) === 2 ? 'Notas' : 'Moedas'} ${value}`;
  if (status === 2 || status === 3) return { text, value: 'OFF!', icon: 'alert', disabled: true };
  if (status === 4) return alert(text, 'ERRO!');
  if (numberIn(recycler.maint_status) > 0) return alert(text, 'Aguarda Manutenção');
  // The limit itself counts as low: 10 left with a minimum of 10 raises it.
  if (count <= numberIn(recycler.recycler_min_lvl)) return alert(text, 'Nível Baixo');
  // Without a known maximum there is no share to work out, and the check is skipped. The share is
  // rounded first: 169 of 200 is 84.5, becomes 85 and counts.
  if (most > 0 && Math.round((100 * count) / most) >= 85) return alert(text, 'Nível &gt; 85%');
  return { text, value: 'OK!', icon: 'ok' };
}
