import { useState } from 'react';
import { shareDrawer } from '../api/shift/shifts';
import { createOnce } from '../api/write/once';
import { useT } from '../i18n/I18nProvider';
import { useAttempt } from '../kit/load/useAttempt';
import { useToast } from '../kit/toast/useToast';
import { notifyShiftCashChanged } from './shiftCashSignal';

/** For a till that had counted the same drawer as the one whose shift it joined. */
export function useShareDrawer() {
  const t = useT();
  const toast = useToast();
  const [once] = useState(createOnce);
  const { busy, attempt } = useAttempt({ failedKey: 'till.saveFailed', inToast: true });
  const share = (shiftId: string, deviceId: string) =>
    attempt(async () => {
      await once(`${shiftId} ${deviceId}`, (id) => shareDrawer(shiftId, deviceId, id));
      notifyShiftCashChanged();
      toast.show(t('shiftJoin.countedOnce'), { tone: 'success', wrap: true });
    });
  return { busy, share };
}
