/*
 * Leads the guests of one bill through paying, one at a time, by switching between two views.
 * While nobody pays it shows the split, evenly or by item. A share or a pick becomes a
 * `GuestPayment` in `paying`, and the payment sheet then takes the place of the split until
 * `paying` is emptied again. The last guest does not go this way: `payRest` hands what is left to
 * the payment of the whole order.
 */
import { useEffect, useMemo, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useActiveTabs } from '../../api/bills/tabs';
import { resolveOrderId } from '../../api/outbox/ids/serverIds';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { isLocalOrderId } from '../../api/write/clientEventId';
import { cartIdentity } from '../../cart/cartIdentity';
import { getCart, useCart } from '../../cart/cartStore';
import { handBackOf } from '../../cart/handBack';
import { leftToPay } from '../../cart/leftToPay';
import { payable } from '../../cart/payable';
import { getTotals, useTotals } from '../../cart/useTotals';
import { useT } from '../../i18n/I18nProvider';
import { SegmentedTabs } from '../../kit/controls/SegmentedTabs';
import { fmtIDR } from '../../kit/format/money';
import { LargeSheet } from '../../kit/modal/LargeSheet';
import { ModalCloseButton } from '../../kit/modal/ModalCloseButton';
import { useLargeSheetSize } from '../../kit/sheet/useLargeSheetSize';
import { MutedText, SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { PaymentSheet } from '../../payment/PaymentSheet';
import { clearQrisCharge } from '../../payment/qris/savedCharge';
import { usePlayingOnBill } from '../../rental/bill/playing';
import { useHoldCloseSummary } from '../../shift/ShiftContext';
import { uncertainSale } from '../../submit/submitSale';
import { useDiscountLimit } from '../discount/useDiscountLimit';
import { useTillActions } from '../order/actions';
import { readDueBill } from '../pay/dueBill';
import { waysAskedFor } from '../pay/totalByWay';
import { closeSheet, openSheet } from '../sheets';
import { EvenSplit } from './EvenSplit';
import { countShares } from './evenShares';
import { SplitByItemsPage } from './SplitByItemsPage';
import { StopFirst } from './StopFirst';
import { type GuestPayment, useGuestPayments } from './useGuestPayments';

/** Guests of one bill who pay one after the other; the last one closes it. */
export function SplitSheet() {
  const t = useT();
  const theme = useThemeOnly();
  const { isPhone } = useLargeSheetSize();
  const order = useCart((now) => now);
  // Memoised, so `cart` keeps its identity until the order changes; the page by item hangs its own
  // memos on it.
  const cart = useMemo(() => payable(order), [order]);
  const totals = getTotals(cart);
  const outlet = useTillOutlet();
  const bills = useActiveTabs(outlet?.id);
  const payments = useGuestPayments();
  const discountLimit = useDiscountLimit();
  // The order the sheet was opened for. It is never set again, so a cart that has moved on to
  // another order is noticed below and not split by mistake.
  const [orderId] = useState(cart.orderId);
  // Undefined while the split is shown. Once set, it is the payment of the guest who pays now, and
  // it decides which of the two views is rendered.
  const [paying, setPaying] = useState<GuestPayment>();
  useHoldCloseSummary(paying !== undefined);
  /** Nothing had come by code for the bill before this guest paid: what comes now is theirs. */
  const getsCode = useRef(false);
  // While nobody pays this follows the bill; during a payment a true value outlasts the money
  // coming in. With 0 arrived before and 50,000 during the payment it stays true, and with 50,000
  // there from the start it is false.
  getsCode.current = cart.qrisArrived === 0 || (paying !== undefined && getsCode.current);
  // Resolved on each render, because the id the sheet was opened with may be a local one: the
  // sheet goes on with the server's id once that is known.
  const billId = orderId && resolveOrderId(orderId);
  const bill = bills?.find(({ id }) => id === billId);
  // Without a bill among the active ones, all three count as nothing paid.
  const { split_paid_count = 0, split_paid_total_minor = 0, deposit_event_ids = [] } = bill ?? {};
  // Payments by item are counted on the bill itself, even shares are found among the ids of its
  // deposits. Two of the first and one of the second make 3, so `payNo` becomes 4.
  const paidCount = split_paid_count + countShares(deposit_event_ids);
  const paid = split_paid_total_minor + cart.paidToDate;
  const payNo = paidCount + 1;
  const playing = usePlayingOnBill(billId);
  const actions = useTillActions();
  /** As the order says it, with what they have played so far. */
  const withTime = useTotals();
  // False while the bill has only a local id. It can then be split evenly but not by item, and the
  // payment sheet gets no bill id.
  const isKnown = billId !== null && !isLocalOrderId(billId);
  // Starts by item when the bill already has such payments. Only the first render counts: later
  // ones do not move the tab.
  const [way, setWay] = useState<'even' | 'items'>(split_paid_count > 0 ? 'items' : 'even');

  // Another till has closed the bill.
  const isGone = !orderId || cart.orderId === null || resolveOrderId(cart.orderId) !== billId;
  // A payment in progress keeps the sheet open even if the bill is gone. As `paying` is a
  // dependency, the check runs again when that payment ends.
  useEffect(() => {
    if (isGone && !paying) closeSheet();
  }, [isGone, paying]);

  // Has to stay below the last hook: a return above one would change the order of hooks between
  // renders.
  if (!outlet || !billId) return null;
  // Counted from `totals` and not from `withTime`, which only the heading uses, so the two can
  // differ while time is being played. The shares are split from this one.
  const due = leftToPay(cart, totals, undefined);
  // The figures of this render, from which `ofShare` and `ofItems` both build a guest's payment.
  const now = { cart, totals, outlet, due };
  const title = cartIdentity(cart, t);

  const payRest = async () => {
    // Whoever pays last also pays for the time, which ends with it. What is settled only closes the bill.
    if (playing.lines.length > 0 || due === 0) {
      closeSheet();
      return actions.pay();
    }
    // Read afresh instead of taken from `now`. Without a bill, or when the discount is not
    // allowed, nothing opens and the split stays as it is.
    const rest = await readDueBill();
    if (rest && (await discountLimit.allow(rest.cart))) openSheet({ kind: 'pay', bill: rest });
  };

  if (paying) {
    const leave = () => {
      // Nobody knows whether it was taken: the order's own button goes on with this payment, and no other.
      if (uncertainSale(getCart())) closeSheet();
      else setPaying(undefined);
    };
    // The bill id is passed on only if the money by code belongs to this guest and is no more than
    // they owe. Of a share of 40,000, an arrived 40,000 still fits, while 100,000 leaves the id
    // undefined.
    return (
      <PaymentSheet
        due={paying.due}
        paper={paying.paper}
        title={`${t('split.guestTpl', { n: payNo })} · ${title}`}
        // Money that has come for all of them must not pay for one.
        billId={
          isKnown && (getsCode.current || paying.arrived) && cart.qrisArrived <= paying.due
            ? billId
            : undefined
        }
        arrived={paying.arrived}
        nextLabel={t('split.next')}
        takesVoucher={paying.takesVoucher}
        // A part of the order by item has no offer.
        askedFor={paying.onMethods ? waysAskedFor(cart, totals) : []}
        onMethods={(methods) => {
          // A payment without `onMethods`, or one that returns nothing new, stays as it is when
          // the way of paying changes.
          const next = paying.onMethods?.(methods);
          if (next) setPaying(next);
        }}
        onPay={paying.onPay}
        onClose={leave}
        onDone={() => {
          // It has paid for this guest, and the next one gets a code of their own.
          clearQrisCharge(billId);
          setPaying(undefined);
        }}
      />
    );
  }

  // What stands under the tabs is chosen in order. Running sessions hold up only the even split,
  // promotions rule out a split by item, and without a bill known to the server a short text takes
  // the place of the items.
  return (
    <LargeSheet label={t('split.title')} onClose={closeSheet} testID="split-sheet">
      <View style={[styles.sheet, isPhone && styles.phone]}>
        <View style={styles.head}>
          <View style={styles.texts}>
            <MutedText numberOfLines={1} style={styles.kicker}>
              {title}
            </MutedText>
            <Text role="heading" style={styles.title}>
              {t('split.leftTpl', { amount: fmtIDR(leftToPay(cart, withTime, undefined)) })}
            </Text>
            {paidCount > 0 && (
              <Text style={[styles.kicker, { color: theme.tonesGreen.fg }]}>
                {t('split.paidTpl', { n: paidCount, amount: fmtIDR(paid) })}
              </Text>
            )}
            {cart.qrisArrived > 0 && (
              <Text style={[styles.kicker, { color: theme.tonesGreen.fg }]}>
                {t('qris.arrivedTpl', { amount: fmtIDR(cart.qrisArrived) })}
              </Text>
            )}
          </View>
          <ModalCloseButton
            accessibilityLabel={t('common.close')}
            onPress={closeSheet}
            style={styles.close}
          />
        </View>
        <SegmentedTabs
          segments={[
            { id: 'even', label: t('split.even') },
            { id: 'items', label: t('split.items') },
          ]}
          value={way}
          onChange={setWay}
          fullWidth
        />
        {way === 'even' && playing.sessions.length > 0 ? (
          <StopFirst
            sessions={playing.sessions}
            canSplitItems={cart.promotions.length === 0}
            onStop={actions.splitWithTime}
          />
        ) : way === 'even' ? (
          <EvenSplit
            orderId={billId}
            due={due}
            arrived={cart.qrisArrived}
            guests={cart.guests - paidCount}
            payNo={payNo}
            isPhone={isPhone}
            roundingStep={totals.roundingStep}
            back={due === 0 ? handBackOf(cart, totals).cash.handOver : 0}
            onPay={(share, peopleLeft, isThere) => {
              const onChanged = () => setPaying(undefined);
              // All or nothing: money that has come by code but is not this guest's share counts
              // as 0 here.
              const arrived = isThere ? share : 0;
              setPaying(payments.ofShare(now, share, { payNo, peopleLeft, arrived, onChanged }));
            }}
            onPayRest={payRest}
          />
        ) : cart.promotions.length > 0 ? (
          <SubText style={styles.kicker}>{t('promo.splitItems')}</SubText>
        ) : bill && isKnown ? (
          <SplitByItemsPage
            // The next guest picks anew.
            key={paidCount}
            bill={bill}
            cart={cart}
            due={due}
            payNo={payNo}
            isPlaying={playing.sessions.length > 0}
            isPhone={isPhone}
            onPay={(lines) => setPaying(payments.ofItems(now, bill, lines, setPaying))}
            onPayRest={payRest}
          />
        ) : (
          <SubText style={styles.kicker}>{t('split.items.notSent')}</SubText>
        )}
      </View>
    </LargeSheet>
  );
}

/**
 * The negative margins let `close` reach 8 up and 12 to the right into the padding of the sheet.
 */
const styles = StyleSheet.create({
  sheet: { flex: 1, gap: 16, padding: 24 },
  phone: { gap: 12, padding: 16 },
  head: { flexDirection: 'row' },
  texts: { flex: 1 },
  kicker: { fontSize: 14, lineHeight: 18, fontWeight: '600' },
  title: { fontSize: 22, lineHeight: 28, fontWeight: '700' },
  close: { marginTop: -8, marginRight: -12 },
});
