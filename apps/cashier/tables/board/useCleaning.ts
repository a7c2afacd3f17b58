import type { FloorTable } from '@meradin/wire/tables/tables';
import { useState } from 'react';
import { translateApiError } from '../../api/http/translateApiError';
import { setTableCleaning } from '../../api/tables/tables';
import { useT } from '../../i18n/I18nProvider';
import { tableNeedsCleaning } from '../states/tableStatus';

/** Says that a table was cleared, or has to be. */
export function useCleaning(table: FloorTable, onDone: () => void) {
  const t = useT();
  const [isSaving, setSaving] = useState(false);
  const [failure, setFailure] = useState('');
  const flip = () => {
    setSaving(true);
    setFailure('');
    setTableCleaning(table.id, tableNeedsCleaning(table) ? 'clean' : 'dirty').then(onDone, (error) => {
      setFailure(translateApiError(error, t, 'tables.saveError'));
      setSaving(false);
    });
  };
  return { flip, isSaving, failure };
}
