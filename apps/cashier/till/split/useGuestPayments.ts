import { computeCartTotals, type TaxContext } from '@meradin/domain/bill/cartTotals';
import type { SplitWireLine } from '@meradin/wire/bills/billSplits';
import type { Tender } from '@meradin/wire/bills/bills';
import { refreshActiveTabs } from '../../api/bills/tabsCache';
import { pickPromoName } from '../../cart/billPromotions';
import { dueOf, getTotals } from '../../cart/useTotals';
import { useT } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import { currentLang } from '../../i18n/translate';
import { fmtIDR } from '../../kit/format/money';
import { useToast } from '../../kit/toast/useToast';
import type { PaidResult } from '../../payment/paidSale';
import type { PaymentExtras } from '../../payment/useTaking';
import { useSession } from '../../session/SessionContext';
import { printedBusinessName } from '../../shell/printedBusinessName';
import { assertShiftOpenForMoney } from '../../shift/noShiftGuard';
import type { PaidCart } from '../../submit/saleBody';
import { submitSale } from '../../submit/submitSale';
import { discountApprovalTerms } from '../discount/discountApproval';
import type { DueBill } from '../pay/dueBill';
import { receiptOf } from '../pay/receiptOf';
import { refreshAfterSale } from '../pay/refreshAfterSale';
import { useTellKitchenWaits } from '../pay/useTellKitchenWaits';
import { evenShares, setPeople } from './evenShares';
import { guestCart, planSplitPayment } from './guestCart';
import { payEvenShare } from './payEvenShare';
import type { PricedPayment } from './pricePayment';

/** What one of several guests pays of a bill that stays open. */
export interface GuestPayment {
  due: number;
  takesVoucher?: boolean;
  /** Some offers are for one way to pay: what this guest pays then; null where that changes nothing. */
  onMethods?: (methods: readonly string[]) => GuestPayment | null;
  onPay: (tenders: readonly Tender[], extras: PaymentExtras) => Promise<PaidResult>;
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

  const receipt = (sale: PaidCart, receiptNumber: string) =>
    receiptOf(sale, {
      tenantName: printedBusinessName(sale.outlet.name),
      cashierName: staffName,
      receiptNumber,
    });

  /** An even share, which the bill counts as paid ahead. */
  const ofShare = (bill: DueBill, share: number, payNo: number, peopleLeft: number): GuestPayment => {
    const { cart } = bill;
    const orderId = cart.orderId!;
    const take = payEvenShare(bill, t);
    const line = { id: 'share', name: t('split.shareOfTpl', { n: payNo }), qty: 1, price: share };
    const flat = computeCartTotals([line], UNTAXED);
    const onMethods = (methods: readonly string[]): GuestPayment | null => {
      if (cart.promotions.length === 0 || String(cart.payBy) === String(methods)) return null;
      const so = { ...cart, payBy: methods };
      const totals = getTotals(so);
      const due = dueOf(so, totals);
      const [next = due] = evenShares(due, peopleLeft + 1, totals.roundingStep);
      if (next > share) {
        const name = pickPromoName(cart.promotions[0]!.definition, langToLocale(currentLang() ?? 'ID'));
        const said = { name, amount: fmtIDR(next) };
        toast.show(t('promo.methodTpl', said), { tone: 'warn', wrap: true });
      }
      return ofShare({ ...bill, cart: so, totals, due }, next, payNo, peopleLeft);
    };
    const onPay = async (tenders: readonly Tender[]): Promise<PaidResult> => {
      const sentAs = await take(tenders);
      setPeople(orderId, peopleLeft);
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
    return { due: share, onPay, onMethods };
  };

  return {
    ofShare,

    /** For what they had: it becomes a bill of its own. */
    ofItems(bill: DueBill, parentId: string, priced: PricedPayment, lines: SplitWireLine[]): GuestPayment {
      const { outlet } = bill;
      // Made once: a repeated press is the same payment.
      const plan = planSplitPayment(parentId, lines);
      const cart = guestCart(bill.cart, priced, plan);
      const { totals } = priced;
      const onPay: GuestPayment['onPay'] = async (tenders, { voucherCode: voucher_code }) => {
        assertShiftOpenForMoney();
        const terms = { ...discountApprovalTerms(cart), split: plan.split, voucher_code };
        const sale = { cart, totals, tenders, outlet, terms };
        const result = await submitSale(sale);
        tellKitchenWaits(cart, outlet, result);
        refreshAfterSale();
        // The next guest picks from what the server has then: it names the parts of a dish.
        const isBooked = result.kind === 'queued' ? result.late : Promise.resolve();
        void isBooked.then(() => refreshActiveTabs(outlet.id));
        const number = result.kind === 'answered' ? result.orderNumber : result.localReceiptNumber;
        return { ...result, receipt: receipt(sale, number) };
      };
      return { due: totals.totalRounded, takesVoucher: true, onPay };
    },
  };
}
