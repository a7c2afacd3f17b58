import { StyleSheet, View } from 'react-native';
import { useCurrentLang, useT } from '../i18n/I18nProvider';
import { langToLocale } from '../i18n/lang';
import { GhostButton } from '../kit/controls/GhostButton';
import { clockAt } from '../kit/format/clock';
import { I } from '../kit/icons/I';
import { ModalSheet } from '../kit/modal/ModalSheet';
import { Press } from '../kit/Press';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { cartOfParked, type ParkedOrder, parkedLineSummary } from './parkedOrders';

interface ParkedOrdersSheetProps {
  open: boolean;
  parked: readonly ParkedOrder[];
  onClose: () => void;
  onRestore: (id: string) => void;
  onDiscard: (id: string) => void;
}

/** Orders that were put aside, the latest first. */
export function ParkedOrdersSheet({ open, parked, onClose, onRestore, onDiscard }: ParkedOrdersSheetProps) {
  const t = useT();
  const theme = useThemeOnly();
  const latestFirst = [...parked].sort((a, b) => b.parkedAt - a.parkedAt);
  return (
    <ModalSheet
      open={open}
      title={t('parkedOrders.title')}
      subtitle={parked.length > 0 ? t('parkedOrders.countTpl', { n: parked.length }) : undefined}
      icon={I.Hold}
      width={560}
      onClose={onClose}
    >
      {latestFirst.map((entry, at) => (
        <ParkedRow
          key={entry.id}
          entry={entry}
          isFirst={at === 0}
          onRestore={() => onRestore(entry.id)}
          onDiscard={() => onDiscard(entry.id)}
        />
      ))}
      {parked.length === 0 && (
        <View style={styles.empty}>
          <Text style={styles.name}>{t('parkedOrders.empty')}</Text>
          <Text style={[styles.second, { color: theme.textMuted, textAlign: 'center' }]}>
            {t('parkedOrders.emptyHint')}
          </Text>
        </View>
      )}
    </ModalSheet>
  );
}

function ParkedRow(props: {
  entry: ParkedOrder;
  isFirst: boolean;
  onRestore: () => void;
  onDiscard: () => void;
}) {
  const { entry, isFirst, onRestore, onDiscard } = props;
  const t = useT();
  const theme = useThemeOnly();
  const time = clockAt(entry.parkedAt, langToLocale(useCurrentLang()));
  const { table, guests = 0 } = cartOfParked(entry);
  const place = table ? t('parkedOrders.tableTpl', { code: table.code }) : t(`orderType.${entry.orderType}`);
  const context = [time, place, guests > 0 && t('parkedOrders.guestsTpl', { n: guests })];
  return (
    <View style={[styles.row, !isFirst && { borderTopWidth: 1, borderColor: theme.rowRule }]}>
      <View style={styles.texts}>
        <Text numberOfLines={2} style={styles.name}>
          {parkedLineSummary(entry.order, t)}
        </Text>
        <Text style={[styles.second, { color: theme.textMuted }]}>{context.filter(Boolean).join(' · ')}</Text>
      </View>
      <Press label={t('parkedOrders.discardTpl', { time })} onPress={onDiscard} style={styles.discard}>
        <I.Trash size={20} color={theme.textMuted} />
      </Press>
      <GhostButton onPress={onRestore}>{t('parkedOrders.resume')}</GhostButton>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { minHeight: 72, flexDirection: 'row', alignItems: 'center', gap: 8 },
  texts: { flex: 1, gap: 2 },
  name: { fontSize: 15, lineHeight: 19, fontWeight: '600' },
  second: { fontSize: 13, lineHeight: 18 },
  discard: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  empty: { paddingVertical: 32, alignItems: 'center', gap: 6 },
});
