/*
 * Draws the two faces of paying by voucher: a field for the code under the sum still open, and a
 * notice once nothing is left to pay. Both keep no state and read everything from the payment.
 * What is typed goes to its onKey and comes back as voucherCode, so the field shows only what the
 * payment has accepted.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { TextField } from '../kit/form/TextField';
import { I } from '../kit/icons/I';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { DueCard } from './DueCard';
import type { Payment } from './usePayment';

/** The code on a voucher, typed or scanned. */
export function VoucherPanel({ payment, width }: { payment: Payment; width: number }) {
  const t = useT();
  // The keyboard's submit key calls the same pay as a button would, so a scanner that ends its
  // input with Enter can submit the code without a tap. While isFixed holds, the code can be read
  // but not edited.
  const { voucherCode, open, isFixed, pay } = payment;
  return (
    <View style={styles.panel}>
      <DueCard ask={t('voucher.ask')} due={open} panelWidth={width}>
        <View style={styles.field}>
          <TextField
            size="lg"
            value={voucherCode}
            onChangeText={(code) => payment.onKey({ kind: 'voucherCode', code })}
            onSubmitEditing={pay}
            editable={!isFixed}
            autoFocus
            autoCapitalize="characters"
            autoCorrect={false}
            maxLength={60}
            prefixIcon={I.Ticket}
            placeholder={t('voucher.code')}
            accessibilityLabel={t('voucher.code')}
          />
        </View>
      </DueCard>
    </View>
  );
}

/** Nothing is left to pay beside the voucher. */
export function VoucherCovers({ payment }: { payment: Payment }) {
  const t = useT();
  const { tonesGreen } = useThemeOnly();
  // A voucher worth 100,000 with a credit of 80,000 shows that the rest is lost; with a credit of
  // 100,000 its code stands there instead. A missing voucher counts as 0.
  const { voucher } = payment;
  return (
    <View style={[styles.covered, { backgroundColor: tonesGreen.bg }]}>
      <I.Ticket size={40} color={tonesGreen.fg} />
      <Text style={[styles.title, { color: tonesGreen.fg }]}>{t('voucher.coversAll')}</Text>
      <Text style={[styles.about, { color: tonesGreen.fg }]}>
        {(voucher?.value_minor ?? 0) > payment.credit ? t('voucher.restIsLost') : voucher?.code}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  panel: { flexGrow: 1 },
  field: { alignSelf: 'stretch', marginTop: 20 },
  covered: {
    flexGrow: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    padding: 24,
    borderRadius: 22,
  },
  title: { fontSize: 20, lineHeight: 26, fontWeight: '700', textAlign: 'center' },
  about: { fontSize: 15, lineHeight: 20, fontWeight: '500', textAlign: 'center' },
});
