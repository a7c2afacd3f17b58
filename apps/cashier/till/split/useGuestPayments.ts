import { computeCartTotals, type TaxContext } from '@meradin/domain/bill/cartTotals';
import { addAmounts } from '@meradin/domain/money/amounts';
import type { SplitWireLine } from '@meradin/wire/bills/billSplits';
import type { Tender } from '@meradin/wire/bills/bills';
import { joinForPayment } from '../../api/bills/payTogether';
import {
  billEndIn,
  findActiveTab,
  latestActiveTab,
  refreshActiveTabs,
  whatBecameOf,
} from '../../api/bills/tabsCache';
import type { ActiveTab } from '../../api/bills/tabsView';
import { ApiError, DisplayError } from '../../api/http/apiError';
import { apiErrorCode } from '../../api/http/errors';
import { resolveOrderId } from '../../api/outbox/ids/serverIds';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import { fetchOrderLiveCharge } from '../../api/payment/qris';
import { isTabDriftError } from '../../api/write/refusal';
import { billEndText } from '../../bills/billEndText';
import { followBill } from '../../bills/followBill';
import { pickPromoName } from '../../cart/billPromotions';
import { changeCart, getCart } from '../../cart/cartStore';
import { leftToPay } from '../../cart/leftToPay';
import { payable } from '../../cart/payable';
import { getTotals } from '../../cart/useTotals';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { currentLocale } from '../../i18n/translate';
import { fmtIDR } from '../../kit/format/money';
import { useToast } from '../../kit/toast/useToast';
import type { PaymentSheetProps } from '../../payment/PaymentSheet';
import type { PaidResult } from '../../payment/paidSale';
import { clearQrisCharge } from '../../payment/qris/savedCharge';
import type { PaymentExtras } from '../../payment/wantedPayment';
import { useSession } from '../../session/SessionContext';
import { printedBusinessName } from '../../shell/printedBusinessName';
import { assertShiftOpenForMoney } from '../../shift/noShiftGuard';
import type { PaidCart } from '../../submit/saleBody';
import { submitSale, uncertainSale } from '../../submit/submitSale';
import { cfdCartBody } from '../cfdCartBody';
import { confirmPromotions } from '../discount/confirmPromotions';
import { discountApprovalTerms } from '../discount/discountApproval';
import { type DueBill, readBill, readRules } from '../pay/dueBill';
import { isByCode } from '../pay/isByCode';
import { receiptOf } from '../pay/receiptOf';
import { refreshAfterSale } from '../pay/refreshAfterSale';
import { useTellKitchenWaits } from '../pay/useTellKitchenWaits';
import { evenShares, setPeople } from './evenShares';
import { guestCart, planSplitPayment, priceGuest } from './guestCart';
import { payEvenShare } from './payEvenShare';

/** What one of several guests pays of a bill that stays open. */
export interface GuestPayment {
  due: number;
  /** Has come by their code already. */
  arrived?: number;
  /** Of what they had. */
  paper?: PaymentSheetProps['paper'];
  takesVoucher?: boolean;
  /** Some offers are for one way to pay: what this guest pays then; null where that changes nothing. */
  onMethods?: (methods: readonly string[]) => GuestPayment | null;
  onPay: (tenders: readonly Tender[], extras: PaymentExtras) => Promise<PaidResult>;
}

interface ItemsPayment extends GuestPayment {
  /** `isAnew`: the same sum was refused a moment ago, by what the bill or its taxes were then. */
  onPay: (tenders: readonly Tender[], extras: PaymentExtras, isAnew?: boolean) => Promise<PaidResult>;
}

/** Taxes and discounts are the whole bill's; a part of its total has none of its own. */
const UNTAXED: TaxContext = {
  rulesForLine: () => undefined,
  inclusiveForLine: () => false,
  stackingMode: 'parallel',
};

export function useGuestPayments() {
  const t = useT();
  const toast = useToast();
  const tellKitchenWaits = useTellKitchenWaits();
  const { staffName } = useSession().session;
  const locale = useLocale();

  const receipt = (sale: PaidCart, receiptNumber: string) =>
    receiptOf(sale, {
      tenantName: printedBusinessName(sale.outlet.name),
      cashierName: staffName,
      receiptNumber,
    });

  /** An even share, which the bill counts as paid ahead. `onChanged`: it has to be shared anew before anybody pays. */
  const ofShare = (
    bill: DueBill,
    share: number,
    about: { payNo: number; peopleLeft: number; arrived: number; onChanged: () => void },
  ): GuestPayment => {
    const { payNo, peopleLeft, arrived, onChanged } = about;
    const { cart } = bill;
    const orderId = cart.orderId!;
    const take = payEvenShare(bill, t);
    const line = { id: 'share', name: t('split.shareOfTpl', { n: payNo }), qty: 1, price: share };
    const flat = computeCartTotals([line], UNTAXED);
    const onMethods = (methods: readonly string[]): GuestPayment | null => {
      const before = cart.payBy?.map(({ method }) => method);
      if (cart.promotions.length === 0 || String(before) === String(methods)) return null;
      // Each pays some of the bill, and the tip is nobody's alone.
      const so = { ...cart, payBy: methods.map((method) => ({ method, amount: bill.totals.totalRounded })) };
      const totals = getTotals(so);
      const due = leftToPay(so, totals, undefined) + arrived;
      const [next = due] = evenShares(due, peopleLeft + 1, totals.roundingStep);
      if (next > share) {
        const name = pickPromoName(cart.promotions[0]!.definition, currentLocale());
        const said = { name, amount: fmtIDR(next) };
        toast.show(t('promo.methodTpl', said), { tone: 'warn', wrap: true });
      }
      return ofShare({ ...bill, cart: so, totals, due }, next, about);
    };
    const onPay = async (tenders: readonly Tender[]): Promise<PaidResult> => {
      const sentAs = await take(tenders).catch(async (error) => {
        // What came by code or in several parts would be forgotten with the sheet.
        const isKept = tenders.length > 1 || isByCode(tenders);
        if (apiErrorCode(error) === 'promo_changed' && !isKept) {
          await readBill();
          await confirmPromotions();
          toast.show(t('error.code.promoChanged'), { tone: 'warn', wrap: true });
          onChanged();
        } else if (arrived > 0 && apiErrorCode(error) === 'qris_not_settled') {
          // Another till was quicker to book it.
          await readBill();
          clearQrisCharge(resolveOrderId(orderId));
          setPeople(orderId, peopleLeft, payNo);
          toast.show(t('order.partPaidTpl', { amount: fmtIDR(arrived) }));
          onChanged();
        }
        throw error;
      });
      setPeople(orderId, peopleLeft, payNo);
      refreshAfterSale();
      const orderNumber = `${cart.orderNumber ?? ''}/${payNo}`;
      const paid = { ...bill, cart: { ...cart, order: [line], paidToDate: 0 }, totals: flat, tenders };
      const about = { orderId, isShare: true, receipt: receipt(paid, orderNumber) };
      return sentAs === null
        ? { kind: 'answered', orderNumber, ...about }
        : {
            kind: 'queued',
            localReceiptNumber: orderNumber,
            sentAs,
            late: Promise.resolve(null),
            ...about,
          };
    };
    return { due: share, arrived, onPay, onMethods };
  };

  /**
   * For what they had: it becomes a bill of its own. `onChanged` hears of the same payment with another sum, or that
   * nobody has to take it any more.
   */
  const ofItems = (
    due: DueBill,
    bill: ActiveTab,
    lines: SplitWireLine[],
    onChanged: (payment: GuestPayment | undefined) => void,
  ): ItemsPayment => {
    const { outlet } = due;
    const priced = priceGuest(due.cart, bill, lines, locale);
    // Made once: a repeated press is the same payment.
    const plan = planSplitPayment(bill, lines);
    const cart = guestCart(due.cart, priced, plan);
    const { totals } = priced;

    /** The till knows already that another one has taken a part or changed the bill, and the server may say so too late. */
    const hasChanged = (): boolean => {
      const now = findActiveTab(bill.id);
      if (!now || now.updated_at <= bill.updated_at || uncertainSale(due.cart)) return false;
      const live = payable(getCart());
      return (
        !hasAll(now, lines) ||
        priceGuest(live, now, lines, locale).totals.totalRounded !== totals.totalRounded
      );
    };
    /** By the bill and the taxes of now. The guest hears a new sum before anybody takes it; the old one they know. */
    const payAnew: GuestPayment['onPay'] = async (tenders, extras) => {
      // They may have joined others.
      const now = (await latestActiveTab(bill.id)) ?? (await whatBecameOf(bill.id).catch(() => null));
      const byCode = addAmounts(tenders.filter((one) => isByCode([one])).map(({ amount }) => amount));
      if (!now || typeof now === 'string') {
        const what = billEndText(t, now);
        // Nothing is left that it could be for.
        throw new DisplayError(byCode > 0 ? t('qris.goesBackTpl', { what, amount: fmtIDR(byCode) }) : what);
      }
      changeCart((each) => followBill(each, now, locale));
      const live = payable(getCart());
      const about = { cart: live, totals: getTotals(live), outlet: getTillOutlet() ?? outlet };
      const isThere = hasAll(now, lines);
      // An offer is for the whole bill: no part of it has a price of its own.
      const canPay = isThere && live.promotions.length === 0;
      const next = canPay && ofItems({ ...due, ...about }, now, lines, onChanged);
      if (next && next.due === totals.totalRounded) return next.onPay(tenders, extras, true);
      if (byCode > 0 && next && (await isSpent(now.id))) {
        onChanged(next);
        throw new ApiError('another guest has paid the code', 422, { error: 'qris_not_settled' });
      }
      if (byCode > 0) {
        // It has come for the bill of all, where the rest is asked for: this guest owes nothing more. The till may not have
        // heard of it yet.
        const said = t('qris.partPaidTpl', { amount: fmtIDR(Math.max(live.qrisArrived, byCode)) });
        toast.show(said, { tone: 'warn', wrap: true });
        onChanged(undefined);
        throw new DisplayError(said);
      }
      if (!next) throw new DisplayError(t(isThere ? 'promo.splitItems' : 'error.code.splitLineNotFound'));
      onChanged(next);
      throw new DisplayError(t('split.changedTpl', { amount: fmtIDR(next.due) }));
    };

    const onPay: ItemsPayment['onPay'] = async (tenders, extras, isAnew = false) => {
      assertShiftOpenForMoney();
      await joinForPayment(bill.id);
      if (hasChanged()) return payAnew(tenders, extras);
      const terms = { ...discountApprovalTerms(cart), split: plan.split, voucher_code: extras.voucherCode };
      const sale = { cart, totals, tenders, outlet, terms };
      const result = await submitSale(sale).catch(async (error) => {
        if (!(isTabDriftError(error) || billEndIn(error)) || isAnew) throw error;
        await readRules();
        return null;
      });
      if (!result) return payAnew(tenders, extras);
      tellKitchenWaits(cart, outlet, result);
      refreshAfterSale();
      // The next guest picks from what the server has then: it names the parts of a dish.
      const isBooked = result.kind === 'queued' ? result.late : Promise.resolve();
      void isBooked.then(() => refreshActiveTabs(outlet.id));
      const number = result.kind === 'answered' ? result.orderNumber : result.localReceiptNumber;
      return { ...result, receipt: receipt(sale, number) };
    };
    return {
      due: totals.totalRounded,
      paper: (open, locale) => cfdCartBody(cart, totals, { open }, locale),
      takesVoucher: true,
      onPay,
    };
  };

  return { ofShare, ofItems };
}

/** Two tills may have shown one code, and the bill has the money of its other guest already. */
const isSpent = (billId: string): Promise<boolean> =>
  fetchOrderLiveCharge(billId).then(
    ({ status }) => status !== 'settled',
    (error) => apiErrorCode(error) === 'no_live_charge',
  );

/** Whether all that a guest has picked is still on the bill. */
const hasAll = ({ lines }: ActiveTab, wanted: readonly SplitWireLine[]): boolean =>
  wanted.every(({ order_item_id, units }) =>
    lines.some(
      ({ id, quantity, kitchen_state }) =>
        id === order_item_id && kitchen_state !== 'cancelled' && units <= Number(quantity),
    ),
  );
