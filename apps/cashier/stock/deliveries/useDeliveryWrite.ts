import type { Delivery, DeliveryAnswer } from '@meradin/wire/stock/deliveries';
import { useRef } from 'react';
import { useT } from '../../i18n/I18nProvider';
import { useOneWrite } from '../../kit/load/useOneWrite';
import { useToast } from '../../kit/toast/useToast';
import type { ManagerQuestion } from '../../session/approval/askManager';
import { openView } from '../../shell/currentView';
import { useGuardedGoods } from '../useGuardedGoods';

/** Books once what is found out of a delivery, or goes back, and says what has become of it. */
export function useDeliveryWrite<About>(about: About, onDone: (changed: Delivery) => void) {
  const t = useT();
  const toast = useToast();
  const guard = useGuardedGoods();
  const sending = useOneWrite(about);
  /** After a lost answer the write of the first try is sent again, which knows no later one. */
  const changed = useRef<DeliveryAnswer>(undefined);

  const send = (
    write: (client_event_id: string, approval: string | undefined) => Promise<DeliveryAnswer>,
    { text, asked, movesCash = false }: { text: string; asked: ManagerQuestion; movesCash?: boolean },
  ) =>
    guard(movesCash)((approval) => {
      const keepAnswer = async (...by: Parameters<typeof write>) => {
        changed.current = await write(...by);
      };
      return sending.send(keepAnswer, approval, () => {
        const { delivery, wait_again: who = [] } = changed.current!;
        if (who.length === 0) toast.show(text, { tone: 'success' });
        else
          toast.show(`${text}. ${t('deliveries.waitAgainTpl', { who: who.join(', ') })}`, {
            tone: 'warn',
            wrap: true,
            ms: 12_000,
            action: { label: t('preorderArrivals.see'), onPress: () => openView('preorder') },
          });
        onDone(delivery);
      });
    }, asked);
  return { ...sending, send };
}
