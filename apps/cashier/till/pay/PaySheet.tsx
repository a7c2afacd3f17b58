import { lineGross } from '@meradin/domain/bill/billLine';
import { addAmounts } from '@meradin/domain/money/amounts';
import type { Tender } from '@meradin/wire/bills/bills';
import { useRef, useState } from 'react';
import { whatBecameOf } from '../../api/bills/tabsCache';
import { ApiError, DisplayError } from '../../api/http/apiError';
import { apiErrorCode } from '../../api/http/errors';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import { isTabDriftError } from '../../api/write/refusal';
import { billEndText } from '../../bills/billEndText';
import type { Cart } from '../../cart/cart';
import { getCart } from '../../cart/cartStore';
import { payable } from '../../cart/payable';
import { totalsOfPart } from '../../cart/useTotals';
import { useT } from '../../i18n/I18nProvider';
import { fmtIDR } from '../../kit/format/money';
import { useToast } from '../../kit/toast/useToast';
import { PLATFORM_NAME, platformRef, refShort } from '../../order/salesPlatform';
import { goOnPaying } from '../../payment/begunPayments';
import { PaymentSheet } from '../../payment/PaymentSheet';
import type { PaidResult } from '../../payment/paidSale';
import type { PaymentExtras } from '../../payment/wantedPayment';
import { isKitchenConnected } from '../../printer/kitchenConnected';
import { billsBeside } from '../../rental/bill/billsBeside';
import { useHoldCloseSummary } from '../../shift/ShiftContext';
import { parkedLineSummary } from '../../submit/parkedOrders';
import { leaveUncertain, uncertainSale } from '../../submit/submitSale';
import { dropPromotions } from '../discount/confirmPromotions';
import { leaveTill } from '../order/wayBack';
import { MemberSheet } from '../place/MemberSheet';
import { closeSheet, openSheet } from '../sheets';
import { type DueBill, readDueBill, readRules } from './dueBill';
import { isByCode } from './isByCode';
import { numberSale, showSale } from './lastSale';
import { PlatformPaySheet } from './PlatformPaySheet';
import { refreshAfterSale } from './refreshAfterSale';
import { resetCartAfterPay } from './resetCartAfterPay';
import { useBookHandedOver } from './useBookHandedOver';
import { useCartPayment } from './useCartPayment';
import { useClosedElsewhere } from './useClosedElsewhere';
import { useLateOffer } from './useLateOffer';
import { useOtherBillsNotice } from './useOtherBillsNotice';
import { useOwnerAtPayment } from './useOwnerAtPayment';
import { usePartyOwes } from './usePartyOwes';
import { useTellKitchenWaits } from './useTellKitchenWaits';
import { useTellStopped } from './useTellStopped';

/** What a guest hears, by why the server wouldn't take the old sum. Mostly another till has added something. */
const CHANGED: Record<string, string | undefined> = {
  promo_changed: 'promo.changedTpl',
  bill_charges_differ: 'paysheet.rulesChangedTpl',
  discount_differs: 'paysheet.discountChangedTpl',
};

/** The till has heard of other taxes since the guest was told the sum. */
const hasOtherCharges = ({ cart, totals, outlet }: DueBill): boolean =>
  getTillOutlet() !== outlet &&
  !uncertainSale(cart) &&
  totalsOfPart(cart).totalRounded !== totals.totalRounded;

/** What another till has changed of the bill since its guests were told the sum. */
function whatChanged({ cart }: DueBill): string | undefined {
  const live = getCart();
  if (cart.orderId === null || live.epoch !== cart.epoch || uncertainSale(cart)) return undefined;
  const now = payable(live);
  // The parts of a dish may be a rupiah apart once the server has cut it.
  const isOther = Math.abs(orderedOn(now) - orderedOn(cart)) > now.order.length;
  if (isOther || now.paidToDate !== cart.paidToDate) return 'line_totals_mismatch';
  return !cart.platform && offOf(now) !== offOf(cart) ? 'discount_differs' : undefined;
}

const orderedOn = ({ order }: Cart): number => addAmounts(order.map(lineGross));

const offOf = ({ discount, promotions }: Cart): string =>
  JSON.stringify([discount?.amount ?? 0, promotions.map(({ id }) => id)]);

const whyRefusedHere = (bill: DueBill): string | undefined =>
  whatChanged(bill) ?? (hasOtherCharges(bill) ? 'bill_charges_differ' : undefined);

/** As the server would say, but it takes the discount that a till names, and may answer too late for the rest. */
const refusedHere = (error: string) => Promise.reject(new ApiError(`pay: ${error}`, 422, { error }));

interface PaySheetProps {
  bill: DueBill;
  /** How it was paid when nobody learned what became of that. */
  uncertain?: readonly Tender[];
}

/** Takes the payment of the order before the cashier, and knows what else a café does with it. */
export function PaySheet({ bill, uncertain }: PaySheetProps) {
  const t = useT();
  const toast = useToast();
  const tellOtherBills = useOtherBillsNotice();
  const tellStopped = useTellStopped();
  const tellKitchenWaits = useTellKitchenWaits();
  const [isPicking, setPicking] = useState(false);
  const owner = useOwnerAtPayment(bill);
  // Another till may close the shift while this one still counts the change.
  useHoldCloseSummary(true);
  /** The kitchen got the order with the payment. */
  const isCooking = useRef(false);
  useClosedElsewhere(bill.cart);
  const owesElsewhere = usePartyOwes(bill.outlet.id);
  const [beside] = uncertain ? [] : billsBeside(bill.cart.orderId);
  const apart = beside && t('tableBills.otherOpenTpl', { code: beside.table_code ?? '', n: 1 });
  const payment = useCartPayment(bill, {
    onBill: (changed) => openSheet({ kind: 'pay', bill: changed }),
    onPickCustomer: () => {
      owner.begin();
      setPicking(true);
    },
  });

  const bookHandedOver = useBookHandedOver();
  const leave = () => {
    closeSheet();
    void bookHandedOver(bill);
    tellStopped(bill.cart.orderId);
  };
  const offer = useLateOffer(bill, leave);
  const payInPart = async (amount: number) => {
    const left = await bookHandedOver(bill);
    if (left) openSheet({ kind: 'deposit', bill: left, amount });
  };
  const split = async () => {
    await bookHandedOver(bill);
    openSheet({ kind: 'split' });
  };

  const pay = async (tenders: readonly Tender[], extras: PaymentExtras): Promise<PaidResult> => {
    const why = isByCode(tenders) ? undefined : whyRefusedHere(bill);
    const result = await (why ? refusedHere(why) : payment.onPay(tenders, extras)).catch((error) =>
      goOnIfChanged(error, tenders, (as) => payment.onPay(tenders, extras, as)),
    );
    isCooking.current = result.kind === 'answered' && result.kitchenPrintOwner !== undefined;
    tellKitchenWaits(bill.cart, bill.outlet, result);
    return result;
  };

  const tellKitchenKnows = () => {
    const { orderType, table } = bill.cart;
    if (!isCooking.current || orderType !== 'dinein' || !isKitchenConnected(bill.outlet)) return;
    const tableLabel = table ? ` (${t('sellCart.tableTpl', { code: table.code })})` : '';
    toast.show(t('toast.kitchenDispatched', { tableLabel }), { tone: 'success', kind: 'news' });
  };

  /**
   * Another till has added to the bill, or a price or a tax has changed: the guest hears the new sum before anybody
   * takes it. Where it is the old one there is nothing to hear.
   */
  const goOnIfChanged = async (
    error: unknown,
    tenders: readonly Tender[],
    payAs: (changed: DueBill) => Promise<PaidResult>,
  ): Promise<PaidResult> => {
    const code = apiErrorCode(error);
    const isOffer = code === 'promo_changed';
    const hasArrived = code === 'qris_money_waits';
    const isOtherwiseCharged = code === 'bill_charges_differ' || code === 'discount_differs';
    if (!isOffer && !hasArrived && !isOtherwiseCharged && !isTabDriftError(error)) throw error;
    if (isOffer) dropPromotions();
    await readRules();
    const changed = await readDueBill();
    if (!changed) {
      const { orderId } = bill.cart;
      const end = orderId ? await whatBecameOf(orderId).catch(() => null) : null;
      throw new DisplayError(billEndText(t, end));
    }
    if (isOtherwiseCharged && changed.due === bill.due && changed.due > 0)
      return payAs({ ...changed, payment: bill.payment });
    // What the guest has handed over stays typed; money that came by code becomes the first part of a new payment.
    const byCode = hasArrived || isByCode(tenders);
    if (!byCode) goOnPaying(changed.payment, bill.payment);
    openSheet({ kind: 'pay', bill: byCode ? changed : { ...changed, payment: bill.payment } });
    if (hasArrived)
      throw new DisplayError(t('qris.partPaidTpl', { amount: fmtIDR(changed.cart.qrisArrived) }));
    const isPaidAhead = changed.due === 0 && changed.cart.paidToDate > 0;
    const text = isPaidAhead && !isOffer ? 'paidAhead.changed' : CHANGED[code ?? ''];
    // Somebody else has cancelled something, or one of the guests has paid a part.
    const other = changed.due < bill.due ? 'paysheet.billLessTpl' : 'paysheet.billChangedTpl';
    throw new DisplayError(t(text ?? other, { amount: fmtIDR(changed.due) }));
  };

  /** Tapped after "pay", so it is in nobody's payment. */
  const tellRest = () => {
    const { order } = getCart();
    if (order.length > 0)
      toast.show(t('toast.notPaidYetTpl', { what: parkedLineSummary(order, t) }), {
        tone: 'warn',
        ms: 7000,
        wrap: true,
      });
  };

  const end = () => {
    tellKitchenKnows();
    tellOtherBills(bill.cart);
    tellRest();
    closeSheet();
  };

  const { platform, platformOrder, customerName } = bill.cart;
  if (platform) {
    const record = async () => {
      await pay(uncertain ?? [{ method: platform, amount: bill.due }], {});
      toast.show(t('ojol.toast.back', { platform: PLATFORM_NAME[platform] }), { tone: 'success' });
      end();
      leaveTill(bill.cart.orderId);
    };
    return (
      <PlatformPaySheet
        platform={platform}
        amount={bill.due}
        orderLabel={[refShort(platformRef(platform, platformOrder)), customerName]
          .filter(Boolean)
          .join(' · ')}
        onConfirm={record}
        onClose={closeSheet}
      />
    );
  }

  return (
    <>
      <PaymentSheet
        {...payment}
        notice={payment.handBack ? owesElsewhere(bill.cart) : apart}
        onDeposit={bill.cart.orderId ? payInPart : undefined}
        onSplitBill={bill.cart.orderId ? split : undefined}
        uncertain={uncertain}
        onLeave={async () => {
          await leaveUncertain(bill.cart);
          resetCartAfterPay(bill.cart);
          refreshAfterSale();
          closeSheet();
        }}
        onPay={pay}
        offer={offer}
        onClose={leave}
        onPaid={(sale, labelOf) => showSale(bill, sale, labelOf)}
        onBooked={(sale) => numberSale(bill, sale)}
        onDone={end}
      />
      {isPicking && (
        <MemberSheet
          onClose={() => {
            setPicking(false);
            owner.ask();
          }}
        />
      )}
      {owner.question}
    </>
  );
}
