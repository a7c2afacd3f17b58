import type { GoodsHereAgain } from '@meradin/wire/titipan/titipan';
import { useState } from 'react';
import { isBehindQueue } from '../../api/bills/tabsUnderWay';
import { markNoAnswer } from '../../api/http/errors';
import { preorderBoard } from '../../api/preorder/board';
import { refreshTitipanBoard } from '../../api/titipan/board';
import { postTitipanHereAgain } from '../../api/titipan/titipan';
import { sendEarlier } from '../../api/titipan/titipanWrites';
import { createOnce } from '../../api/write/once';
import { holdPaymentWhile } from '../../api/write/paymentInProgress';
import { useT } from '../../i18n/I18nProvider';
import type { Translate } from '../../i18n/translate';
import { fmtIDR } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { useAttempt } from '../../kit/load/useAttempt';
import { useToast } from '../../kit/toast/useToast';
import { receiptActions } from '../../payment/receiptActions';
import { type PaymentMethods, usePaymentMethods } from '../../payment/usePaymentMethods';
import { askManager } from '../../session/approval/askManager';
import { isManagerOverrideRequired } from '../../session/approval/reversalPin';
import { type Goods, isOpenGoods, owedBack } from '../board/goods';
import { saidNumber } from '../board/goodsWords';
import type { MenuEntry } from '../handover/GoodsMenu';

type About = Pick<Goods, 'order_id' | 'outlet_id' | 'customer_name' | 'nota_number'>;

/** Goods were called handed over, or their order called off, and they lie here. `onBack` gets the order that has them. */
export function useHereAgain(onBack?: (orderId: string) => void) {
  const t = useT();
  const toast = useToast();
  const [once] = useState(createOnce);
  const { attempt } = useAttempt({ failedKey: 'titipanHandover.failed', inToast: true });
  const { labelOf } = usePaymentMethods();
  return (goods: About, { isCalledOff = false } = {}) =>
    attempt(async () => {
      const { order_id: id, outlet_id, customer_name: name } = goods;
      const nota = saidNumber(goods);
      // The server has to hear that they were handed over before it can bring them back.
      await sendEarlier(id);
      if (isBehindQueue(id)) throw markNoAnswer(new Error('titipan: the handover waits in the queue'));
      const send = (approval?: string) =>
        holdPaymentWhile(() =>
          once(id, (client_event_id) => postTitipanHereAgain(id, { client_event_id }, approval)),
        );
      const sendApproved = async () => {
        const by = await askManager({
          title: t(isCalledOff ? 'titipanBoard.notCalledOff' : 'titipanBoard.hereAgain'),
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
      const { cash_hand_over_minor: cash, order_id } = done;
      if (cash > 0) receiptActions.get().kickDrawer?.(order_id);
      void refreshTitipanBoard(outlet_id);
      void preorderBoard.refresh(outlet_id);
      const stands = t(isCalledOff ? 'titipanBoard.standsAgain' : 'titipanBoard.isHere', { nota, name });
      const money = moneyOf(done, t, labelOf);
      toast.show([stands, ...money].join('. '), {
        tone: money.length > 0 ? 'warn' : 'success',
        wrap: true,
        ...(money.length > 0 && { ms: 12_000 }),
      });
      onBack?.(order_id);
    });
}

/** Of an order that was called off, money that came later is settled first. */
export const canBeHereAgain = (goods: Goods): boolean =>
  !isOpenGoods(goods) && (goods.status === 'collected' || owedBack(goods) === 0);

/** In the menu of what was fetched or called off. */
export function hereAgainEntry(
  goods: About & Pick<Goods, 'status'>,
  t: Translate,
  hereAgain: ReturnType<typeof useHereAgain>,
): MenuEntry {
  const isCalledOff = goods.status === 'cancelled';
  const key = isCalledOff ? 'titipanBoard.notCalledOff' : 'titipanBoard.hereAgain';
  // Where only some bags had left, the order still stands, with all that was paid.
  const sub = isOpenGoods(goods) ? 'titipanBoard.bagsHereAgainSub' : `${key}Sub`;
  return {
    key: 'hereAgain',
    icon: I.RotateCcw,
    label: t(key),
    sub: t(sub),
    onPress: () => void hereAgain(goods, { isCalledOff }),
  };
}

/** What somebody has to do about the money, and what is no longer paid. */
function moneyOf(
  { tenders, ask_back_minor: asked, returned_minor: returned }: GoodsHereAgain,
  t: Translate,
  labelOf: PaymentMethods['labelOf'],
): string[] {
  return [
    ...tenders.map(({ kind, method, amount_minor }) => {
      const amount = fmtIDR(amount_minor);
      if (kind !== 'rail' || method === 'voucher') return t(`paidAhead.${kind}Tpl`, { amount });
      return method === 'cash'
        ? t('titipanBoard.giveCash', { amount })
        : t('titipanBoard.giveBy', { amount, method: labelOf(method) });
    }),
    ...(asked > 0 ? [t('titipanBoard.askBack', { amount: fmtIDR(asked) })] : []),
    ...(returned > 0 ? [t('titipanBoard.returned', { amount: fmtIDR(returned) })] : []),
  ];
}
