import { useDeferredValue, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { PrimaryCta } from '../kit/controls/PrimaryCta';
import { fmtIDR } from '../kit/format/money';
import { I } from '../kit/icons/I';
import { usePadHardwareKeys } from '../kit/pad/usePadHardwareKeys';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { BigChangeNotes } from './ChangeNotes';
import { FittedAmount } from './FittedAmount';
import type { PaidSale } from './paidSale';
import { ReceiptPreview } from './ReceiptPreview';
import { ReprintButton } from './ReprintButton';
import { ReturnedParts } from './ReturnedParts';
import { SuccessReceiptQr } from './SuccessReceiptQr';
import { changeOf, isOwed } from './tenders';
import type { PaymentMethods } from './usePaymentMethods';
import type { SheetSize } from './useSheetSize';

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
  const { isPhone } = size;
  const [seenAt] = useState(() => Date.now() + SEEN_MS);
  usePadHardwareKeys(() => Date.now() > seenAt && props.onDone(true), { enterOnly: true });
  const hasPage = !sale.isNoSale && !sale.isShare;
  // The change is what everybody waits for, and a long receipt takes its time.
  const showsReceipt = useDeferredValue(true, false);
  const paper = sale.receipt && (
    <ScrollView showsVerticalScrollIndicator={false} contentContainerStyle={styles.paper}>
      {showsReceipt && <ReceiptPreview receipt={sale.receipt} number={sale.orderNumber} labelOf={labelOf} />}
    </ScrollView>
  );
  const tray = { backgroundColor: theme.frameBg };
  const next = (
    <PrimaryCta
      label={props.nextLabel ?? t('paysheet.success.next')}
      iconAfter={I.ArrowR}
      onPress={() => props.onDone()}
      style={styles.next}
    />
  );

  if (isPhone) {
    return (
      <View style={[styles.done, styles.phone]}>
        <Outcome {...props} />
        <GiveBack {...props} room={size.width - 72} isLow={Boolean(paper)} />
        {paper && <View style={[styles.phoneReceipt, tray]}>{paper}</View>}
        {hasPage && <SuccessReceiptQr variant="phone" orderId={sale.orderId} />}
        <View style={styles.acts}>
          <ReprintButton sale={sale} />
          {next}
        </View>
      </View>
    );
  }
  return (
    <>
      <View style={styles.done}>
        <Outcome {...props} />
        <GiveBack {...props} room={size.width - (paper ? RECEIPT_WIDTH : 0) - 120} />
        {hasPage && <SuccessReceiptQr variant="tablet" orderId={sale.orderId} />}
        <View style={styles.acts}>
          {!paper && <ReprintButton sale={sale} />}
          {next}
        </View>
      </View>
      {paper && (
        <View style={[styles.receipt, tray]}>
          {paper}
          <ReprintButton sale={sale} onTray />
        </View>
      )}
    </>
  );
}

function Outcome({ due, sale, labelOf }: Pick<PaidViewProps, 'due' | 'sale' | 'labelOf'>) {
  const t = useT();
  const theme = useThemeOnly();
  const order = !sale.isNoSale && t('paysheet.success.orderTpl', { number: sale.orderNumber });
  const given = sale.tenders
    .filter((tender) => (tender.tendered_amount ?? tender.amount) > 0)
    .map((tender) => {
      const label = labelOf(tender.method, tender.custom_method_name);
      return `${label} ${fmtIDR(tender.tendered_amount ?? tender.amount)}`;
    })
    .join(' + ');
  const how =
    sale.tenders.length === 1 && changeOf(sale.tenders) > 0
      ? t('paysheet.success.handedOverTpl', { given, due: fmtIDR(due) })
      : given;
  return (
    <View style={styles.outcome}>
      <View style={[styles.tick, { backgroundColor: theme.tonesGreen.border }]}>
        <I.Check size={26} strokeWidth={2.6} color="#FFFFFF" />
      </View>
      <View style={styles.words}>
        <Text role="heading" style={styles.title}>
          {t(isOwed(sale.tenders) ? 'paysheet.bonDone' : 'paysheet.success.title')}
        </Text>
        <Text style={[styles.about, { color: theme.textMuted }]}>
          {[order, how].filter(Boolean).join(' · ')}
        </Text>
        {sale.note && <Text style={styles.about}>{sale.note}</Text>}
        {(sale.slipNumber || sale.isWaiting) && (
          <Text style={[styles.about, { color: theme.textMuted }]}>
            {sale.slipNumber
              ? t('paysheet.success.slipTpl', { number: sale.slipNumber })
              : t('paysheet.success.waiting')}
          </Text>
        )}
      </View>
    </View>
  );
}

function GiveBack(
  props: Pick<PaidViewProps, 'due' | 'sale' | 'size' | 'labelOf'> & {
    room: number;
    /** Leaves room for the receipt below. */
    isLow?: boolean;
  },
) {
  const { due, sale, size, room } = props;
  const t = useT();
  const { tonesGreen, frameBg, textSub } = useThemeOnly();
  const { isPhone } = size;
  const { handBack = 0, returned = [] } = sale;
  const change = changeOf(sale.tenders) + handBack;
  // Large and green is money to hand back, and nothing else: a sum in its place would be given away.
  if (change === 0) {
    const [only, ...others] = sale.tenders;
    const isCash = !only || others.length > 0 || only.method === 'cash';
    const method = only ? props.labelOf(only.method, only.custom_method_name) : '';
    const outcome = isCash ? t('paysheet.success.noChange') : t('paysheet.success.byTpl', { method });
    return (
      <View
        style={[
          styles.give,
          isPhone && styles.givePhone,
          props.isLow && styles.low,
          { backgroundColor: frameBg },
        ]}
      >
        <Text style={[styles.noChange, isPhone && styles.noChangePhone]}>
          {isOwed(sale.tenders) ? t('paysheet.bonUnpaid') : outcome}
        </Text>
        {returned.length > 0 ? (
          <ReturnedParts parts={returned} color={textSub} />
        ) : (
          <Text style={[styles.giveLabel, { color: textSub }]}>{fmtIDR(due)}</Text>
        )}
      </View>
    );
  }
  return (
    <View
      style={[
        styles.give,
        isPhone && styles.givePhone,
        props.isLow && styles.low,
        { backgroundColor: tonesGreen.bg },
      ]}
    >
      <Text style={[styles.giveLabel, { color: tonesGreen.fg }]}>{t('paysheet.success.giveBack')}</Text>
      <View style={styles.change}>
        <FittedAmount
          amount={change}
          size={isPhone ? 72 : 108}
          lineHeight={isPhone ? 84 : 120}
          room={room}
          color={tonesGreen.fg}
          symbolColor={tonesGreen.fg}
          symbolScale={0.38}
        />
      </View>
      <BigChangeNotes change={change} isPhone={isPhone} />
      {returned.length > 0 && (
        <View style={styles.returned}>
          <ReturnedParts parts={returned} color={tonesGreen.fg} />
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  done: { flex: 1, gap: 20, paddingHorizontal: 24, paddingTop: 24, paddingBottom: 20 },
  phone: { gap: 16, paddingHorizontal: 16, paddingBottom: 16 },
  outcome: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  tick: { width: 44, height: 44, borderRadius: 22, alignItems: 'center', justifyContent: 'center' },
  words: { flex: 1 },
  title: { fontSize: 20, lineHeight: 24, fontWeight: '700' },
  about: { fontSize: 14, lineHeight: 18, fontWeight: '500' },
  give: { flex: 1, justifyContent: 'center', paddingHorizontal: 36, borderRadius: 22 },
  givePhone: { paddingHorizontal: 20 },
  low: { flexGrow: 0, flexShrink: 0, flexBasis: 'auto', paddingVertical: 20 },
  giveLabel: { fontSize: 20, lineHeight: 24, fontWeight: '600' },
  noChange: { marginBottom: 8, fontSize: 40, lineHeight: 48, fontWeight: '800' },
  noChangePhone: { fontSize: 32, lineHeight: 40 },
  change: { marginTop: 8, marginBottom: 28, marginLeft: -4 },
  returned: { marginTop: 20 },
  acts: { flexDirection: 'row', gap: 8 },
  next: { flex: 1 },
  receipt: { width: RECEIPT_WIDTH, paddingHorizontal: 28, paddingBottom: 20, gap: 16 },
  phoneReceipt: { flex: 1, marginHorizontal: -16, paddingHorizontal: 28 },
  paper: { flexGrow: 1, paddingBottom: 12 },
});
