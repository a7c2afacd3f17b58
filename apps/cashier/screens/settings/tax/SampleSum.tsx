import type { Outlet } from '@meradin/wire/outlet/outlets';
import { StyleSheet, View } from 'react-native';
import { useMeAccess } from '../../../api/session/me';
import { useT } from '../../../i18n/I18nProvider';
import { shopKey } from '../../../i18n/shopKey';
import { fmtIDR, fmtNum } from '../../../kit/format/money';
import { SubText, Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { outletForOrderType } from '../../../order/outletCharges';
import { SAMPLE_PRICE, sampleTotals } from './sampleTotals';

/** What all rates below it come to for a guest. */
export function SampleSum({ outlet }: { outlet: Outlet }) {
  const t = useT();
  const theme = useThemeOnly();
  // The business says whether its prices hold the taxes.
  useMeAccess();
  const { totalRounded } = sampleTotals(outletForOrderType(outlet, 'dine_in'));
  return (
    <View style={[styles.row, { borderColor: theme.rowRule }]}>
      <SubText style={styles.price}>
        {t(shopKey(outlet.vertical, 'settings.tax.samplePrice'), { price: fmtIDR(SAMPLE_PRICE) })}
      </SubText>
      <View style={styles.paid}>
        <Text style={styles.words}>{t(shopKey(outlet.vertical, 'settings.tax.samplePays'))}</Text>
        <View style={styles.sum}>
          <SubText style={styles.currency}>Rp</SubText>
          <Text testID="tax-sample-total" style={styles.total}>
            {fmtNum(totalRounded)}
          </Text>
        </View>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'baseline',
    justifyContent: 'space-between',
    columnGap: 16,
    paddingTop: 16,
    paddingBottom: 12,
    borderBottomWidth: 1,
  },
  price: { fontSize: 15, lineHeight: 24 },
  paid: {
    flexShrink: 1,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'baseline',
    justifyContent: 'flex-end',
    columnGap: 10,
    marginLeft: 'auto',
  },
  words: { fontSize: 15, lineHeight: 24 },
  sum: { flexDirection: 'row', alignItems: 'baseline', gap: 6 },
  currency: { fontSize: 18, lineHeight: 28, fontWeight: '600' },
  total: { fontSize: 34, lineHeight: 42, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
