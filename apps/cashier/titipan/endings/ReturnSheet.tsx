/*
 * Hands back what a customer paid too much, in cash or by transfer, once a manager has approved it
 * online. The amount is fixed when the sheet opens, and the way can be chosen unless a return of
 * this order is already pending. Success closes the sheet; a failure leaves it open, unless the
 * server says that the money has gone back already or the order has changed. The board is read
 * again in either case.
 */
import { useState } from 'react';
import { apiErrorCode } from '../../api/http/errors';
import { translateApiError } from '../../api/http/translateApiError';
import { refreshTitipanBoard } from '../../api/titipan/board';
import { pendingReturnOf, returnOverpaid } from '../../api/titipan/overpaidReturns';
import { fmtIDR } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { useOneAtATime } from '../../kit/load/oneAtATime';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { useToast } from '../../kit/toast/useToast';
import { receiptActions } from '../../payment/receiptActions';
import { askManager } from '../../session/approval/askManager';
import { type Goods, owedBack } from '../board/goods';
import { saidNumber, type Words } from '../board/goodsWords';
import { SumRow } from '../changes/SumRow';
import { cameAs, firstWay, HandBackWay, isToTransfer, STILL_TO_DO, wayOf } from './HandBackWay';

/** Gives back what the shop has kept for somebody who paid too much. */
export function ReturnSheet(props: {
  goods: Goods;
  back?: number | undefined;
  words: Words;
  onClose: () => void;
}) {
  const { goods, words, onClose } = props;
  const { t } = words;
  const toast = useToast();
  // While this is set, the choice of way below is locked, so that a repeated try goes out the same
  // way as the one before.
  const [pending, setPending] = useState(() => pendingReturnOf(goods.order_id));
  // Kept without a setter: a board that refreshes meanwhile can't change the sum that the manager
  // is approving.
  const [amount] = useState(props.back ?? owedBack(goods));
  // The empty reference comes first, so that a pending return with one of its own overrides it.
  const [way, setWay] = useState(() =>
    pending ? { reference: '', ...pending } : firstWay(cameAs(goods, amount)),
  );
  const nota = saidNumber(goods);
  const about = `${nota} ${goods.customer_name}`;
  const give = useOneAtATime(async () => {
    const approval = await askManager({
      title: t('titipanHandover.giveBackTitle'),
      subtitle: t('titipanHandover.giveBackOf', { nota: about, amount: fmtIDR(amount) }),
      requireOnline: true,
    });
    // No approval ends it quietly, with nothing posted.
    if (!approval) return;
    try {
      await returnOverpaid(goods.order_id, { ...wayOf(way), amount_minor: amount }, approval.token);
      if (way.method === 'cash') receiptActions.get().kickDrawer?.(`return ${goods.order_id}`);
      const money = { nota, amount: fmtIDR(amount), name: goods.customer_name };
      if (isToTransfer(way)) toast.show(t('titipanBack.toTransfer', money), STILL_TO_DO);
      else toast.show(t('titipanBack.done', money), { tone: 'success' });
      onClose();
    } catch (error) {
      // Read again because the failed try may itself have left a return pending, which then locks
      // the way.
      setPending(pendingReturnOf(goods.order_id));
      const isDone = apiErrorCode(error) === 'overpaid_already_returned';
      const text = isDone
        ? t('titipanBack.already', { nota })
        : translateApiError(error, t, 'titipanHandover.failed');
      toast.show(text, { tone: isDone ? 'info' : 'danger', wrap: true });
      // What it shows isn't what is owed any more.
      if (isDone || apiErrorCode(error) === 'titipan_changed') onClose();
    } finally {
      void refreshTitipanBoard(goods.outlet_id);
    }
  });
  // What was paid is worked out backwards: a total of 80000 with 20000 to give back reads as
  // 100000 paid.
  return (
    <ButtonSheet
      onClose={onClose}
      icon={I.Cash}
      title={t('titipanHandover.giveBackTitle')}
      subtitle={about}
      testID="give-back"
      label={t('titipanBoard.giveBack')}
      amount={amount}
      onPress={give}
    >
      <HandBackWay way={way} onChange={pending ? undefined : setWay} />
      <SumRow label={t('titipanHandover.total')} amount={goods.grand_total_minor} />
      <SumRow label={t('titipanHandover.paid')} amount={goods.grand_total_minor + amount} />
      <SumRow isTotal label={t('titipanBack.back')} amount={amount} />
    </ButtonSheet>
  );
}
