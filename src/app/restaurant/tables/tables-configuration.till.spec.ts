/*
 * Checks that four actions on tables and zones explain themselves when the list of open sales
 * cannot be read. The simulator answers that request with status 500, and the alert has to name
 * the check that failed.
 */
import { SelectorsService } from '../../components/pickers/selectors.service';
import { dropCancelled } from '../../core/cancelled';
import { TablesAction } from '../../core/enums/tables';
import { Settings } from '../../core/session/settings';
import { type Till, tillsBesideSimulator } from '../../../../simulator/tills/till.ts';
import { TablesConfiguration } from './tables-configuration';
import { TablesState } from './tables-state';

const tills = tillsBesideSimulator();

/**
 * Stubs the menu so that it answers at once with the given choice, then touches table 3 as an
 * operator would.
 */
const choosing = (choice: string) => (till: Till) => {
  vi.spyOn(till.get(SelectorsService), 'openSelectOptionModal').mockResolvedValue(choice);
  return till.get(TablesConfiguration).edit(till.get(Settings).getRestTable('3')!);
};

// Two cases go through the menu of a table and two through `run`, so both ways into the check are
// covered.
it.each<[key: string, press: (till: Till) => Promise<void>]>([
  ['"Editar Mesa"', choosing('edit-table')],
  ['"Remover Mesa"', choosing('remove-table')],
  ['"Remover Mesas"', (till) => till.get(TablesConfiguration).run(TablesAction.clear_zone)],
  ['"Remover Zona"', (till) => till.get(TablesConfiguration).run(TablesAction.remove_zone)],
])('says why nothing comes of %s while nobody can tell which tables are open', async (_key, press) => {
  const till = await tills.reception([TablesState, TablesConfiguration]);
  // Refused only once the till is set up, so the failure hits the action and not the start.
  tills.control.refuse('agent/pos_sales', 500);
  await press(till).catch(dropCancelled);
  expect(till.alert).toBe('Erro ao Verificar Mesas Abertas');
});
