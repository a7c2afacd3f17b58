import { localDate } from '@meradin/domain/schedule/localDate';
import { StyleSheet, View } from 'react-native';
import { clockNow } from '../../api/http/serverClock';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { dayLabel } from '../../kit/dates/dayLabel';
import { MutedText, Text } from '../../kit/text/Text';
import { DAY_MS, outletMidnightMs } from '../api/txPeriod';
import { DAY_HEIGHT } from './txRows';

/** The day on which the sales below it were paid. */
export function DayHeading(props: { midnight: number; count: number; offsetMin: number }) {
  const t = useT();
  const locale = useLocale();
  const { midnight, count } = props;
  const ago = (outletMidnightMs(clockNow(), props.offsetMin) - midnight) / DAY_MS;
  const day = localDate(midnight, props.offsetMin);
  const name =
    ago === 0 ? t('tx.period.today') : ago === 1 ? t('tx.period.yesterday') : dayLabel(day, locale);
  return (
    <View style={styles.heading}>
      <Text role="heading" style={styles.day}>
        {name}
      </Text>
      <MutedText style={styles.count}>{t('tx.dayCountTpl', { n: count })}</MutedText>
    </View>
  );
}

const styles = StyleSheet.create({
  heading: { height: DAY_HEIGHT, flexDirection: 'row', alignItems: 'center', gap: 8 },
  day: { fontSize: 15, lineHeight: 20, fontWeight: '700' },
  count: { fontSize: 13, lineHeight: 18 },
});
