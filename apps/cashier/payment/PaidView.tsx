/*
 * Arranges the result of a payment, the change, the receipt and the way on. An upright phone
 * stacks everything in one column; the other layout puts the receipt in a second one and uses
 * smaller looks when sideways. Both share the `paper` and `next` elements built beforehand. The
 * view is left through `onDone`, called by the button at once and by Enter after a short delay.
 */
import { useDeferredValue, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { PrimaryCta } from '../kit/controls/PrimaryCta';
import { I } from '../kit/icons/I';
import { usePadHardwareKeys } from '../kit/pad/usePadHardwareKeys';
import { useThemeOnly } from '../kit/theme/useTheme';
import { GiveBack } from './GiveBack';
import { Outcome } from './Outcome';
import type { PaidSale } from './paidSale';
import { ReceiptPreview } from './ReceiptPreview';
import { ReprintButton } from './ReprintButton';
import { SuccessReceiptQr } from './SuccessReceiptQr';
import type { PaymentMethods } from './usePaymentMethods';
import type { SheetSize } from './useSheetSize';

/**
 * Includes the padding of 28 on both sides, which leaves 320 for the paper itself.
 */
const RECEIPT_WIDTH = 376;

interface PaidViewProps {
  due: number;
  sale: PaidSale;
  labelOf: PaymentMethods['labelOf'];
  size: SheetSize;
  nextLabel?: string | undefined;
  onDone: (byKeyboard?: boolean) => void;
}

/** Whoever presses Enter twice to pay shall still read the change. */
const SEEN_MS = 600;

/** Paid: the change above all, then the receipt, and one button that leads on. */
export function PaidView(props: PaidViewProps) {
  const t = useT();
  const theme = useThemeOnly();
  const { sale, size, labelOf } = props;
  const { isPhone, isSideways } = size;
  const receiptWidth = isSideways ? 320 : RECEIPT_WIDTH;
  // The initialiser runs on mounting alone, so later renders don't push the moment back. An Enter
  // 400 ms after mounting is ignored, one after 700 ms leads on.
  const [seenAt] = useState(() => Date.now() + SEEN_MS);
  usePadHardwareKeys(() => Date.now() > seenAt && props.onDone(true), { enterOnly: true });
  const hasPage = !sale.isNoSale && !sale.isShare;
  // The change is what everybody waits for, and a long receipt takes its time.
  const showsReceipt = useDeferredValue(true, false);
  // Whether there is paper depends on the receipt, not on `showsReceipt`: the tray takes its place
  // in the first render, and the change doesn't jump when the preview is filled in.
  const paper = sale.receipt && (
    <ScrollView showsVerticalScrollIndicator={false} contentContainerStyle={styles.paper}>
      {showsReceipt && (
        <ReceiptPreview
          receipt={sale.receipt}
          number={sale.orderNumber || sale.receipt.receiptNumber}
          labelOf={labelOf}
        />
      )}
    </ScrollView>
  );
  const tray = { backgroundColor: theme.frameBg };
  // `onDone` is wrapped so that the press event doesn't arrive as `byKeyboard`.
  const next = (
    <PrimaryCta
      label={props.nextLabel ?? t('paysheet.success.next')}
      iconAfter={I.ArrowR}
      onPress={() => props.onDone()}
      style={styles.next}
    />
  );

  // With a receipt, `isLow` keeps the change panel from growing and leaves the height to the
  // paper. The 72 is the padding of column and panel, 2 × (16 + 20).
  if (isPhone && !isSideways) {
    return (
      <View style={[styles.done, styles.phone]}>
        <Outcome {...props} />
        <GiveBack {...props} look="phone" room={size.width - 72} isLow={Boolean(paper)} />
        {paper && <View style={[styles.phoneReceipt, tray]}>{paper}</View>}
        {hasPage && <SuccessReceiptQr variant="phone" orderId={sale.orderId} customer={sale.customer} />}
        <View style={styles.acts}>
          <ReprintButton sale={sale} />
          {next}
        </View>
      </View>
    );
  }
  // Two siblings without a wrapper, so the parent decides how they stand to each other. The
  // receipt's width comes off the room for the figure when there is one. The reprint button moves
  // along: below the paper if there is any, otherwise beside the main button.
  return (
    <>
      <View style={[styles.done, isSideways && styles.phone]}>
        <Outcome {...props} />
        <GiveBack
          {...props}
          look={isSideways ? 'card' : 'tablet'}
          room={size.width - (paper ? receiptWidth : 0) - 120}
        />
        {hasPage && (
          <SuccessReceiptQr
            variant={isSideways ? 'phone' : 'tablet'}
            orderId={sale.orderId}
            customer={sale.customer}
          />
        )}
        <View style={styles.acts}>
          {!paper && <ReprintButton sale={sale} />}
          {next}
        </View>
      </View>
      {paper && (
        <View style={[styles.receipt, { width: receiptWidth }, tray]}>
          {paper}
          <ReprintButton sale={sale} onTray />
        </View>
      )}
    </>
  );
}

/**
 * The negative margin of `phoneReceipt` cancels the column's padding of 16, so the tray reaches
 * both edges.
 */
const styles = StyleSheet.create({
  done: { flex: 1, gap: 20, paddingHorizontal: 24, paddingTop: 24, paddingBottom: 20 },
  phone: { gap: 16, paddingHorizontal: 16, paddingBottom: 16 },
  acts: { flexDirection: 'row', gap: 8 },
  next: { flex: 1 },
  receipt: { paddingHorizontal: 28, paddingBottom: 20, gap: 16 },
  phoneReceipt: { flex: 1, marginHorizontal: -16, paddingHorizontal: 28 },
  paper: { flexGrow: 1, paddingBottom: 12 },
});
