/*
 * Closes a preorder that nobody came for, splitting what was paid into a part the shop keeps and a
 * part that goes back. Both amounts follow from the order alone, so the only choice on the sheet
 * is how to hand money back. Confirming runs the approval guard, then the signed request, then a
 * refresh of the board; the drawer, the toast and the closing follow only on success.
 */
import { forfeitKeeps } from '@meradin/domain/preorder/endingMoney';
import { useState } from 'react';
import { preorderBoard } from '../../api/preorder/board';
import { postPreorderForfeit } from '../../api/preorder/preorders';
import { fmtIDR } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { useToast } from '../../kit/toast/useToast';
import { receiptActions } from '../../payment/receiptActions';
import { useGuarded } from '../../session/approval/useGuarded';
import { saidNumber, type Words } from '../../titipan/board/goodsWords';
import { SumRow } from '../../titipan/changes/SumRow';
import { useOrderChange } from '../../titipan/changes/useOrderChange';
import {
  cameAs,
  firstWay,
  HandBackWay,
  isToTransfer,
  STILL_TO_DO,
  wayOf,
} from '../../titipan/endings/HandBackWay';
import type { Preorder } from '../board/preorder';

/** Nobody has come in time: the agreed deposit stays in the shop, and what was paid beyond it goes back. */
export function ForfeitSheet(props: {
  preorder: Preorder;
  words: Words;
  onClose: () => void;
  onGone: () => void;
}) {
  const { preorder, words, onClose } = props;
  const { t } = words;
  const toast = useToast();
  const { isBusy, send } = useOrderChange(preorder);
  const nota = saidNumber(preorder);
  const title = t('preorderForfeit.title');
  const about = `${nota} ${preorder.customer_name}`;
  const { paid_minor: paid, dp_forfeit_cap_minor: cap, grand_total_minor: total } = preorder;
  // An order without an agreed cap counts as one with a cap of 0.
  const keeps = forfeitKeeps(paid, cap ?? 0, total);
  // If 200,000 of 500,000 paid is kept, 300,000 goes back.
  const back = paid - keeps;
  // Worked out once on opening, which is enough because no input on this sheet changes `back`.
  const [way, choose] = useState(() => firstWay(cameAs(preorder, back)));
  const subtitle = [
    `${t('preorderForfeit.keeps')} ${fmtIDR(keeps)}`,
    back > 0 ? t('titipanHandover.giveBackOf', { nota: about, amount: fmtIDR(back) }) : about,
  ].join(' · ');
  const { run } = useGuarded('titipan.order.cancel', { title, subtitle, requireOnline: true });

  const forfeit = () =>
    run(async (approval) => {
      // Nothing to give back means no `hand_back` field at all.
      const content = back > 0 ? { hand_back: wayOf(way) } : {};
      let id = '';
      // Only the event id is taken from the signed fields. It is also kept for the drawer, which
      // opens under the same id.
      const sent = await send(content, ({ client_event_id }) => {
        id = client_event_id;
        return postPreorderForfeit(preorder.order_id, { ...content, client_event_id }, approval?.token);
      });
      void preorderBoard.refresh(preorder.outlet_id);
      if (!sent) return;
      // The drawer opens only for cash that really goes back.
      if (back > 0 && way.method === 'cash') receiptActions.get().kickDrawer?.(id);
      // The amount the server kept goes before the one worked out here.
      const amount = fmtIDR(sent.answer.fee_minor ?? keeps);
      const done = t('preorderForfeit.done', { nota, amount });
      // A transfer is still to be made by somebody, so its toast adds the amount and the
      // customer's name.
      if (back > 0 && isToTransfer(way)) {
        const left = t('titipanBack.toTransfer', { amount: fmtIDR(back), name: preorder.customer_name });
        toast.show(`${done}. ${left}`, STILL_TO_DO);
      } else toast.show(done, { tone: 'success', wrap: true });
      onClose();
      props.onGone();
    });

  // The amount on the button is what the shop keeps, not what goes back.
  return (
    <ButtonSheet
      busy={isBusy}
      onClose={onClose}
      icon={I.Wallet}
      iconTone="rose"
      title={title}
      subtitle={about}
      width={560}
      testID="forfeit-preorder"
      tone="danger"
      label={t('preorderForfeit.go')}
      amount={keeps}
      onPress={() => void forfeit()}
    >
      {back > 0 && <HandBackWay way={way} onChange={choose} />}
      <SumRow label={t('titipanHandover.paid')} amount={paid} />
      {back > 0 && <SumRow label={t('titipanBack.back')} amount={back} />}
      <SumRow isTotal label={t('preorderForfeit.keeps')} amount={keeps} />
    </ButtonSheet>
  );
}
