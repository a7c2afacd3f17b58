import { translateApiError } from '../../../api/http/translateApiError';
import { patchOutlet } from '../../../api/outlet/outlets';
import { useT } from '../../../i18n/I18nProvider';
import { trackSave } from '../../../kit/settings/saveStatus';
import { useToast } from '../../../kit/toast/useToast';

const KDS_UNDO_SECONDS = 8;

/** A slip of the finger would leave a whole kitchen without orders: it can be taken back, also from another screen. */
export function useSwitchKds() {
  const t = useT();
  const toast = useToast();
  return async function switchKds(outletId: string, on: boolean, undoable = true): Promise<void> {
    try {
      await trackSave(patchOutlet(outletId, { uses_kds: on }));
    } catch (error) {
      toast.show(translateApiError(error, t), { tone: 'danger', wrap: true });
      return;
    }
    toast.show(t(on ? 'toast.kdsEnabled' : 'toast.kdsDisabled'), {
      tone: 'success',
      ...(undoable && {
        countdownSec: KDS_UNDO_SECONDS,
        action: { label: t('toast.kdsUndo'), onPress: () => void switchKds(outletId, !on, false) },
      }),
    });
  };
}
