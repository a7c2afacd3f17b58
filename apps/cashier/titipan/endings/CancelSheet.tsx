/*
 * Calls an order off: the reason and the fee decide what goes back to the customer or is still due
 * from them. Each render works the money out afresh from the fee, so the rows, the button and what
 * is posted agree. A press goes through approval, then the shift check where cash is due, then the
 * post. Only an answer opens the drawer, shows the toast with its undo and closes the sheet.
 */
import { addAmounts } from '@meradin/domain/money/amounts';
import { cancelMoney, feeCap, netFee } from '@meradin/domain/titipan/cancelFee';
import { useState } from 'react';
import { postTitipanCancel } from '../../api/titipan/titipan';
import { fmtIDR } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { ToggleRow } from '../../kit/settings/ToggleRow';
import { useToast } from '../../kit/toast/useToast';
import { receiptActions } from '../../payment/receiptActions';
import { useGuarded } from '../../session/approval/useGuarded';
import { needShift } from '../../shift/needShift';
import type { Goods } from '../board/goods';
import { nameOfLine, saidNumber, type Words } from '../board/goodsWords';
import { SumRow } from '../changes/SumRow';
import { useOrderChange } from '../changes/useOrderChange';
import { CancelFee, CancelReasons } from './CancelTerms';
import { cameAs, cancelsAndReturns, firstWay, HandBackWay, isToTransfer, wayOf } from './HandBackWay';
import { useHereAgain } from './useHereAgain';
import { begunWork, useMaterials } from './useMaterials';

/**
 * Each word here is used three times: as the chip, as the end of a translation key and as the
 * `reason_code` that is posted. A new one needs its translation, and starts with a fee of 0.
 */
const REASONS = ['wish', 'cannot', 'mistake', 'other'] as const;
type Reason = (typeof REASONS)[number];

/** The goods go back as they came: what that costs, what of the money goes back, and what was used up. */
export function CancelSheet(props: { goods: Goods; words: Words; onClose: () => void; onGone: () => void }) {
  const { goods, words, onClose } = props;
  const { t, locale } = words;
  const toast = useToast();
  const hereAgain = useHereAgain();
  const { isBusy, send } = useOrderChange(goods);
  const nota = saidNumber(goods);
  const about = `${nota} ${goods.customer_name}`;
  const materials = useMaterials(goods);
  const [reason, setReason] = useState<Reason>('wish');
  // Null until somebody types a fee. After that the typed one stands, also when another reason is
  // chosen, and a typed 0 counts as typed.
  const [typed, setFee] = useState<string | null>(null);
  // Lines whose materials were not used up. It starts empty, so begun work counts as used up until
  // somebody switches it off.
  const [kept, setKept] = useState<readonly string[]>([]);

  // With a most of 50000, the reason `wish` starts at 50000 and the others at 0. Typing 70000
  // gives 50000, and typing 20000 gives 20000.
  const most = netFee(goods, feeCap(goods));
  // Nobody pays for what the shop got wrong.
  const fee = Math.min(most, typed === null ? (reason === 'wish' ? most : 0) : Number(typed));
  // The button shows `back + due` and the total row `back || due`, which are the same only while
  // one of the two is 0.
  const { paid, feeGross, feeTax, back, due } = cancelMoney(goods, fee);
  // Null until somebody picks a way. Till then the way follows `back`, so a changed fee can still
  // turn cash into a transfer.
  const [chosen, choose] = useState<ReturnType<typeof firstWay> | null>(null);
  const way = chosen ?? firstWay(cameAs(goods, back));
  const { run } = useGuarded('titipan.order.cancel', {
    title: t('titipanCancel.title'),
    subtitle: back > 0 ? t('titipanHandover.giveBackOf', { nota: about, amount: fmtIDR(back) }) : about,
  });

  const cancel = () =>
    run(async (approval) => {
      // `send` compares this as JSON: unchanged after a lost answer, it goes out under the same
      // event id, while another fee or reason makes a new change. The waste comes from `begunWork`
      // and not from the rows on screen, so a line whose recipe could not be read is still posted
      // as used up.
      const content = {
        reason: t(`titipanCancel.reason.${reason}`),
        reason_code: reason,
        fee_minor: fee,
        ...(due > 0 && { payment: { method: 'cash' as const, amount: due } }),
        ...(back > 0 && { hand_back: wayOf(way) }),
        waste_line_ids: begunWork(goods).flatMap(({ id }) => (kept.includes(id) ? [] : [id])),
      };
      // Filled in by the callback below, since the event id is only known once `send` has signed
      // the change; the drawer is opened under it.
      let id = '';
      // Cash needs a drawer that somebody of this till counts.
      if (due > 0 && !(await needShift())) return;
      const sent = await send(content, (signed) => {
        id = signed.client_event_id;
        return postTitipanCancel(goods.order_id, { ...content, ...signed }, approval?.token);
      });
      // Without an answer the sheet stays open with all that was chosen, ready for another press.
      if (!sent) return;
      const { hand_back, waste = [] } = sent.answer;
      // What goes back is told from the server's answer, which may be that of an earlier try, and
      // not from the sum on screen.
      const amount = hand_back?.amount ?? 0;
      // The drawer opens for cash either way, taken in or handed back, but not for a transfer.
      if (due > 0 || (amount > 0 && way.method === 'cash')) receiptActions.get().kickDrawer?.(id);
      const cost = addAmounts(waste.map(({ cost_minor = 0 }) => cost_minor));
      const isLeft = amount > 0 && isToTransfer(way);
      const money = { nota, amount: fmtIDR(amount), name: goods.customer_name };
      const said = [
        t(amount > 0 && !isLeft ? 'titipanCancel.doneBack' : 'titipanCancel.done', money),
        isLeft && t('titipanBack.toTransfer', money),
        cost > 0 && t('titipanCancel.wasted', { amount: fmtIDR(cost) }),
      ];
      toast.show(said.filter(Boolean).join('. '), {
        tone: isLeft ? 'warn' : 'success',
        wrap: true,
        ms: 12_000,
        action: {
          label: t('titipanBoard.undo'),
          // The undo is a request of its own to the server, and may ask for a manager.
          onPress: () => void hereAgain(goods, { isCalledOff: true }),
        },
      });
      onClose();
      props.onGone();
    });

  return (
    <ButtonSheet
      busy={isBusy}
      onClose={onClose}
      icon={I.Ban}
      iconTone="rose"
      title={t('titipanCancel.title')}
      subtitle={about}
      width={560}
      testID="cancel-order"
      tone="danger"
      label={t(back > 0 ? cancelsAndReturns(way) : due > 0 ? 'titipanCancel.andPay' : 'titipanCancel.title')}
      {...(back + due > 0 && { amount: back + due })}
      onPress={() => void cancel()}
    >
      <CancelReasons
        reasons={REASONS}
        labelOf={(each) => t(`titipanCancel.reason.${each}`)}
        chosen={reason}
        onChoose={setReason}
      />
      <CancelFee about={about} fee={fee} most={most} onChange={setFee} />
      {materials.map(({ lineId, used }) => (
        <ToggleRow
          key={lineId}
          label={t('titipanCancel.usedUp', {
            name: nameOfLine(goods.lines.find(({ id }) => id === lineId)!, locale),
          })}
          desc={used}
          value={!kept.includes(lineId)}
          onChange={(isUsed) =>
            setKept((all) => (isUsed ? all.filter((id) => id !== lineId) : [...all, lineId]))
          }
        />
      ))}
      {back > 0 && <HandBackWay way={way} onChange={choose} />}
      {paid > 0 && <SumRow label={t('titipanHandover.paid')} amount={paid} />}
      {feeGross > 0 && <SumRow label={t('titipanCancel.fee')} amount={fee} />}
      {feeTax !== 0 && <SumRow label={t('titipanEstimate.charges')} amount={feeTax} />}
      {back + due > 0 && (
        <SumRow isTotal label={t(back > 0 ? 'titipanBack.back' : 'titipanCancel.due')} amount={back || due} />
      )}
    </ButtonSheet>
  );
}
