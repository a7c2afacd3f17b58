import { useState } from 'react';
import { translateApiError } from '../api/http/translateApiError';
import { announceRentalConfigChange } from '../api/rental/rentalConfigChange';
import { refreshTablesCache, setTableMaintenance } from '../api/tables/tables';
import { useT } from '../i18n/I18nProvider';
import { useOneAtATime } from '../kit/load/oneAtATime';

/** Takes a unit out of use at once, with the reason where there is one; null when it works again. */
export function useOutOfOrder(outletId: string, tableId: string) {
  const t = useT();
  const [busy, setBusy] = useState(false);
  const [failure, setFailure] = useState('');
  const mark = useOneAtATime(async (reason: string | null) => {
    setBusy(true);
    setFailure('');
    try {
      await setTableMaintenance(tableId, reason);
      announceRentalConfigChange();
      await refreshTablesCache(outletId);
    } catch (error) {
      setFailure(translateApiError(error, t));
    } finally {
      setBusy(false);
    }
  });
  return { busy, failure, mark };
}
