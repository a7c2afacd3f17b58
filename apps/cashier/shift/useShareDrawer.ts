import { useState } from 'react';
import { shareDrawer } from '../api/shift/shifts';
import { createOnce } from '../api/write/once';
import { useT } from '../i18n/I18nProvider';
import { fmtChange } from '../kit/format/money';
import { useAttempt } from '../kit/load/useAttempt';
import { useToast } from '../kit/toast/useToast';
import { withManager } from './withManager';

/**
 * For a till that had counted the same drawer as the one whose shift it joined. One tap changes what the drawer should
 * hold, so the next one takes it back.
 */
export function useShareDrawer() {
  const t = useT();
  const toast = useToast();
  const [once] = useState(createOnce);
  const { busy, attempt } = useAttempt({ failedKey: 'till.saveFailed', inToast: true });
  const say = (shiftId: string, device_id: string, float: number, is_own: boolean) =>
    attempt(async () => {
      const send = (id: string) =>
        withManager(
          (approval) => shareDrawer(shiftId, { device_id, is_own }, id, approval),
          `${t('closeShift.row.opening')} · ${is_own ? fmtChange(0, float) : fmtChange(float, 0)}`,
        );
      await once(`${shiftId} ${device_id}`, send, String(is_own));
      const undo = { label: t('shiftJoin.undo'), onPress: () => void say(shiftId, device_id, float, true) };
      toast.show(t(is_own ? 'shiftJoin.countedApart' : 'shiftJoin.countedOnce'), {
        tone: 'success',
        wrap: true,
        ...(!is_own && { action: undo }),
      });
    });
  return {
    busy,
    /** `float` is what that till had counted. */
    share: (shiftId: string, deviceId: string, float: number) => say(shiftId, deviceId, float, false),
    unshare: (shiftId: string, deviceId: string, float: number) => say(shiftId, deviceId, float, true),
  };
}
