/*
 * Shows for each of the last closes whether the counted cash matched, or by how much it was short
 * or over. Everything comes from `closes`, in the order given, and the sign of `variance_minor`
 * alone decides wording and colour. Rows are keyed by outlet, so the list may hold just one close
 * per outlet.
 */
import type { DashboardAttention } from '@meradin/wire/reports/dashboard';
import { StyleSheet, View } from 'react-native';
import { outletUtcOffsetMin } from '../../api/outlet/outlets';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { outletDayTime } from '../../kit/format/days';
import { fmtIDR } from '../../kit/format/money';
import { MutedText, SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { ReportCard } from '../../reports/cards/ReportCard';
import { CardLink } from './CardLink';
import { useCardEdge } from './useCardEdge';

/** Whether the cash agreed when the drawer was counted last. */
export function ClosesCard(props: {
  closes: DashboardAttention['last_closes'];
  /**
   * Without it the head shows the title alone.
   */
  onOpen: (() => void) | undefined;
}) {
  const { closes, onOpen } = props;
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  // With several closes the rows must be told apart by outlet; a single one says who closed it
  // instead. The time is shown at the offset of the row's own outlet, not that of the device. A
  // variance of -20,000 reads as short by 20,000 in rose, 20,000 as over in the same rose, and
  // only exactly 0 is green.
  return (
    <ReportCard testID="dasbor-closes" style={[styles.card, useCardEdge()]}>
      <View style={styles.row}>
        <SubText role="heading" style={styles.title}>
          {t('dasbor.recon.title')}
        </SubText>
        {onOpen && <CardLink label={t('dasbor.recon.all')} onPress={onOpen} />}
      </View>
      {closes.map(({ outlet_id, outlet_name, cashier_name, closed_at, variance_minor: variance }) => (
        <View key={outlet_id} style={styles.row}>
          <View style={styles.who}>
            <Text style={styles.name}>
              {closes.length > 1 ? outlet_name : t('reports.z.closedByTpl', { name: cashier_name })}
            </Text>
            <MutedText style={styles.when}>
              {outletDayTime(closed_at, outletUtcOffsetMin(outlet_id), locale)}
            </MutedText>
          </View>
          <Text style={[styles.result, { color: variance === 0 ? theme.tonesGreen.fg : theme.tonesRose.fg }]}>
            {variance === 0
              ? t('dasbor.recon.fits')
              : t(variance < 0 ? 'dasbor.recon.shortTpl' : 'dasbor.recon.overTpl', {
                  amount: fmtIDR(Math.abs(variance)),
                })}
          </Text>
        </View>
      ))}
    </ReportCard>
  );
}

const styles = StyleSheet.create({
  card: { gap: 10 },
  title: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
  who: { flexShrink: 1 },
  name: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
  when: { fontSize: 12.5, lineHeight: 16 },
  result: { fontSize: 15, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
