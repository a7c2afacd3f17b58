/*
 * Shows one line telling who changed the item last and when, and opens a sheet with the full list
 * on a tap. useHistory fetches the entries for the item. ItemHistory takes the first of them for
 * its line and hands each one to a HistoryRow. The row gets its wording from historyText and adds
 * the person and the time.
 */
import type { ItemHistoryEntry } from '@meradin/wire/catalog/itemHistory';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { fetchItemAudit } from '../../../api/catalog/itemWrites';
import { outletUtcOffsetMin } from '../../../api/outlet/outlets';
import { useTillOutlet } from '../../../api/outlet/useTillOutlet';
import { useLocale } from '../../../i18n/I18nProvider';
import { outletDayTime } from '../../../kit/format/days';
import { formatRelative } from '../../../kit/format/formatRelative';
import { I } from '../../../kit/icons/I';
import { useFetched } from '../../../kit/load/useFetched';
import { ModalSheet } from '../../../kit/modal/ModalSheet';
import { Press } from '../../../kit/Press';
import { MutedText, SubText, Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { useEditorText } from '../useEditorText';
import { historyText } from './historyText';

/** Who changed the item last; a tap shows everything before that. */
export function ItemHistory({ item }: { item: CatalogItem }) {
  const t = useEditorText();
  const theme = useThemeOnly();
  const locale = useLocale();
  const entries = useHistory(item);
  const [isOpen, setOpen] = useState(false);
  // Nothing is sorted here, so the line is right only as long as fetchItemAudit answers with the
  // newest entry first. An empty list leaves this undefined, and then nothing is drawn.
  const [latest] = entries;
  if (!latest) return null;
  const label = t('itemHistory.latestTpl', {
    name: latest.user_name,
    when: formatRelative(latest.changed_at, t, locale),
  });
  return (
    <>
      <Press label={label} onPress={() => setOpen(true)} style={styles.line}>
        <I.History size={16} color={theme.textMuted} />
        <SubText style={styles.latest}>{label}</SubText>
        <I.Chevron size={16} color={theme.textMuted} />
      </Press>
      {isOpen && (
        <ModalSheet title={t('itemHistory.title')} width={520} onClose={() => setOpen(false)}>
          {entries.map((entry) => (
            <HistoryRow key={entry.id} entry={entry} item={item} locale={locale} />
          ))}
        </ModalSheet>
      )}
    </>
  );
}

function HistoryRow(props: { entry: ItemHistoryEntry; item: CatalogItem; locale: string }) {
  const t = useEditorText();
  const theme = useThemeOnly();
  const { entry, item, locale } = props;
  // The time of a change is told by the outlet's offset from UTC, not by the time zone of the
  // device.
  const offset = outletUtcOffsetMin(useTillOutlet()?.id ?? '');
  // An item without variants passes an empty list, and the title then names no size.
  const { title, change } = historyText(entry, t, item.variants ?? [], locale);
  return (
    <View style={[styles.row, { borderColor: theme.rowRule }]}>
      <Text style={styles.title}>{title}</Text>
      {change !== '' && <Text style={styles.change}>{change}</Text>}
      <MutedText style={styles.who}>
        {[entry.user_name, outletDayTime(entry.changed_at, offset, locale)].filter(Boolean).join(' · ')}
      </MutedText>
    </View>
  );
}

/** Read again whenever the item changes. Without a connection there is none to show. */
function useHistory({ id, updated_at }: CatalogItem): readonly ItemHistoryEntry[] {
  // The answer carries the id it was asked for, so the next line can tell whose entries it holds.
  // updated_at is among the dependencies because a save keeps the id but adds to the history.
  const known = useFetched(async () => ({ of: id, entries: await fetchItemAudit(id) }), [id, updated_at]);
  // Should the last answer still be that of another item, the ids differ and the list is empty, so
  // one item never shows the history of another.
  return known?.of === id ? known.entries : [];
}

const styles = StyleSheet.create({
  line: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 8, marginTop: 8 },
  latest: { flex: 1, fontSize: 13, lineHeight: 18 },
  row: { gap: 2, paddingVertical: 10, borderBottomWidth: 1 },
  title: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  change: { fontSize: 15, lineHeight: 20, fontVariant: ['tabular-nums'] },
  who: { fontSize: 13, lineHeight: 18 },
});
