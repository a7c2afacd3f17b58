import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { fetchStaffSummaryTotals } from '../../api/service/commission';
import { onOrderStreamSignal } from '../../api/stream/streamSignals';
import { useT } from '../../i18n/I18nProvider';
import { fmtNum } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useCan } from '../../session/permissions/useCan';
import { requestServiceTransaksi } from '../../shell/serviceRequests';

/** Work that nobody is named on earns nobody anything: it leads to those sales. */
export function UnassignedWork({ outletId, today }: { outletId: string; today: string }) {
  const t = useT();
  const { tonesGold } = useThemeOnly();
  const maySee = useCan('report.sales.view');
  const [work, setWork] = useState({ lines: 0, total: 0 });
  useEffect(() => {
    if (!maySee || !outletId) return;
    const read = () =>
      void fetchStaffSummaryTotals(outletId, today, today).then(
        ({ unassigned }) => setWork(unassigned),
        () => undefined,
      );
    read();
    return onOrderStreamSignal((of, signal) => {
      if (of === outletId && (signal.kind === 'antrian_changed' || signal.isBack)) read();
    });
  }, [outletId, today, maySee]);
  if (work.lines === 0) return null;
  const title = t('payouts.unassignedTpl', { n: work.lines });
  return (
    <Press
      label={title}
      onPress={() => requestServiceTransaksi()}
      style={[styles.row, { backgroundColor: tonesGold.bg }]}
    >
      <I.AlertTri size={20} color={tonesGold.fg} />
      <View style={styles.texts}>
        <Text style={[styles.title, { color: tonesGold.fg }]}>{title}</Text>
        <Text style={[styles.sub, { color: tonesGold.fg }]}>{t('payouts.unassignedHint')}</Text>
      </View>
      <Text style={[styles.title, { color: tonesGold.fg }]}>{fmtNum(work.total)}</Text>
      <I.Chevron size={18} color={tonesGold.fg} />
    </Press>
  );
}

const styles = StyleSheet.create({
  row: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingVertical: 10,
    paddingHorizontal: 16,
    borderRadius: 16,
  },
  texts: { flex: 1, minWidth: 0 },
  title: { fontSize: 14.5, lineHeight: 19, fontWeight: '700' },
  sub: { fontSize: 13, lineHeight: 17 },
});
