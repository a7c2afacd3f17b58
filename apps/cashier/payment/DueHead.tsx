import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { fmtNum } from '../kit/format/money';
import { ModalSheet } from '../kit/modal/ModalSheet';
import { Press } from '../kit/Press';
import { MutedText, SubText, Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { FittedAmount } from './FittedAmount';
import { amountOf } from './tenders';
import type { TipOffer } from './tip/tipOffer';
import type { Payment } from './usePayment';
import { type SheetSize, SIDEWAYS_METHODS_WIDTH } from './useSheetSize';

export interface DueRow {
  label: string;
  detail?: string;
  amount: number;
}

export interface DueHeadProps {
  due: number;
  title: string;
  /** What guests ask about the sum. */
  facts: readonly DueRow[];
  /** In the place of the title, so that nothing moves when it comes. */
  offer: { label: string; onPress: () => void } | undefined;
  tip: TipOffer | undefined;
  payment: Payment;
  size: SheetSize;
}

/** Whose bill it is and what the guest hands over; and what that is made of, where it isn't just the bill. */
export function DueHead({ due, title, facts, offer, tip, payment, size }: DueHeadProps) {
  const t = useT();
  const theme = useThemeOnly();
  const { isPhone, isSideways } = size;
  // Beside the pad of a phone there is no room for them.
  const [isReading, setReading] = useState(false);
  // What the buttons beside it leave: on a phone, a tip makes one of them wide.
  const [width, setWidth] = useState(0);
  const given = tip?.amount ?? 0;
  const byCode = amountOf(payment.parts.filter(({ method }) => method === 'qris_dynamic'));
  const parts: [label: string, amount: number][] = [
    [t('paysheet.bill'), due - given],
    [t('paymentMethod.voucher'), -payment.credit],
    [t('paymentMethod.qris_dynamic'), -byCode],
    [t('totals.tip'), given],
  ];
  const rows = parts.filter(([, amount]) => amount !== 0);
  return (
    <View
      onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
      style={isSideways ? styles.sideways : isPhone ? styles.phone : styles.head}
    >
      {facts.length > 0 && isPhone ? (
        <Press
          label={`${title}, ${t('paysheet.details')}`}
          onPress={() => setReading(true)}
          reach={12}
          style={styles.reading}
        >
          <MutedText numberOfLines={1} style={[styles.title, styles.shrinks]}>
            {title}
          </MutedText>
          <Text style={[styles.title, styles.details]}>{t('paysheet.details')}</Text>
        </Press>
      ) : offer ? (
        <Press label={offer.label} onPress={offer.onPress} reach={12} style={styles.reading}>
          <Text
            numberOfLines={1}
            style={[styles.title, styles.shrinks, styles.details, { color: theme.brandText }]}
          >
            {offer.label}
          </Text>
        </Press>
      ) : (
        <MutedText numberOfLines={1} style={styles.title}>
          {title}
        </MutedText>
      )}
      <FittedAmount
        amount={due - payment.credit - byCode}
        size={isPhone ? 30 : 38}
        lineHeight={isPhone ? 36 : 48}
        room={isSideways ? SIDEWAYS_METHODS_WIDTH - 32 : (isPhone && width) || 240}
        symbolColor={theme.textMuted}
      />
      {facts.length > 0 && !isPhone && (
        <ScrollView style={styles.facts}>
          <Facts facts={facts} />
        </ScrollView>
      )}
      <ModalSheet open={isReading} title={title} onClose={() => setReading(false)}>
        <Facts facts={facts} isLarge />
      </ModalSheet>
      {rows.length > 1 &&
        !isPhone &&
        rows.map(([label, amount]) => (
          <View key={label} style={styles.row}>
            <SubText style={styles.label}>{label}</SubText>
            <Text style={styles.amount}>{signed(amount)}</Text>
          </View>
        ))}
    </View>
  );
}

const signed = (amount: number) => (amount < 0 ? `−${fmtNum(-amount)}` : fmtNum(amount));

function Facts({ facts, isLarge }: { facts: readonly DueRow[]; isLarge?: boolean }) {
  const theme = useThemeOnly();
  const text = isLarge ? styles.largeText : styles.factText;
  return facts.map(({ label, detail, amount }, at) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: a package and the time past it have one name
    <View key={at} style={[styles.fact, isLarge && styles.largeFact]}>
      <View style={styles.about}>
        <Text style={[text, { color: theme.textSub }]}>{label}</Text>
        {detail && <Text style={[text, { color: theme.textMuted }]}>{detail}</Text>}
      </View>
      <Text style={text}>{signed(amount)}</Text>
    </View>
  ));
}

const styles = StyleSheet.create({
  // However long the title is, the buttons beside it stay in sight.
  phone: { flex: 1 },
  sideways: { paddingHorizontal: 4, paddingBottom: 10 },
  head: { paddingTop: 14, paddingHorizontal: 12, paddingBottom: 16 },
  title: { fontSize: 13, lineHeight: 18, fontWeight: '500' },
  // The ways to pay stay in sight, however many units were played.
  facts: { flexGrow: 0, maxHeight: 168, marginTop: 4 },
  fact: { flexDirection: 'row', gap: 8, paddingVertical: 3 },
  about: { flex: 1 },
  largeFact: { gap: 16, paddingVertical: 10 },
  largeText: { fontSize: 15, lineHeight: 21, fontWeight: '500' },
  reading: { flexDirection: 'row', gap: 8 },
  shrinks: { flexShrink: 1 },
  details: { fontWeight: '700', textDecorationLine: 'underline' },
  factText: { fontSize: 13, lineHeight: 18, fontWeight: '500' },
  row: { flexDirection: 'row', justifyContent: 'space-between' },
  label: { fontSize: 14, lineHeight: 24, fontWeight: '500' },
  amount: { fontSize: 14, lineHeight: 24, fontWeight: '600' },
});
