import type { FloorTable } from '@meradin/wire/tables/tables';
import { setTableCleaning } from '../../api/tables/tables';
import { useAttempt } from '../../kit/load/useAttempt';
import { tableNeedsCleaning } from '../states/tableStatus';

/** Says that a table was cleared, or has to be. */
export function useCleaning(table: FloorTable, onDone: () => void) {
  const { busy, problem, attempt } = useAttempt({ failedKey: 'tables.saveError' });
  const flip = () =>
    attempt(() => setTableCleaning(table.id, tableNeedsCleaning(table) ? 'clean' : 'dirty').then(onDone));
  return { flip, isSaving: busy, failure: problem ?? '' };
}
