import { useTillPairing } from '../../api/outlet/useTillOutlet';
import { endWait, restoreToQueue } from '../../api/service/serviceQueue';
import { getCart, swapCart } from '../../cart/cartStore';
import { nextGuest } from '../../cart/nextGuest';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { Text } from '../../kit/text/Text';
import { useToast } from '../../kit/toast/useToast';
import { noteCleared } from '../order/armCartClearedRecord';
import { closeSheet } from '../sheets';

/** The ticket of somebody who was called is deleted: they wait again, or have gone. Otherwise the chair stays taken. */
export function LeaveQueueSheet() {
  const t = useT();
  const toast = useToast();
  const outletId = useTillPairing()?.outletId ?? '';
  const cart = getCart();
  const { queue, customer, customerName } = cart;
  const decide = (tell: (entryId: string) => Promise<void>) => {
    closeSheet();
    if (!queue) return;
    swapCart(nextGuest());
    tell(queue.entryId).catch(() => toast.show(t('queue.failed'), { tone: 'danger' }));
  };
  const leave = () =>
    decide((id) => {
      // They may have been served, and paid.
      noteCleared(cart);
      return endWait(outletId, id, 'left');
    });
  const name = customer?.name || customerName || queue?.name || t('queue.noName');
  return (
    <ButtonSheet
      title={t('queue.leaveTitleTpl', { name })}
      onClose={closeSheet}
      width={440}
      beside={
        <GhostButton onPress={leave} style={{ flex: 1 }}>
          {t('queue.left')}
        </GhostButton>
      }
      label={t('queue.waitAgain')}
      onPress={() => decide((id) => restoreToQueue(outletId, id))}
    >
      <Text>{t('queue.leaveHint')}</Text>
    </ButtonSheet>
  );
}
