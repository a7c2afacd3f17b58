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
import { fmtIDR } from '../../kit/format/money';
import { useOneAtATime } from '../../kit/load/oneAtATime';
import { LargeSheet } from '../../kit/modal/LargeSheet';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Text } from '../../kit/text/Text';
import { useToast } from '../../kit/toast/useToast';
import { printsByItself } from '../../payment/afterPayment';
import { PaymentSheet } from '../../payment/PaymentSheet';
import type { PaidResult } from '../../payment/paidSale';
import { printNotas } from '../../preorder/papers/printNotas';
import { SHARED_METHODS } from '../../preorder/pickup/sharedMethods';
import { type OrderedDeposit, PayCodes } from '../../preorder/visit/PayCodes';
import { type SentVisit, sendVisit } from '../../preorder/visit/sendVisit';
import { getVisit } from '../../preorder/visit/visitOf';
import { type VisitWrite, visitWriteOf } from '../../preorder/visit/visitWrite';
import { whoOrders } from '../../preorder/visit/whoOrders';
import { getStaffSession } from '../../session/staffSession';
import { printedBusinessName } from '../../shell/printedBusinessName';
import { assertShiftOpenForMoney } from '../../shift/noShiftGuard';
import { useHoldCloseSummary } from '../../shift/ShiftContext';
import { saidNumber } from '../../titipan/board/goodsWords';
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
  const [isCash, setCash] = useState(true);
  const [ordered, setOrdered] = useState<readonly OrderedDeposit[]>();
  const [isAsking, setAsking] = useState(false);
  const [codeId] = useState(newClientEventId);
  useHoldCloseSummary(true);
  const { cart, outlet } = bill;
  const visit = getVisit(cart)!;
  const settings = peekTitipanSettings(outlet.id);
  const planFor = (isCash: boolean) =>
    planVisitPayment({
      ...{ sale: visit.sale?.bill ?? null, parts: visit.figures.parts, settings, isCash },
      bills: visit.ahead.map((part) => part.bill),
      rounding: momentRounding(outlet),
    });
  const onMethods = useCallback((methods: readonly string[]) => setCash(methods[0] === 'cash'), []);
  const { name } = whoOrders(cart);

  const send = async (tender: Tender): Promise<SentVisit> => {
    const key = JSON.stringify([cart.epoch, cart.order, cart.ahead, tender]);
    if (press?.key !== key) {
      const terms = discountApprovalTerms(cart);
      const plan = planFor(tender.method === 'cash');
      const write = await visitWriteOf({ cart, visit, plan, tender, outlet, settings, terms });
      const byCode = tender.method === 'qris_dynamic';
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
  const settle = (sent: SentVisit, isCash = false): string => {
    drawCartLater();
    resetCartAfterPay(cart);
    refreshAfterSale();
    paidCart.set(cart.epoch);
    const words = sent.ahead.flatMap(({ refused, row, write }) => {
      if (!refused) return [];
      const about = { goods: write.title, why: translateApiError(refused, t, 'titipanHandover.failed') };
      const key = row
        ? 'preorderVisit.noDeposit'
        : // Cash goes back with the change.
          isCash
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
  const finish = (sent: SentVisit, isCash = false): string => {
    print(sent.ahead.flatMap(({ row }) => row ?? []));
    return settle(sent, isCash);
  };

  /** The sheet that waits for the code makes room for those of the orders, or begins anew. */
  const askForCodes = () => {
    assertShiftOpenForMoney();
    setAsking(true);
    return new Promise<never>(() => {});
  };
  /** By code, everything is ordered first, and then paid one by one. */
  const orderForCodes = useOneAtATime(async () => {
    const { parts, total } = planFor(false);
    try {
      const sent = await send({ method: 'qris_dynamic', amount: total }).catch(tellChange);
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

  const pay = async (tender: Tender): Promise<PaidResult> => {
    assertShiftOpenForMoney();
    const sent = await send(tender).catch(tellChange);
    const notas = sent.ahead.flatMap(({ row }) => (row ? saidNumber(row) : []));
    const { sale } = sent;
    const saleNumber = sale && (sale.kind === 'answered' ? sale.orderNumber : sale.localReceiptNumber);
    const number = [saleNumber, ...notas].filter(Boolean).join(', ');
    const about = {
      tenantName: printedBusinessName(outlet.name),
      cashierName: getStaffSession()?.staffName ?? '',
      receiptNumber: number,
    };
    const receipt = receiptOfVisit({ visit, sent, tender, outlet, name }, about, { t, locale });
    // Beside the change, which is another than everybody expects.
    const note = finish(sent, tender.method === 'cash');
    // Whoever handed over cash for something that was refused gets that back, too.
    const refused = addAmounts(sent.ahead.map(({ paid, write }) => (write.deposit?.amountMinor ?? 0) - paid));
    const rows = sent.ahead.flatMap(({ row }) => row ?? []);
    const more = {
      ...{ receipt, isShare: true, handBack: tender.method === 'cash' ? refused : 0 },
      ...(note && { note }),
      isPart: rows.some(({ balance_minor }) => balance_minor > 0),
      printMore: () => printNotas(rows, { outlet, settings }),
    };
    const orderId = sale?.orderId ?? sent.ahead.find(({ row }) => row)!.row!.order_id;
    return sent.isQueued
      ? {
          ...{ kind: 'queued', orderId, localReceiptNumber: number, ...more },
          ...{ sentAs: sent.ahead.at(-1)!.write.open.clientEventId, late: Promise.resolve(null) },
        }
      : { kind: 'answered', orderId, orderNumber: number, ...more };
  };

  const { total } = planFor(isCash);
  if (ordered)
    return (
      <PayCodes
        ordered={ordered}
        onDone={(rows) => {
          print(rows);
          closeSheet();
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
      about={bill.payment}
      {...(visit.sale
        ? { methods: SHARED_METHODS }
        : { methods: WITH_CODES, billId: codeId, makeCode: askForCodes })}
      parts={false}
      nextLabel={t('shop.nextCustomer')}
      onMethods={onMethods}
      onPay={async ([tender]) => pay(tender!)}
      onClose={closeSheet}
      onDone={closeSheet}
    />
  );
}

const withoutDeposits = (visit: VisitWrite): VisitWrite => ({
  ...visit,
  ahead: visit.ahead.map(({ deposit: _, ...ordered }) => ordered),
});

const NOTHING: Tender = { method: 'cash', amount: 0 };

/** Nothing is paid before the goods are there. */
function OrderOnly(props: {
  send: (tender: Tender) => Promise<SentVisit>;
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
      .send(NOTHING)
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
