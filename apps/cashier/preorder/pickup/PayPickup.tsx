/*
 * Takes one payment for several preorders that leave together and hands them over one after
 * another. The press remembers across tries which orders have gone and under which event ids, so a
 * payment that stopped halfway goes on with the rest. What is due, the title and the facts are
 * worked out from the orders that are left. The outcome becomes either a result for the payment
 * sheet or an error that says what has already left.
 */
import { useCallback, useMemo, useState } from 'react';
import { DisplayError } from '../../api/http/apiError';
import { serverBillId } from '../../api/outbox/ids/serverIds';
import { preorderBoard } from '../../api/preorder/board';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { fmtIDR } from '../../kit/format/money';
import { PaymentSheet } from '../../payment/PaymentSheet';
import type { PaidResult } from '../../payment/paidSale';
import { requireShift } from '../../shift/needShift';
import { lineSummary, saidNumber } from '../../titipan/board/goodsWords';
import { useGoodsMember } from '../../titipan/handover/useGoodsMember';
import type { Preorder } from '../board/preorder';
import { handOverAll, newPickupPress } from './handOverAll';
import type { Leaving } from './PickupDetails';
import { dueFor } from './planPickup';
import { receiptOfPickup } from './receiptOfPickup';
import { SHARED_METHODS } from './sharedMethods';

/** Takes what is still to be paid for all that leaves now. */
export function PayPickup(props: {
  preorders: readonly Preorder[];
  /** What the same customer still waits for. */
  staying: readonly Preorder[];
  leaving: Leaving;
  onDone: () => void;
  onClose: () => void;
}) {
  const t = useT();
  const locale = useLocale();
  // Made once and kept as long as the sheet is open. A new one for each try would forget what has
  // already been handed over.
  const [press] = useState(newPickupPress);
  // The press is changed in place, which React doesn't notice. This count is set from it after a
  // failure, to render again and work out left anew.
  const [gone, setGone] = useState(0);
  const [isCash, setCash] = useState(true);
  // biome-ignore lint/correctness/useExhaustiveDependencies: what has left is noted in the press.
  const left = useMemo(
    () => props.preorders.filter(({ order_id }) => !press.gone.has(order_id)),
    [props.preorders, press, gone],
  );
  // The first method decides whether the amount due is the one for cash.
  const onMethods = useCallback((methods: readonly string[]) => setCash(methods[0] === 'cash'), []);
  const [first] = props.preorders;
  const notas = left.map(saidNumber).join(', ');
  // One member owes all of it.
  const { member, account, attach, picker } = useGoodsMember(props.preorders);

  const pay = async ([tender]: Parameters<typeof handOverAll>[1][]): Promise<PaidResult> => {
    // Stands outside the try: without a shift nothing was started, so there is nothing to note and
    // no board to refresh.
    await requireShift();
    // The orders this tender is meant for. After the handover it still lists them all, for the
    // receipt and for the message about a stop.
    const paid = [...left];
    try {
      await attach();
      const debt = member && { customer_id: member.id, notes: account.notes.trim() };
      // Gets the full list and not just what is left; the press goes along and holds those that
      // have gone.
      const outcome = await handOverAll(props.preorders, tender, press, { ...props.leaving, debt });
      if (outcome.kind === 'stopped') {
        const nota = saidNumber(outcome.at);
        // A missing or negative amount is shown as 0.
        const why =
          outcome.why === 'already'
            ? t('titipanHandover.already', { nota })
            : t('titipanHandover.billChanged', { nota, amount: fmtIDR(Math.max(0, outcome.due ?? 0)) });
        // Names only what left in this try, as paid has none from earlier ones. If A leaves and B
        // stops, with C behind it, the message tells that A has gone and why B didn't, and the
        // next try asks for B and C.
        const left = paid.filter(({ order_id }) => press.gone.has(order_id)).map(saidNumber);
        const before = left.length > 0 ? `${t('preorderPickup.gone', { notas: left.join(', ') })} ` : '';
        // Thrown inside the try, so that the catch below also brings the amount due up to date.
        throw new DisplayError(before + why);
      }
      const receipt = receiptOfPickup(paid, tender, props, { t, locale });
      const { orderId } = outcome;
      // The page of one order's receipt doesn't show the others.
      const later = props.staying.map((each) => lineSummary(each, locale)).join(', ');
      const note = later && t('preorderPickup.staying', { goods: later });
      const about = { orderId, receipt, isShare: paid.length > 1, ...(note && { note }) };
      return outcome.kind === 'queued'
        ? {
            kind: 'queued',
            localReceiptNumber: notas,
            ...about,
            // The last of them; the queue keeps their order.
            sentAs: press.eventIds.get(orderId),
            late: Promise.resolve(null),
          }
        : { kind: 'answered', orderNumber: outcome.orderNumber, ...about };
    } catch (error) {
      // What has left is paid, and only the rest is asked for.
      setGone(press.gone.size);
      throw error;
    } finally {
      // Runs after success and failure alike, since some orders may have left in both cases. It
      // relies on at least one preorder being passed.
      void preorderBoard.refresh(first!.outlet_id);
    }
  };

  const due = dueFor(left, isCash);
  // The difference between paying in cash and paying otherwise. If dueFor gave 45.300 for cash and
  // 45.270 without, the rounding line would show 30.
  const rounding = due - dueFor(left, false);
  // An order with a negative balance counts as 0 here and doesn't lower the others. The list is
  // shown only when it has more than one entry.
  const facts = [
    ...left.map((each) => ({
      label: `${saidNumber(each)} ${lineSummary(each, locale)}`,
      amount: Math.max(0, each.balance_minor),
    })),
    ...(rounding === 0 ? [] : [{ label: t('totals.rounding'), amount: rounding }]),
  ];
  // Whether one bill or the shared methods are used depends on all the preorders passed, not on
  // what is left. So the choice stays the same when a second try has only one order to go.
  return (
    <>
      <PaymentSheet
        due={due}
        {...(facts.length > 1 && { facts })}
        title={`${notas} ${first!.customer_name}`}
        {...(props.preorders.length === 1
          ? { billId: serverBillId({ orderId: first!.order_id }) }
          : { methods: [...SHARED_METHODS, 'tab'] })}
        account={account}
        parts={false}
        nextLabel={t('titipanHandover.next')}
        onMethods={onMethods}
        onPay={(tenders) => pay([...tenders])}
        onClose={props.onClose}
        onDone={props.onDone}
      />
      {picker}
    </>
  );
}
