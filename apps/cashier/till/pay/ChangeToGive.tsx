/*
 * Shows a band with the change still to be given for as long as `useChangeToGive` yields more than
 * zero. The band is a component of its own, so its mounting and unmounting follow the amount.
 */
import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { Rupiah } from '../../kit/text/Rupiah';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { countChange, useChangeToGive } from './lastSale';

/** The change of the last guest, while the next one orders already. */
export function ChangeToGive({ floats = false }) {
  const amount = useChangeToGive();
  return amount > 0 ? <Band amount={amount} floats={floats} /> : null;
}

function Band({ amount, floats }: { amount: number; floats: boolean }) {
  const t = useT();
  const { tonesGreen, sheetShadow } = useThemeOnly();
  // Runs as the band appears, not again when the amount changes. Called in `ChangeToGive` instead,
  // it would run with nothing on the screen to count.
  useEffect(countChange, []);
  return (
    <View
      role="status"
      style={[
        styles.band,
        floats ? { boxShadow: sheetShadow } : styles.inPane,
        { backgroundColor: tonesGreen.bg },
      ]}
    >
      <Text style={[styles.text, { color: tonesGreen.fg }]}>{t('shop.lastChange')}</Text>
      <Rupiah amount={amount} symbolColor={tonesGreen.fg} style={[styles.amount, { color: tonesGreen.fg }]} />
    </View>
  );
}

/**
 * The words may shrink but the amount may not, so a narrow screen cuts into the label before the
 * sum.
 */
const styles = StyleSheet.create({
  inPane: { marginHorizontal: 16 },
  band: {
    height: 52,
    marginBottom: 8,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingHorizontal: 16,
    borderRadius: 14,
  },
  text: { flexShrink: 1, fontSize: 14, lineHeight: 18, fontWeight: '600' },
  amount: { flexShrink: 0, marginLeft: 8, fontSize: 20, lineHeight: 24, fontWeight: '800' },
});
