import type { FloorTable } from '@meradin/wire/tables';
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import { clockAt } from '../../kit/format/clock';
import { fmtIDR } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { StatusLabel } from '../../kit/settings/StatusLabel';
import { Rupiah } from '../../kit/text/Rupiah';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { type PickerStatus, pickerStatusLook } from '../states/pickerStatus';
import { bookingTint, tableStatusKey, tableStatusTone } from '../states/statusLook';
import type { tableElapsedTone } from '../states/tableElapsedTone';
import { tableNeedsCleaning } from '../states/tableStatus';

interface TableTileProps {
  table: FloorTable;
  status: PickerStatus;
  /** Of the guests who sit there: how many bills they have, what is due on them, since when and who they are. */
  bills: number;
  due: number;
  since: string;
  sinceTone: ReturnType<typeof tableElapsedTone>;
  name: string;
  /** The order before the cashier belongs there. */
  isCurrent: boolean;
  onPick: (tableId: string) => void;
  onMore: (tableId: string) => void;
}

/** A table as it looks from the counter: free, or whose, for how long and for how much. */
export const TableTile = memo(function TableTile(props: TableTileProps) {
  const t = useT();
  const theme = useThemeOnly();
  const { table, status, bills, due, since, name } = props;
  const { code } = table;
  const { key, tone } = pickerStatusLook(status, false, theme.dark);
  const word = t(key);
  const isResting = status === 'dirty' || status === 'rusak';
  const isEmpty = status === 'kosong';
  const about = bills > 0 ? since : table.seats && !isResting ? t('tables.seatsTpl', { n: table.seats }) : '';
  const inks = { muted: theme.textMuted, gold: theme.tonesGold.fg, rose: theme.tonesRose.fg };
  return (
    <View
      style={[
        styles.tile,
        {
          backgroundColor:
            status === 'booking' ? bookingTint(theme.dark) : isEmpty ? undefined : theme.surface,
          boxShadow: isEmpty ? undefined : theme.liftShadow,
          borderColor: props.isCurrent ? theme.chosen : 'transparent',
        },
      ]}
    >
      {/* An empty place looks empty. */}
      {isEmpty && <View style={[styles.pale, { backgroundColor: theme.surface }]} />}
      <Press
        testID={`table-card-${code}`}
        label={[`${code} ${word}`, bills > 0 && fmtIDR(due), name].filter(Boolean).join(', ')}
        selected={props.isCurrent}
        onPress={() => props.onPick(table.id)}
        onLongPress={() => props.onMore(table.id)}
        style={styles.body}
      >
        <Text numberOfLines={1} style={[styles.code, isResting && { color: theme.textMuted }]}>
          {code}
        </Text>
        <View style={styles.state}>
          <StatusLabel testID={`table-status-${code}`} label={word} dot={tone.dot} color={tone.word} shrink />
          <Text
            numberOfLines={1}
            style={[styles.about, { color: inks[bills > 0 ? props.sinceTone : 'muted'] }]}
          >
            {about}
          </Text>
        </View>
        {bills > 0 && tableNeedsCleaning(table) && (
          <StatusLabel
            testID={`table-cleaning-${code}`}
            label={t(tableStatusKey('dirty'))}
            dot={tableStatusTone('dirty', theme.dark).dot}
            color={theme.textMuted}
            size={12}
          />
        )}
        {bills > 0 ? (
          <View testID={`table-card-bill-${code}`} style={styles.foot}>
            <Rupiah amount={due} style={styles.due} />
            <Text numberOfLines={1} style={[styles.name, { color: theme.textSub }]}>
              {bills > 1 ? t('tables.card.billsTpl', { n: bills }) : name}
            </Text>
          </View>
        ) : (
          <Caption table={table} status={status} />
        )}
      </Press>
      <Press
        label={t('tables.moreTpl', { code })}
        testID={`table-more-${code}`}
        onPress={() => props.onMore(table.id)}
        style={styles.more}
      >
        <I.More size={18} color={theme.textMuted} />
      </Press>
    </View>
  );
});

/** What there is to know of a table without guests. */
function Caption({ table, status }: Pick<TableTileProps, 'table' | 'status'>) {
  const { textMuted } = useThemeOnly();
  const locale = langToLocale(useCurrentLang());
  const { reserved_at, reserved_for_name, maintenance_reason } = table;
  const caption =
    status === 'booking'
      ? [clockAt(reserved_at, locale), reserved_for_name?.trim()].filter(Boolean).join(' · ')
      : status === 'rusak' && maintenance_reason;
  return (
    <Text numberOfLines={1} style={[styles.name, styles.caption, { color: textMuted }]}>
      {caption}
    </Text>
  );
}

const styles = StyleSheet.create({
  tile: { flex: 1, minHeight: 124, borderRadius: 16, borderWidth: 2 },
  pale: { position: 'absolute', top: -2, right: -2, bottom: -2, left: -2, borderRadius: 16, opacity: 0.5 },
  body: { flex: 1, gap: 4, padding: 12, borderRadius: 14 },
  code: { paddingRight: 32, fontSize: 22, lineHeight: 28, fontWeight: '700' },
  state: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 8 },
  about: { flexShrink: 0, fontSize: 13, lineHeight: 18, fontWeight: '600', fontVariant: ['tabular-nums'] },
  foot: { marginTop: 'auto', flexDirection: 'row', alignItems: 'baseline', gap: 8 },
  due: { flexShrink: 0, fontSize: 15, lineHeight: 20, fontWeight: '700' },
  name: { flexShrink: 1, fontSize: 13, lineHeight: 20, fontWeight: '500' },
  caption: { marginTop: 'auto' },
  more: {
    position: 'absolute',
    top: 0,
    right: 0,
    width: 44,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
