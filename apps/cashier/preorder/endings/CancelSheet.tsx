/*
 * Cancels a preorder and settles its money. The reason and the typed fee go through
 * `cancelPreview`, which gives the fee to keep and the refund, and the refund suggests a way to
 * hand it back. Confirming runs the approval guard, then the signed cancellation, then a refresh
 * of the board. Only after a success do the slip, the cash drawer and the toast follow, using the
 * amounts that the server answered.
 */
import { cancelPreview, NOT_AVAILABLE } from '@meradin/domain/preorder/endingMoney';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useState } from 'react';
import { preorderBoard } from '../../api/preorder/board';
import { postPreorderCancel } from '../../api/preorder/preorders';
import { getCachedStaff } from '../../api/team/staff';
import { TextField } from '../../kit/form/TextField';
import { fmtIDR } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { useToast } from '../../kit/toast/useToast';
import { printsByItself } from '../../payment/afterPayment';
import { receiptActions } from '../../payment/receiptActions';
import { useGuarded } from '../../session/approval/useGuarded';
import { saidNumber, type Words } from '../../titipan/board/goodsWords';
import { SumRow } from '../../titipan/changes/SumRow';
import { useOrderChange } from '../../titipan/changes/useOrderChange';
import { CancelFee, CancelReasons } from '../../titipan/endings/CancelTerms';
import {
  cameAs,
  cancelsAndReturns,
  firstWay,
  HandBackWay,
  isToTransfer,
  wayOf,
} from '../../titipan/endings/HandBackWay';
import { useHereAgain } from '../../titipan/endings/useHereAgain';
import type { Preorder } from '../board/preorder';
import { printCancelSlip } from '../papers/printEndings';

/**
 * The first one is preselected, so the order matters.
 */
const REASONS = ['customer_cancel', NOT_AVAILABLE, 'entry_error', 'other'] as const;

/** Ends a preorder: what the shop keeps, and what goes back. */
export function CancelSheet(props: {
  outlet: Outlet;
  preorder: Preorder;
  words: Words;
  onClose: () => void;
  onGone: () => void;
}) {
  const { preorder, words, onClose } = props;
  const { t } = words;
  const toast = useToast();
  const hereAgain = useHereAgain();
  const { isBusy, send } = useOrderChange(preorder);
  const nota = saidNumber(preorder);
  const about = `${nota} ${preorder.customer_name}`;
  // Goods already marked unavailable fix the reason: it starts as NOT_AVAILABLE, and the list of
  // reasons is not shown.
  const isGone = preorder.unavailable_at !== null;
  const title = t(isGone && preorder.paid_minor > 0 ? 'preorderBoard.list.action' : 'preorderCancel.title');
  const [reason, setReason] = useState<(typeof REASONS)[number]>(isGone ? NOT_AVAILABLE : REASONS[0]);
  const [other, setOther] = useState('');
  // Null means that the fee was not touched and follows the reason; an emptied field counts as 0.
  const [typed, setFee] = useState<string | null>(null);
  // Null until somebody picks, because the suggested way depends on the refund, which still moves
  // with the reason and the fee.
  const [chosen, choose] = useState<ReturnType<typeof firstWay> | null>(null);

  const ask = (asked: number | null) => cancelPreview({ row: preorder, reasonCode: reason, asked });
  // The fee that comes out when no amount is asked serves as the upper limit for a typed one.
  const { fee: most } = ask(null);
  // Nobody pays for what the shop got wrong.
  const offered = reason === 'entry_error' ? 0 : null;
  // A typed fee is cut to the limit: with `most` at 50,000, typing 80,000 gives 50,000 and typing
  // 20,000 stays 20,000.
  const { fee, refund } = ask(typed === null ? offered : Math.min(most, Number(typed)));
  const way = chosen ?? firstWay(cameAs(preorder, refund));
  const subtitle =
    refund > 0 ? t('titipanHandover.giveBackOf', { nota: about, amount: fmtIDR(refund) }) : about;
  const { run } = useGuarded('titipan.order.cancel', { title, subtitle, requireOnline: true });

  // The typed text stays in state when another reason is picked, so it is used only while 'other'
  // is chosen.
  const why = reason === 'other' ? other.trim() : '';

  const cancel = () =>
    run(async (approval) => {
      // Without a text of its own the request carries the label of the reason. `hand_back` is left
      // out when nothing goes back.
      const content = {
        reason: why || t(`preorderCancel.reason.${reason}`),
        reason_code: reason,
        fee_minor: fee,
        ...(refund > 0 && { hand_back: wayOf(way) }),
      };
      // Taken out of the signed fields, because the drawer is opened under the same event id as
      // the request.
      let id = '';
      const sent = await send(content, (signed) => {
        id = signed.client_event_id;
        return postPreorderCancel(preorder.order_id, { ...content, ...signed }, approval?.token);
      });
      void preorderBoard.refresh(preorder.outlet_id);
      if (!sent) return;
      // From here the server's amounts count. Without a `hand_back` in the answer nothing went
      // back, even if the preview had a refund.
      const amount = sent.answer.hand_back?.amount ?? 0;
      const approver = getCachedStaff()?.find(({ id }) => id === approval?.userId)?.displayName;
      const kept = sent.answer.fee_minor ?? fee;
      const slip = { reason, why, approver, fee: kept, back: amount, way: way.method };
      const print = () => void printCancelSlip(preorder, props.outlet, slip);
      const isPrinted = printsByItself();
      if (isPrinted) print();
      if (amount > 0 && way.method === 'cash') receiptActions.get().kickDrawer?.(id);
      // Money to be transferred has not left yet, so the toast warns and names it instead of
      // saying that it was given back.
      const isLeft = amount > 0 && isToTransfer(way);
      const money = { nota, amount: fmtIDR(amount), name: preorder.customer_name };
      const said = [
        t(amount > 0 && !isLeft ? 'titipanCancel.doneBack' : 'titipanCancel.done', money),
        isLeft && t('titipanBack.toTransfer', money),
      ];
      // There is room for one action. Printing takes it when a printer is there and the slip did
      // not print by itself; otherwise it is the undo.
      toast.show(said.filter(Boolean).join('. '), {
        tone: isLeft ? 'warn' : 'success',
        wrap: true,
        ms: 12_000,
        action:
          !isPrinted && receiptActions.get().hasPrinter
            ? { label: t('preorderSlip.print'), onPress: print }
            : {
                label: t('titipanBoard.undo'),
                onPress: () => void hereAgain(preorder, { isCalledOff: true }),
              },
      });
      onClose();
      props.onGone();
    });

  // With a refund the button names the handing back and shows its amount; without one it repeats
  // the title.
  return (
    <ButtonSheet
      busy={isBusy}
      onClose={onClose}
      icon={I.Ban}
      iconTone="rose"
      title={title}
      subtitle={about}
      width={560}
      testID="cancel-preorder"
      tone="danger"
      label={refund === 0 ? title : t(isGone ? 'titipanBoard.giveBack' : cancelsAndReturns(way))}
      {...(refund > 0 && { amount: refund })}
      onPress={() => void cancel()}
    >
      {!isGone && (
        <CancelReasons
          reasons={REASONS}
          labelOf={(each) => t(`preorderCancel.reason.${each}`)}
          chosen={reason}
          onChoose={setReason}
        >
          {reason === 'other' && (
            <TextField
              value={other}
              maxLength={120}
              onChangeText={setOther}
              placeholder={t('preorderUnavailable.what')}
              accessibilityLabel={t('preorderUnavailable.what')}
            />
          )}
        </CancelReasons>
      )}
      <CancelFee about={about} fee={fee} most={most} onChange={setFee} />
      {refund > 0 && <HandBackWay way={way} onChange={choose} />}
      {preorder.paid_minor > 0 && <SumRow label={t('titipanHandover.paid')} amount={preorder.paid_minor} />}
      {fee > 0 && <SumRow label={t('titipanCancel.fee')} amount={fee} />}
      {refund > 0 && <SumRow isTotal label={t('titipanBack.back')} amount={refund} />}
    </ButtonSheet>
  );
}
