/*
 * Takes the payment for an order and lets its bags go in the same step. PaymentSheet collects the
 * tenders, and onPay sends them one of two ways: with bags null the whole order is collected as a
 * sale, otherwise the money is booked ahead and a pickup of that many bags follows. A full stamp
 * card may first lower what the sheet asks for. Failures are thrown back to PaymentSheet, while
 * the ids and the parts map live as long as this component, so a repeated press goes on with the
 * same payment.
 */
import type { Tender } from '@meradin/wire/bills/bills';
import { useState } from 'react';
import { DisplayError } from '../../api/http/apiError';
import { serverBillId } from '../../api/outbox/ids/serverIds';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { peekTitipanBoard, refreshTitipanBoard } from '../../api/titipan/board';
import { collectTitipan, pickupTitipan } from '../../api/titipan/titipanWrites';
import { newClientEventId } from '../../api/write/clientEventId';
import { withStampTender } from '../../cart/stampReward';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { fmtIDR } from '../../kit/format/money';
import { stampText } from '../../packs/receiptRows';
import { useStampCard } from '../../packs/useStampCard';
import { PaymentSheet } from '../../payment/PaymentSheet';
import type { PaidResult } from '../../payment/paidSale';
import { isOwed } from '../../payment/tenders';
import { getStaffSession } from '../../session/staffSession';
import { requireShift } from '../../shift/needShift';
import type { Goods } from '../board/goods';
import { saidNumber } from '../board/goodsWords';
import { receiptOfGoods } from './paidGoods';
import { payAllAhead } from './payAhead';
import { StampAsk } from './StampAsk';
import { stampsAfter, stampWorth } from './stampOfGoods';
import { useGoodsMember } from './useGoodsMember';

export interface GoodsPayment {
  goods: Goods;
  /**
   * The sum before any stamp reward; the sheet asks for this less the reward.
   */
  due: number;
  /** So many bags go home now, the others stay; null for all that are left. */
  bags: number | null;
}

/** Takes what is still to be paid, and hands the bags over with it. */
export function PayGoods({
  payment,
  onChanged,
  onDone,
  onClose,
}: {
  payment: GoodsPayment;
  /** Another counter has changed the order meanwhile: so much is due now. */
  onChanged: (payment: GoodsPayment) => void;
  onDone: () => void;
  onClose: () => void;
}) {
  const t = useT();
  const locale = useLocale();
  const { goods, due, bags } = payment;
  // One payment keeps its id until it is answered, however often somebody presses.
  const [ids] = useState(() => ({ all: newClientEventId(), pickup: newClientEventId() }));
  // Handed to payAllAhead at each try of a part pickup, so a second press works with the same map
  // as the first.
  const [parts] = useState(() => new Map<string, string>());
  const nota = saidNumber(goods);
  const { member, account, saldo, points, readSaldo, attach, picker } = useGoodsMember([goods]);

  const card = useStampCard(useTillOutlet(), member?.id);
  // What the customer has chosen to pay with a full card; null until they are asked.
  const [chosen, choose] = useState<number | null>(null);
  // A part of the bags leaves without a sale, which is what a card pays for.
  const worth = bags === null ? Math.min(due, stampWorth(goods, card)) : 0;
  // Capped again because due can change after the answer: a reward of 25.000 chosen before due
  // fell to 20.000 counts as 20.000, and the sheet then asks for 0 instead of a negative sum.
  const reward = Math.min(due, chosen ?? 0);

  const handOver = async (handedOver: readonly Tender[], voucher_code?: string): Promise<PaidResult> => {
    const tenders = withStampTender(handedOver, reward);
    // Pins the answer from here on. If the customer was never asked, null becomes 0, so the stamp
    // question can't come up in the middle of the payment and change what is due.
    choose(reward);
    // An order with nothing to pay has no tenders, but the call needs a payment, so it gets cash
    // of 0. The full list goes along when there is more than one.
    const [first = { method: 'cash', amount: 0 }] = tenders;
    await attach();
    const outcome = await collectTitipan(
      goods,
      {
        payment: first,
        ...(tenders.length > 1 && { payments: [...tenders] }),
        ...(voucher_code && { voucher_code }),
        ...(member && isOwed(tenders) && { bon: { customer_id: member.id, notes: account.notes.trim() } }),
        cashier_user_id: getStaffSession()?.staffId,
      },
      { clientEventId: ids.all },
    ).catch((error) => {
      // Reads the balance again without waiting for it, then passes the error on, so the payment
      // still counts as failed.
      void readSaldo();
      throw error;
    });
    // Started for every outcome, so that the board catches up. It is awaited just when the bill
    // has changed, because the lookup there needs the fresh order.
    const refreshed = refreshTitipanBoard(goods.outlet_id);
    if (outcome.kind === 'billChanged') {
      await refreshed;
      const now = peekTitipanBoard(goods.outlet_id)?.find(({ order_id }) => order_id === goods.order_id);
      // Say 50.000 was due and the order now asks for 65.000: the parent gets a payment over
      // 65.000 with the board's newest goods, or the old ones if the order is no longer found
      // there. The error below then names the new sum. With nothing due any more the payment stays
      // as it was.
      if (outcome.due > 0) onChanged({ ...payment, goods: now ?? goods, due: outcome.due });
      const amount = fmtIDR(Math.max(0, outcome.due));
      throw new DisplayError(t('titipanHandover.billChanged', { nota, amount }));
    }
    if (outcome.kind === 'already') throw new DisplayError(t('titipanHandover.already', { nota }));
    const stamps = stampsAfter(goods, card, reward > 0);
    // The server's answer about the member exists for "done" alone; a queued order prints without
    // it. The stamp line needs a card and a known count, and its last argument says whether no
    // reward was spent.
    const receipt = {
      ...receiptOfGoods(goods, tenders, { t, locale, member }),
      ...(outcome.kind === 'done' && { member: outcome.answer }),
      ...(card && stamps !== null && { notes: [stampText(stamps, card.program, reward === 0)] }),
    };
    const orderId = goods.order_id;
    // A queued order has no order number yet, so its receipt carries the nota, and sentAs names
    // the id under which it was sent.
    return outcome.kind === 'queued'
      ? {
          kind: 'queued',
          orderId,
          localReceiptNumber: nota,
          receipt,
          customer: member,
          sentAs: ids.all,
          late: Promise.resolve(null),
        }
      : { kind: 'answered', orderId, orderNumber: outcome.answer.order_number, receipt, customer: member };
  };

  const handSomeOver = async (tenders: readonly Tender[]): Promise<PaidResult> => {
    // Money first, bags second: if booking it fails, no bag is counted as gone. If the pickup
    // fails after that, the next press passes through here again with the same parts map and the
    // same pickup id.
    await payAllAhead(goods, tenders, parts, t);
    await pickupTitipan(goods, bags!, ids.pickup);
    void refreshTitipanBoard(goods.outlet_id);
    return { kind: 'noSale', id: ids.all, note: t('titipanHandover.someGone', { nota, n: bags! }) };
  };

  return (
    <>
      <PaymentSheet
        due={due - reward}
        title={`${nota} ${goods.customer_name}`}
        billId={serverBillId({ orderId: goods.order_id })}
        // What is paid before the goods go is money; a member's other ways settle the whole order.
        {...(bags === null && { saldo, points, account })}
        nextLabel={t('titipanHandover.next')}
        onPay={async (tenders, { voucherCode }) => {
          // Runs before either way is taken, so a throw here means that neither money nor bags
          // have been booked.
          await requireShift();
          return bags === null ? handOver(tenders, voucherCode) : handSomeOver(tenders);
        }}
        onClose={onClose}
        onDone={onDone}
      />
      {picker}
      {worth > 0 && chosen === null && (
        <StampAsk worth={worth} onAnswer={(isUsed) => choose(isUsed ? worth : 0)} />
      )}
    </>
  );
}
