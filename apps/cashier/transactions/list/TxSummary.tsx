import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { fmtCount } from '../../kit/format/count';
import { shortMoney } from '../../kit/format/shortMoney';
import { I, type IconComponent } from '../../kit/icons/I';
import { Skeleton } from '../../kit/load/Skeleton';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { Rupiah } from '../../kit/text/Rupiah';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import type { TxKpis } from '../states/txFigures';

/** What the listed sales come to. A dash where nobody knows. */
export function TxSummary(props: {
  figures: TxKpis | null;
  /** By customers, of the listed sales: the other figures leave those out. */
  owed: number;
  /** Nothing is on its way. */
  failed: boolean;
  /** Names what they count, where it isn't everything. */
  only?: string;
  /** Concerns all of them, and stands at the end. */
  action?: ReactNode;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const isPhone = useIsPhone();
  const { figures, owed, failed, only } = props;
  // Without the unit three of them and the buttons fit into one line of a small phone.
  const sum = (amount = 0) =>
    isPhone ? shortMoney(amount, { showSymbol: false }) : <Rupiah amount={amount} style={styles.value} />;
  const net = t(isPhone ? 'tx.kpi.netShort' : 'tx.kpi.net');
  const tiles: { icon: IconComponent; label: string; value: ReactNode }[] = [
    { icon: I.Cash, label: only ? `${net} · ${only}` : net, value: sum(figures?.net) },
    { icon: I.Receipt, label: t('tx.kpi.count'), value: fmtCount(figures?.count ?? 0) },
  ];
  // Phones have room for three: where there is a debt, no refund isn't worth a word.
  if (!only && (owed === 0 || figures?.refundTotal))
    tiles.push({ icon: I.RotateCcw, label: t('tx.kpi.refund'), value: sum(figures?.refundTotal) });
  if (!only && owed > 0) tiles.push({ icon: I.Users, label: t('tx.kpi.owed'), value: sum(owed) });
  return (
    <View style={[styles.tiles, isPhone && styles.spread]}>
      {tiles.map(({ icon: TileIcon, label, value }) => (
        <View key={label} style={[styles.tile, isPhone && styles.whole]}>
          <View style={styles.head}>
            {!isPhone && <TileIcon size={14} color={theme.textMuted} />}
            <MutedText numberOfLines={1} style={styles.label}>
              {label}
            </MutedText>
          </View>
          {figures || failed ? (
            <Text numberOfLines={1} style={[styles.value, isPhone && styles.small]}>
              {figures ? value : '—'}
            </Text>
          ) : (
            <Skeleton width="70%" height={16} style={styles.bar} />
          )}
        </View>
      ))}
      {!only && props.action}
    </View>
  );
}

const styles = StyleSheet.create({
  tiles: {
    flexDirection: 'row',
    columnGap: 32,
    // The buttons that come with the sums move nothing.
    minHeight: 58,
    paddingTop: 2,
    paddingBottom: 12,
    paddingHorizontal: 14,
  },
  spread: { flexWrap: 'wrap', justifyContent: 'space-between', columnGap: 12, paddingHorizontal: 4 },
  tile: { flexShrink: 1, minWidth: 48 },
  /** No sum may be cut: what has no room goes below. */
  whole: { flexShrink: 0 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  label: { flexShrink: 1, fontSize: 12.5, lineHeight: 16, fontWeight: '600' },
  value: { fontSize: 16, lineHeight: 22, fontWeight: '700', fontVariant: ['tabular-nums'] },
  small: { fontSize: 14 },
  bar: { marginVertical: 3 },
});
