import { useState } from 'react';
import { preorderBoard } from '../../api/preorder/board';
import { refreshTitipanBoard } from '../../api/titipan/board';
import { postTitipanHereAgain } from '../../api/titipan/titipan';
import { createOnce } from '../../api/write/once';
import { holdPaymentWhile } from '../../api/write/paymentInProgress';
import { useT } from '../../i18n/I18nProvider';
import { fmtIDR } from '../../kit/format/money';
import { useAttempt } from '../../kit/load/useAttempt';
import { useToast } from '../../kit/toast/useToast';
import { receiptActions } from '../../payment/receiptActions';
import { askManager } from '../../session/approval/askManager';
import { isManagerOverrideRequired } from '../../session/approval/reversalPin';
import type { Goods } from '../board/goods';
import { saidNumber } from '../board/goodsWords';

/** Goods were called handed over, or their order called off, and they lie here. `onBack` gets the order that has them. */
export function useHereAgain(onBack?: (orderId: string) => void) {
  const t = useT();
  const toast = useToast();
  const [once] = useState(createOnce);
  const { attempt } = useAttempt({ failedKey: 'titipanHandover.failed', inToast: true });
  return (goods: Pick<Goods, 'order_id' | 'outlet_id' | 'customer_name' | 'nota_number'>) =>
    attempt(async () => {
      const { order_id: id, outlet_id, customer_name: name } = goods;
      const nota = saidNumber(goods);
      const send = (approval?: string) =>
        holdPaymentWhile(() =>
          once(id, (client_event_id) => postTitipanHereAgain(id, { client_event_id }, approval)),
        );
      const sendApproved = async () => {
        const by = await askManager({
          title: t('titipanBoard.hereAgain'),
          subtitle: `${nota} ${name}`,
          capability: 'sale.void_closed',
          requireOnline: true,
        });
        return by && send(by.token);
      };
      const done = await send().catch((failure) => {
        // Only the server knows whether money goes back.
        if (isManagerOverrideRequired(failure)) return sendApproved();
        throw failure;
      });
      if (!done) return;
      const { hand_back_minor: back, cash_hand_over_minor: cash, order_id } = done;
      if (cash > 0) receiptActions.get().kickDrawer?.(order_id);
      void refreshTitipanBoard(outlet_id);
      void preorderBoard.refresh(outlet_id);
      const about = { nota, name, amount: fmtIDR(back) };
      toast.show(t(back > 0 ? 'titipanBoard.isHereBack' : 'titipanBoard.isHere', about), {
        tone: back > 0 ? 'warn' : 'success',
        wrap: true,
        ...(back > 0 && { ms: 12_000 }),
      });
      onBack?.(order_id);
    });
}
