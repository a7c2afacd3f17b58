import { useT } from '../../i18n/I18nProvider';
import { useToast } from '../../kit/toast/useToast';
import { leavePromoEditor } from './promoEditing';

/** Closes the editor; where something was typed, the way back to it is offered. */
export function useLeavePromoEditor() {
  const t = useT();
  const toast = useToast();
  return () => {
    const goOn = leavePromoEditor();
    if (goOn) toast.show(t('promoEditor.left'), { action: { label: t('promoEditor.goOn'), onPress: goOn } });
  };
}
