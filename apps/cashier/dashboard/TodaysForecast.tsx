import type { SalesForecast } from '@meradin/wire/reports/salesForecast';
import { StyleSheet, View } from 'react-native';
import { fetchSalesForecast } from '../api/reports/salesForecast';
import { useT } from '../i18n/I18nProvider';
import { fmtIDR } from '../kit/format/money';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { useReport } from '../reports/load/useReport';

interface TodaysForecastProps {
  today: string;
  /** Every outlet when missing. */
  outletId: string | undefined;
  /** What has come in by now. */
  received: number;
  follows: unknown;
}

const isEmpty = () => false;

/** What the day is likely to come to; nothing once it has got there. */
export function TodaysForecast({ today, outletId, received, follows }: TodaysForecastProps) {
  const t = useT();
  const theme = useThemeOnly();
  const { data } = useReport<SalesForecast>({
    ...{ id: 'forecast', params: { outletId, today }, isEmpty, follows },
    fetch: () => fetchSalesForecast(outletId),
  });
  const expected = data?.days.find(({ date }) => date === today)?.expected_minor ?? 0;
  // Its line is free from the start: what stands below must not move when it comes.
  if (expected <= received) return <View style={styles.line} />;
  return (
    <Text testID="dasbor-forecast" style={[styles.text, { color: theme.textSub }]}>
      {t('dasbor.forecastTpl', { amount: fmtIDR(expected) })}
    </Text>
  );
}

const styles = StyleSheet.create({
  line: { height: 20 },
  text: { fontSize: 14, lineHeight: 20, fontWeight: '500', fontVariant: ['tabular-nums'] },
});
