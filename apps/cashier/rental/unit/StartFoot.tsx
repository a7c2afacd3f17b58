import type { RentalCategory } from '@meradin/domain/rental/config';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { fmtIDR, fmtNum } from '../../kit/format/money';
import { timeSpan } from '../../kit/format/timeSpan';
import { Note } from '../../kit/settings/Note';
import { Rupiah } from '../../kit/text/Rupiah';
import { SubText } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import type { nextBand } from './nextBand';
import type { StartEstimate } from './startEstimate';

/** What it will cost, as far as that is known, above the button that starts the clock. */
export function StartFoot(props: {
  error: string;
  /** Of what guests spend there. */
  minimum: Pick<RentalCategory, 'min_spend_amount' | 'min_spend_basis'> | undefined;
  estimate: StartEstimate | null;
  /** For whoever plays as long as they like. */
  perHour: number | null;
  /** So many minutes are paid however short they play. */
  leastMinutes: number;
  next: ReturnType<typeof nextBand>;
  clock: (at: number) => string;
  children: ReactNode;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { error, estimate, perHour, leastMinutes, next, clock } = props;
  const { min_spend_amount: minimum, min_spend_basis: basis } = props.minimum ?? {};
  return (
    <View style={[styles.foot, { borderTopColor: theme.rowRule }]}>
      {error !== '' && <Note tone="danger">{error}</Note>}
      {Boolean(minimum) && (
        <Note tone="gold">
          {t(basis === 'hour' ? 'rental.start.minimumHourTpl' : 'rental.start.minimumTpl', {
            amount: fmtIDR(minimum!),
          })}
        </Note>
      )}
      <View style={styles.total}>
        <SubText numberOfLines={2} style={styles.about}>
          {estimate
            ? estimate.tax > 0
              ? t('rental.start.withTaxTpl', { rate: fmtNum(estimate.taxBp / 100) })
              : t('rental.start.estimate')
            : perHour !== null
              ? [
                  t('rental.card.perHourTpl', { price: fmtNum(perHour) }),
                  leastMinutes > 0 && t('rental.start.leastTpl', { time: timeSpan(leastMinutes, t) }),
                  next && t('rental.start.bandTpl', { price: fmtNum(next.perHour), time: clock(next.at) }),
                ]
                  .filter(Boolean)
                  .join(', ')
              : ''}
        </SubText>
        {estimate && <Rupiah amount={estimate.total} style={styles.sum} />}
      </View>
      {props.children}
    </View>
  );
}

const styles = StyleSheet.create({
  foot: { gap: 10, paddingTop: 12, borderTopWidth: 1 },
  total: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 34 },
  about: { flex: 1, fontSize: 14, lineHeight: 18, fontWeight: '500' },
  sum: { fontSize: 28, lineHeight: 34, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
