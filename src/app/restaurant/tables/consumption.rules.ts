/*
 * Decides whether internal consumption may be noted for the member of staff a table stands for,
 * and words the refusal if not.
 */
import type { RestTable } from '../../core/records/restaurant.model';
import type { SalesmanEntry } from '../../core/records/salesman.model';
import { findByField, isSameId } from '../../core/utils/values.rules';

interface Consumers {
  readonly salesmen: readonly SalesmanEntry[];
  readonly activeSalesmanId: number;
}

interface ConsumptionRights {
  hasPermissionPosAddInternalConsumptionSelf(): boolean;
  hasPermissionPosAddInternalConsumptionOthers(): boolean;
}

/** Why the till may not note down what this member of the staff consumes. */
export function consumptionRefusal(
  { salesman_id }: RestTable,
  { salesmen, activeSalesmanId }: Consumers,
  rights: ConsumptionRights,
): string {
  // Comes first, so that nobody unknown is measured by the right for others.
  if (!salesman_id || !findByField(salesmen, 'value', salesman_id))
    return 'Não pode gerar consumo interno a um vendedor inválido/inexistente.';
  // One's own consumption and that of others need separate rights; neither includes the other.
  if (isSameId(salesman_id, activeSalesmanId))
    return rights.hasPermissionPosAddInternalConsumptionSelf()
      ? ''
      : 'Não pode gerar consumos internos a si mesmo.';
  return rights.hasPermissionPosAddInternalConsumptionOthers()
    ? ''
    : 'Não pode gerar consumos internos a outros vendedores.';
}
