import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { AccessibilityInfo, Platform, StyleSheet, View } from 'react-native';
import { clockNow } from '../../api/http/serverClock';
import { hasReceiptPages } from '../../api/payment/receiptLinks';
import { stampRewardMinor } from '../../cart/stampReward';
import { useT } from '../../i18n/I18nProvider';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { fmtIDR } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { usePadHardwareKeys } from '../../kit/pad/usePadHardwareKeys';
import { useIsSideways } from '../../kit/phone/useIsSideways';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { NewCardsButton } from '../../membership/sale/NewCardsButton';
import { useTillKind } from '../../order/tillKind';
import { GiveBack } from '../../payment/GiveBack';
import { Outcome } from '../../payment/Outcome';
import { outcomeOf } from '../../payment/paidSale';
import { ReceiptSheet } from '../../payment/ReceiptSheet';
import { ReprintButton } from '../../payment/ReprintButton';
import { SuccessReceiptQr } from '../../payment/SuccessReceiptQr';
import { changeOf } from '../../payment/tenders';
import { useIsPainted } from '../../platform/useIsPainted';
import { useCurrentView } from '../../shell/currentView';
import { useHoldCloseSummary } from '../../shift/ShiftContext';
import { useMinuteNow } from '../../sync/useMinuteNow';
import { CartHeaderChip } from '../order/CartHeaderChip';
import { WaitingOrders } from '../order/WaitingOrders';
import { useOpenSheet } from '../sheets';
import { endSale, useShownSale } from './lastSale';

/** Whoever presses Enter twice to pay shall still read the change. */
const SEEN_MS = 600;
/** Longer than anybody counts change. Where nobody comes after, this stands there all night. */
const CHANGE_MS = 5 * 60_000;

/**
 * The sale that was just paid, where the order stood. The menu beside it is free: the next guest's first tap ends it,
 * and so does the button.
 */
export function PaidSale({ width, onPhone }: { width: number; onPhone?: boolean }) {
  const shown = useShownSale();
  return shown && <Paid {...shown} width={width} onPhone={onPhone === true} />;
}

function Paid(props: NonNullable<ReturnType<typeof useShownSale>> & { width: number; onPhone: boolean }) {
  const t = useT();
  const theme = useThemeOnly();
  const { hasRounds } = useTillKind();
  const { sale, labelOf, width, onPhone } = props;
  const { cart, totals, due: toBook } = props.bill;
  const due = toBook - stampRewardMinor(cart, toBook, totals);
  // On a phone that lies on its side the menu stays free beside it, not above it.
  const isLow = useIsSideways() && onPhone;
  const [isReading, setReading] = useState(false);
  // The change is what everybody waits for. What can be done with the sale follows, before anybody can press it.
  const showsFoot = useIsPainted();
  const change = changeOf(sale.tenders) + (sale.handBack ?? 0);
  const label = [t(outcomeOf(sale)), change > 0 && `${t('paysheet.success.giveBack')} ${fmtIDR(change)}`]
    .filter(Boolean)
    .join(', ');
  const place = useKeyboardHere(label);
  return (
    <View
      ref={place}
      testID="paid-sale"
      role="region"
      aria-label={label}
      tabIndex={-1}
      style={
        onPhone
          ? [
              styles.card,
              isLow && styles.beside,
              { backgroundColor: theme.surface, boxShadow: theme.sheetShadow },
            ]
          : styles.pane
      }
    >
      <View style={styles.head}>
        <View style={styles.outcome}>
          <Outcome due={due} sale={sale} labelOf={labelOf} isShort={onPhone} />
        </View>
        <CartHeaderChip
          icon={onPhone && hasReceiptPages() ? I.Qr : I.Eye}
          label={t('paysheet.success.receipt')}
          compact
          onPress={() => setReading(true)}
        />
        {onPhone && <WaitingOrders compact />}
      </View>
      <GiveBack
        due={due}
        sale={sale}
        labelOf={labelOf}
        look={onPhone ? 'card' : 'pane'}
        room={(isLow ? width / 2 : width) - (onPhone ? 88 : 72)}
      />
      <View style={[styles.foot, !onPhone && hasReceiptPages() && styles.withCode]}>
        {showsFoot && (
          <>
            {!onPhone && <SuccessReceiptQr variant="phone" orderId={sale.orderId} customer={sale.customer} />}
            <NewCardsButton cart={cart} />
            <View style={styles.acts}>
              <ReprintButton sale={sale} />
              <PrimaryCta
                label={t(hasRounds ? 'paysheet.success.next' : 'shop.nextCustomer')}
                iconAfter={I.ArrowR}
                onPress={() => endSale()}
                style={styles.next}
              />
            </View>
          </>
        )}
      </View>
      {isReading && <ReceiptSheet sale={sale} labelOf={labelOf} onClose={() => setReading(false)} />}
    </View>
  );
}

/** The keys are for the paid sale as soon as its sheet has gone: Enter leads on, and a screen reader says the change. */
function useKeyboardHere(label: string) {
  const isHere = useCurrentView() === 'kasir';
  const [paidAt] = useState(clockNow);
  // By the clock, since no timer runs while a tablet sleeps.
  const isGiving = useMinuteNow(isHere) - paidAt < CHANGE_MS;
  // Another till may close the shift while this one still counts the change.
  useHoldCloseSummary(isHere && isGiving);
  const [seenAt] = useState(() => Date.now() + SEEN_MS);
  const lead = () => Date.now() > seenAt && endSale(true);
  usePadHardwareKeys(isHere ? lead : null, { enterOnly: true });
  const place = useRef<View>(null);
  const isFree = useOpenSheet() === null;
  const say = useEffectEvent(() => {
    if (Platform.OS !== 'web') AccessibilityInfo.announceForAccessibility(label);
    else if (document.activeElement === document.body) place.current?.focus();
  });
  useEffect(() => {
    if (isFree) say();
  }, [isFree]);
  return place;
}

const styles = StyleSheet.create({
  pane: { flex: 1, gap: 16, paddingTop: 4, paddingHorizontal: 16, paddingBottom: 12 },
  card: {
    position: 'absolute',
    left: 8,
    right: 8,
    bottom: 8,
    gap: 10,
    padding: 12,
    borderRadius: 22,
  },
  beside: { left: '50%' },
  head: { flexDirection: 'row', alignItems: 'center' },
  outcome: { flex: 1, minWidth: 0 },
  // As high as what comes a moment later.
  foot: { minHeight: 52, gap: 16 },
  withCode: { minHeight: 74 + 16 + 52 },
  acts: { flexDirection: 'row', gap: 8 },
  next: { flex: 1 },
});
