import { tenantCashRounding } from '@meradin/domain/bill/taxContext';
import { addAmounts } from '@meradin/domain/money/amounts';
import type { MomentRounding } from '@meradin/domain/preorder/momentRounding';
import { planVisitPayment } from '@meradin/domain/preorder/visitFigures';
import type { Tender } from '@meradin/wire/bills/bills';
import type { TitipanRow } from '@meradin/wire/titipan/titipanRow';
import { useCallback, useEffect, useRef, useState } from 'react';
import { StyleSheet } from 'react-native';
import { getPairing } from '../../api/device/pairing';
import { DisplayError } from '../../api/http/apiError';
import { translateApiError } from '../../api/http/translateApiError';
import { getCachedMeAccess, pairedTenantOf } from '../../api/session/me';
import { peekTitipanSettings } from '../../api/titipan/titipanSettings';
import { newClientEventId } from '../../api/write/clientEventId';
import { isRefusal, isTabDriftError } from '../../api/write/refusal';
import { drawCartLater } from '../../cart/cartStore';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { fmtIDR, fmtNum } from '../../kit/format/money';
import { useOneAtATime } from '../../kit/load/oneAtATime';
import { LargeSheet } from '../../kit/modal/LargeSheet';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Text } from '../../kit/text/Text';
import { useToast } from '../../kit/toast/useToast';
import { printsByItself } from '../../payment/afterPayment';
import type { DueRow } from '../../payment/DueHead';
import { PaymentSheet } from '../../payment/PaymentSheet';
import type { PaidResult } from '../../payment/paidSale';
import { amountOf } from '../../payment/tenders';
import { printNotas } from '../../preorder/papers/printNotas';
import { SHARED_METHODS } from '../../preorder/pickup/sharedMethods';
import { type OrderedDeposit, PayCodes } from '../../preorder/visit/PayCodes';
import { type SentVisit, sendVisit } from '../../preorder/visit/sendVisit';
import { getVisit } from '../../preorder/visit/visitOf';
import { type VisitWrite, visitWriteOf } from '../../preorder/visit/visitWrite';
import { whoOrders } from '../../preorder/visit/whoOrders';
import { getStaffSession } from '../../session/staffSession';
import { openView } from '../../shell/currentView';
import { printedBusinessName } from '../../shell/printedBusinessName';
import { assertShiftOpenForMoney } from '../../shift/noShiftGuard';
import { useHoldCloseSummary } from '../../shift/ShiftContext';
import { saidNumber } from '../../titipan/board/goodsWords';
import { cfdCartBody } from '../cfdCartBody';
import { discountApprovalTerms } from '../discount/discountApproval';
import { closeSheet, openSheet } from '../sheets';
import { type DueBill, readDueBill, readRules } from './dueBill';
import { paidCart } from './paidCart';
import { receiptOfVisit } from './receiptOfVisit';
import { refreshAfterSale } from './refreshAfterSale';
import { resetCartAfterPay } from './resetCartAfterPay';

/** Each order has a code of its own, so goods that go home at once are paid in another way. */
const WITH_CODES = [...SHARED_METHODS, 'qris_dynamic'];

/** What one press has made is sent again by the next, for as long as nobody knows what became of it. */
interface Press {
  key: string;
  write: VisitWrite;
}
let press: Press | undefined;

/** Takes one payment for what goes home now and what is ordered ahead. */
export function VisitPaySheet({ bill }: { bill: DueBill }) {
  const t = useT();
  const toast = useToast();
  const locale = langToLocale(useCurrentLang());
  const [ways, setWays] = useState<Ways>(IN_CASH);
  const [ordered, setOrdered] = useState<readonly OrderedDeposit[]>();
  const [isAsking, setAsking] = useState(false);
  const [codeId] = useState(newClientEventId);
  useHoldCloseSummary(true);
  const { cart, outlet } = bill;
  const visit = getVisit(cart)!;
  const settings = peekTitipanSettings(outlet.id);
  const planFor = (ways: Ways) =>
    planVisitPayment({
      sale: visit.sale?.bill ?? null,
      parts: visit.figures.parts,
      settings,
      ...ways,
      bills: visit.ahead.map((part) => part.bill),
      rounding: momentRounding(outlet),
    });
  const onMethods = useCallback(
    (methods: readonly string[], parts: readonly Tender[]) => setWays(waysOf(methods.at(-1)!, parts)),
    [],
  );
  const { name } = whoOrders(cart);

  const send = async (tenders: readonly Tender[]): Promise<SentVisit> => {
    const key = JSON.stringify([cart.epoch, cart.order, cart.ahead, tenders]);
    if (press?.key !== key) {
      const terms = discountApprovalTerms(cart);
      const last = tenders.at(-1)!;
      const plan = planFor(waysOf(last.method, tenders.slice(0, -1)));
      const write = await visitWriteOf({ cart, visit, plan, tenders, outlet, settings, terms });
      const byCode = last.method === 'qris_dynamic';
      press = { key, write: byCode ? withoutDeposits(write) : write };
    }
    try {
      const sent = await sendVisit(press.write);
      press = undefined;
      return sent;
    } catch (error) {
      if (isRefusal(error)) press = undefined;
      throw error;
    }
  };

  /** Another price or tax than the customer has heard: they hear the new sum before anybody takes it. */
  const tellChange = async (error: unknown): Promise<never> => {
    if (!isTabDriftError(error)) throw error;
    await readRules();
    const changed = await readDueBill();
    if (!changed) throw error;
    openSheet({ kind: 'pay', bill: { ...changed, payment: bill.payment } });
    const amount = fmtIDR(getVisit(changed.cart)?.figures.paidNow ?? changed.due);
    throw new DisplayError(t('paysheet.billChangedTpl', { amount }));
  };

  /** Answers what was refused, and why. */
  const settle = (sent: SentVisit): string => {
    drawCartLater();
    resetCartAfterPay(cart);
    refreshAfterSale();
    paidCart.set(cart.epoch);
    const words = sent.ahead.flatMap(({ refused, row, write, unbooked }) => {
      if (!refused) return [];
      const about = { goods: write.title, why: translateApiError(refused, t, 'titipanHandover.failed') };
      const key = row
        ? 'preorderVisit.noDeposit'
        : // Cash goes back with the change.
          unbooked.every(({ paymentMethod }) => paymentMethod === 'cash')
          ? 'preorderVisit.notOrdered'
          : 'preorderVisit.refused';
      return t(key, about);
    });
    return words.join(' ');
  };
  const tellRefused = (refused: string) => {
    if (refused) toast.show(refused, { tone: 'danger', ms: 12_000, wrap: true });
  };
  const print = (rows: readonly TitipanRow[]) => {
    if (printsByItself()) void printNotas(rows, { outlet, settings });
  };
  const finish = (sent: SentVisit): string => {
    print(sent.ahead.flatMap(({ row }) => row ?? []));
    return settle(sent);
  };

  /** The sheet that waits for the code makes room for those of the orders, or begins anew. */
  const askForCodes = () => {
    assertShiftOpenForMoney();
    setAsking(true);
    return new Promise<never>(() => {});
  };
  /** By code, everything is ordered first, and then paid one by one. */
  const orderForCodes = useOneAtATime(async () => {
    const { parts, total } = planFor(waysOf('qris_dynamic', []));
    try {
      const sent = await send([{ method: 'qris_dynamic', amount: total }]).catch(tellChange);
      tellRefused(settle(sent));
      const ordered = sent.ahead.flatMap(({ row }, at) => (row ? { row, amount: parts[at]! } : []));
      // The papers say what has been paid, so they wait for the codes.
      if (!sent.isQueued && ordered.some(({ amount }) => amount > 0)) return setOrdered(ordered);
      print(ordered.map(({ row }) => row));
      if (sent.isQueued) toast.show(t('preorderVisit.codesLater'), { tone: 'warn', wrap: true });
      closeSheet();
    } catch (error) {
      toast.show(translateApiError(error, t, 'titipanHandover.failed'), { tone: 'danger', wrap: true });
      setAsking(false);
    }
  });

  const pay = async (tenders: readonly Tender[]): Promise<PaidResult> => {
    assertShiftOpenForMoney();
    const sent = await send(tenders).catch(tellChange);
    const notas = sent.ahead.flatMap(({ row }) => (row ? saidNumber(row) : []));
    const { sale } = sent;
    const saleNumber = sale && (sale.kind === 'answered' ? sale.orderNumber : sale.localReceiptNumber);
    const number = [saleNumber, ...notas].filter(Boolean).join(', ');
    const about = {
      tenantName: printedBusinessName(outlet.name),
      cashierName: getStaffSession()?.staffName ?? '',
      receiptNumber: number,
    };
    const receipt = receiptOfVisit({ visit, sent, tenders, outlet, name }, about, { t, locale });
    // Beside the change, which is another than everybody expects.
    const note = finish(sent);
    // Whoever handed over cash for something that was refused gets that back, too.
    const refused = sent.ahead.flatMap(({ unbooked }) =>
      unbooked.filter(({ paymentMethod }) => paymentMethod === 'cash'),
    );
    const rows = sent.ahead.flatMap(({ row }) => row ?? []);
    const more = {
      receipt,
      isShare: true,
      handBack: addAmounts(refused.map(({ amountMinor }) => amountMinor)),
      ...(note && { note }),
      isPart: rows.some(({ balance_minor }) => balance_minor > 0),
      printMore: () => printNotas(rows, { outlet, settings }),
    };
    const orderId = sale?.orderId ?? sent.ahead.find(({ row }) => row)!.row!.order_id;
    return sent.isQueued
      ? {
          kind: 'queued',
          orderId,
          localReceiptNumber: number,
          ...more,
          sentAs: sent.lastId,
          late: Promise.resolve(null),
        }
      : { kind: 'answered', orderId, orderNumber: number, ...more };
  };

  const { total } = planFor(ways);
  const { rest: later } = visit.figures;
  const paper = useCallback(
    (open: number, locale: string) =>
      cfdCartBody(cart, bill.totals, { open, paid: total - open, later }, locale),
    [cart, bill.totals, total, later],
  );
  /** What the sum is made of, and what is left for the day on which each thing is fetched. */
  const payRows = (): DueRow[] => {
    const { parts, paidNow } = visit.figures;
    return [
      ...(visit.sale ? [{ label: t('preorderVisit.taken'), amount: visit.sale.bill }] : []),
      ...visit.ahead.map(({ title, bill }, at) => ({
        label: title,
        amount: parts[at]!,
        ...(bill > parts[at]! && {
          detail: t('preorderVisit.later', { amount: fmtNum(bill - parts[at]!) }),
        }),
      })),
      ...(total === paidNow ? [] : [{ label: t('totals.rounding'), amount: total - paidNow }]),
    ];
  };
  if (ordered)
    return (
      <PayCodes
        ordered={ordered}
        onDone={(rows, unpaid) => {
          print(rows);
          closeSheet();
          if (unpaid === 0) return;
          const about = { notas: rows.map(saidNumber).join(', '), amount: fmtIDR(unpaid) };
          toast.show(t('preorderVisit.codesLeft', about), {
            tone: 'warn',
            ms: 12_000,
            wrap: true,
            action: { label: t('preorderVisit.seeOrders'), onPress: () => openView('preorder') },
          });
        }}
      />
    );
  if (isAsking)
    return (
      <ModalSheet
        open
        title={t('preorderVisit.codes')}
        onClose={() => setAsking(false)}
        footer={<PrimaryCta label={t('preorderVisit.codesGo')} onPress={orderForCodes} style={styles.go} />}
      >
        <Text style={styles.text}>{t('preorderVisit.codesWhy')}</Text>
      </ModalSheet>
    );
  if (total === 0) return <OrderOnly send={send} onSent={(sent) => tellRefused(finish(sent))} />;
  return (
    <PaymentSheet
      due={total}
      title={name}
      facts={payRows()}
      paper={paper}
      about={bill.payment}
      {...(visit.sale
        ? { methods: SHARED_METHODS }
        : { methods: WITH_CODES, billId: codeId, makeCode: askForCodes })}
      nextLabel={t('shop.nextCustomer')}
      onMethods={onMethods}
      onPay={pay}
      onClose={closeSheet}
      onDone={closeSheet}
    />
  );
}

/** Only the cash of it is rounded. */
type Ways = { isCash: boolean; nonCash: number };
const IN_CASH: Ways = { isCash: true, nonCash: 0 };
const waysOf = (last: string, before: readonly Tender[]): Ways => ({
  isCash: last === 'cash',
  nonCash: amountOf(before.filter(({ method }) => method !== 'cash')),
});

const withoutDeposits = (visit: VisitWrite): VisitWrite => ({
  ...visit,
  ahead: visit.ahead.map(({ deposits: _, ...ordered }) => ordered),
});

const NOTHING: Tender = { method: 'cash', amount: 0 };

/** Nothing is paid before the goods are there. */
function OrderOnly(props: {
  send: (tenders: readonly Tender[]) => Promise<SentVisit>;
  onSent: (sent: SentVisit) => void;
}) {
  const t = useT();
  const toast = useToast();
  const isSent = useRef(false);
  // biome-ignore lint/correctness/useExhaustiveDependencies: one order, however often it is drawn.
  useEffect(() => {
    if (isSent.current) return;
    isSent.current = true;
    props
      .send([NOTHING])
      .then((sent) => {
        props.onSent(sent);
        const notas = sent.ahead.flatMap(({ row }) => (row ? saidNumber(row) : [])).join(', ');
        toast.show(t('preorderVisit.ordered', { notas }), { tone: 'success', wrap: true });
      })
      .catch((error) =>
        toast.show(translateApiError(error, t, 'titipanHandover.failed'), { tone: 'danger', wrap: true }),
      )
      .finally(closeSheet);
  }, []);
  return <LargeSheet label={t('preorderVisit.title')} onClose={undefined} isGone />;
}

function momentRounding({ rounding_strategy }: DueBill['outlet']): MomentRounding {
  const cash = tenantCashRounding(pairedTenantOf(getCachedMeAccess(), getPairing()?.tenantId));
  return {
    outlet: rounding_strategy ?? 'none',
    cashStep: cash?.step ?? 0,
    cashDirection: cash?.direction ?? 'nearest',
  };
}

const styles = StyleSheet.create({ go: { flex: 1 }, text: { fontSize: 15, lineHeight: 21 } });
