/*
 * Takes one payment for a visit that may join a sale for now with orders for later. The chosen
 * ways of paying go into planOf, and its total decides the route: a total of zero sends the orders
 * at once, and any other sum goes to PaymentSheet and on to payVisit. A dynamic code turns this
 * round: useVisitCodes sends the orders first and then lets PayCodes collect for each. Its sheet
 * replaces the payment sheet while it is there.
 */
import type { Tender } from '@meradin/wire/bills/bills';
import type { TitipanRow } from '@meradin/wire/titipan/titipanRow';
import { type ReactNode, useCallback, useEffect, useRef, useState } from 'react';
import { StyleSheet } from 'react-native';
import { translateApiError } from '../../api/http/translateApiError';
import { peekTitipanSettings } from '../../api/titipan/titipanSettings';
import { newClientEventId } from '../../api/write/clientEventId';
import { useLocale, useT } from '../../i18n/I18nProvider';
import type { Translate } from '../../i18n/translate';
import { fmtIDR, fmtNum } from '../../kit/format/money';
import { useOneAtATime } from '../../kit/load/oneAtATime';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { LargeSheet } from '../../kit/modal/LargeSheet';
import { Text } from '../../kit/text/Text';
import type { Toaster } from '../../kit/toast/createToaster';
import { useToast } from '../../kit/toast/useToast';
import type { DueRow } from '../../payment/DueHead';
import { PaymentSheet } from '../../payment/PaymentSheet';
import { SHARED_METHODS } from '../../preorder/pickup/sharedMethods';
import { type OrderedDeposit, PayCodes } from '../../preorder/visit/PayCodes';
import { getVisit, type Visit } from '../../preorder/visit/visitOf';
import { whoOrders } from '../../preorder/visit/whoOrders';
import { openView } from '../../shell/currentView';
import { assertShiftOpenForMoney } from '../../shift/noShiftGuard';
import { useHoldCloseSummary } from '../../shift/ShiftContext';
import { saidNumber } from '../../titipan/board/goodsWords';
import { cfdCartBody } from '../cfdCartBody';
import { closeSheet } from '../sheets';
import type { DueBill } from './dueBill';
import {
  finishVisit,
  payVisit,
  planOf,
  printOrdered,
  sendPress,
  settleVisit,
  tellChange,
  type VisitToPay,
  type Ways,
  waysOf,
} from './payVisit';

/** Each order has a code of its own, so goods that go home at once are paid in another way. */
const WITH_CODES = [...SHARED_METHODS, 'qris_dynamic'];

/** Takes one payment for what goes home now and what is ordered ahead. */
export function VisitPaySheet({ bill }: { bill: DueBill }) {
  const t = useT();
  const locale = useLocale();
  // Cash is assumed until PaymentSheet reports a method. The total is worked out anew from this on
  // each draw, so the sum can move with the method.
  const [ways, setWays] = useState<Ways>(IN_CASH);
  // Made once for as long as this sheet is mounted, so a redraw keeps the same billId.
  const [codeId] = useState(newClientEventId);
  useHoldCloseSummary(true);
  const { cart, outlet } = bill;
  // Whoever opens this sheet must have a cart with a visit, since the figures are read from it
  // without a check.
  const visit = getVisit(cart)!;
  const toPay: VisitToPay = { bill, visit, settings: peekTitipanSettings(outlet.id) };
  const codes = useVisitCodes(toPay);
  // The last method in the list decides, together with the parts already entered. The list must
  // not be empty.
  const onMethods = useCallback(
    (methods: readonly string[], parts: readonly Tender[]) => setWays(waysOf(methods.at(-1)!, parts)),
    [],
  );
  const { total } = planOf(toPay, ways);
  const { rest: later } = visit.figures;
  // What is paid is derived from what is still open: of a total of 150,000 with 50,000 open,
  // 100,000 is paid. The locale is the caller's argument and hides the cashier's own.
  const paper = useCallback(
    (open: number, locale: string) =>
      cfdCartBody(cart, bill.totals, { open, paid: total - open, later }, locale),
    [cart, bill.totals, total, later],
  );
  // This comes before the check for zero, and after all hooks. The state of the codes lives in
  // this component, so it outlasts the PaymentSheet that goes away here.
  if (codes.sheet) return codes.sheet;
  if (total === 0) return <OrderOnly toPay={toPay} />;
  return (
    <PaymentSheet
      due={total}
      title={whoOrders(cart).name}
      facts={dueRows(visit, total, t)}
      paper={paper}
      about={bill.payment}
      {...(visit.sale
        ? { methods: SHARED_METHODS }
        : { methods: WITH_CODES, billId: codeId, makeCode: codes.ask })}
      nextLabel={t('shop.nextCustomer')}
      onMethods={onMethods}
      onPay={(tenders) => payVisit(toPay, tenders, { t, locale })}
      onClose={closeSheet}
      onDone={closeSheet}
    />
  );
}

const IN_CASH: Ways = { isCash: true, nonCash: 0 };

/** What the sum is made of, and what is left for the day on which each thing is fetched. */
function dueRows({ sale, ahead, figures }: Visit, total: number, t: Translate): DueRow[] {
  // parts runs parallel to ahead. An order of 200,000 with a part of 50,000 shows 50,000 now and
  // 150,000 as the detail for later. Rounding has a row only where it changes the sum: 100,500
  // against 100,300 gives 200.
  const { parts, paidNow } = figures;
  return [
    ...(sale ? [{ label: t('preorderVisit.taken'), amount: sale.bill }] : []),
    ...ahead.map(({ title, bill }, at) => ({
      label: title,
      amount: parts[at]!,
      ...(bill > parts[at]! && {
        detail: t('preorderVisit.later', { amount: fmtNum(bill - parts[at]!) }),
      }),
    })),
    ...(total === paidNow ? [] : [{ label: t('totals.rounding'), amount: total - paidNow }]),
  ];
}

/** By code, everything is ordered first, and then paid one by one. */
function useVisitCodes(toPay: VisitToPay): { ask: () => Promise<never>; sheet: ReactNode } {
  const t = useT();
  const toast = useToast();
  // Once set, it is never cleared here: the orders exist by then, and only onDone leads out.
  const [ordered, setOrdered] = useState<readonly OrderedDeposit[]>();
  const [isAsking, setAsking] = useState(false);

  /** The sheet that waits for the code makes room for those of the orders, or begins anew. */
  const ask = () => {
    // Stands before setAsking, so that if it throws, the payment sheet stays where it is.
    assertShiftOpenForMoney();
    setAsking(true);
    // Never settles, so PaymentSheet gets neither a code nor a failure from it. The sheet that
    // asks takes its place instead.
    return new Promise<never>(() => {});
  };
  const order = useOneAtATime(async () => {
    // Planned afresh for the code alone, without the ways held by the payment sheet, because the
    // whole sum goes this way.
    const { parts, total } = planOf(toPay, waysOf('qris_dynamic', []));
    try {
      // If tellChange returns, its result is used as the answer; if it throws, the catch below
      // reports it.
      const sent = await sendPress(toPay, [{ method: 'qris_dynamic', amount: total }]).catch((error) =>
        tellChange(error, toPay, t),
      );
      tellRefused(settleVisit(sent, toPay, t), toast);
      // The index is taken before orders without a row drop out, so amounts stay with their
      // orders. With parts of 50, 30 and 20 and no row for the second, 50 and 20 remain.
      const ordered = sent.ahead.flatMap(({ row }, at) => (row ? { row, amount: parts[at]! } : []));
      // The papers say what has been paid, so they wait for the codes.
      if (!sent.isQueued && ordered.some(({ amount }) => amount > 0)) return setOrdered(ordered);
      // Reached when the press is queued or no order has anything to pay now: no codes will be
      // shown here, so the papers needn't wait.
      printOrdered(
        ordered.map(({ row }) => row),
        toPay,
      );
      if (sent.isQueued) toast.show(t('preorderVisit.codesLater'), { tone: 'warn', wrap: true });
      closeSheet();
    } catch (error) {
      toast.show(translateApiError(error, t, 'titipanHandover.failed'), { tone: 'danger', wrap: true });
      // Takes the cashier back to a new PaymentSheet.
      setAsking(false);
    }
  });
  // The papers are printed even if some codes were left unpaid. The warning then names the orders
  // and the missing sum, and leads to where they are listed.
  const onDone = (rows: readonly TitipanRow[], unpaid: number) => {
    printOrdered(rows, toPay);
    closeSheet();
    if (unpaid === 0) return;
    const about = { notas: rows.map(saidNumber).join(', '), amount: fmtIDR(unpaid) };
    toast.show(t('preorderVisit.codesLeft', about), {
      tone: 'warn',
      ms: 12_000,
      wrap: true,
      action: { label: t('preorderVisit.seeOrders'), onPress: () => openView('preorder') },
    });
  };

  // Must come first, since isAsking is still true once the orders are there.
  if (ordered) return { ask, sheet: <PayCodes ordered={ordered} onDone={onDone} /> };
  const sheet = isAsking && (
    <ButtonSheet
      title={t('preorderVisit.codes')}
      onClose={() => setAsking(false)}
      label={t('preorderVisit.codesGo')}
      onPress={order}
    >
      <Text style={styles.text}>{t('preorderVisit.codesWhy')}</Text>
    </ButtonSheet>
  );
  return { ask, sheet };
}

const tellRefused = (refused: string, toast: Pick<Toaster, 'show'>) => {
  if (refused) toast.show(refused, { tone: 'danger', ms: 12_000, wrap: true });
};

/**
 * sendPress takes tenders even where no money moves, so this one carries zero.
 */
const NOTHING: Tender = { method: 'cash', amount: 0 };

/** Nothing is paid before the goods are there. */
function OrderOnly({ toPay }: { toPay: VisitToPay }) {
  const t = useT();
  const toast = useToast();
  // A ref outlasts redraws and a repeated effect, so the orders aren't sent twice from one mounted
  // sheet.
  const isSent = useRef(false);
  // biome-ignore lint/correctness/useExhaustiveDependencies: one order, however often it is drawn.
  useEffect(() => {
    if (isSent.current) return;
    isSent.current = true;
    sendPress(toPay, [NOTHING])
      .then((sent) => {
        tellRefused(finishVisit(sent, toPay, t), toast);
        // Orders that came back without a row are left out of the numbers read to the cashier.
        const notas = sent.ahead.flatMap(({ row }) => (row ? saidNumber(row) : [])).join(', ');
        toast.show(t('preorderVisit.ordered', { notas }), { tone: 'success', wrap: true });
      })
      .catch((error) =>
        toast.show(translateApiError(error, t, 'titipanHandover.failed'), { tone: 'danger', wrap: true }),
      )
      .finally(closeSheet);
  }, []);
  // There is nothing to close by hand: finally closes the sheet after success and failure alike.
  return <LargeSheet label={t('preorderVisit.title')} onClose={undefined} isGone />;
}

const styles = StyleSheet.create({ text: { fontSize: 15, lineHeight: 21 } });
