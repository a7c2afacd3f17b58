/*
 * Lists what can be added from the catalog, narrowed first by `only` and then by the search, and
 * shows a window of the result. The choice goes up through `onPick`, or through `onOwn` for
 * something the list doesn't have. The sheet doesn't close itself after either, so the caller must
 * take it away.
 */
import { useMemo, useState } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { useItemsHere } from '../../catalog/useItemsHere';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { ListSearch } from '../../kit/form/ListSearch';
import { I } from '../../kit/icons/I';
import { useListWindow } from '../../kit/load/useListWindow';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Press } from '../../kit/Press';
import { Rupiah } from '../../kit/text/Rupiah';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { isPerKg } from '../../order/weighedWork';
import { costsFrom, type Pick, picksOf } from './picks';

const SHOWN = 40;

/** What is added to an order. */
export function PickSheet(props: {
  title: string;
  /**
   * Should be the same function from one render to the next: it is a dependency of the memo below,
   * and a new one each time would build the list again.
   */
  only?: (pick: Pick) => boolean;
  onPick: (pick: Pick) => void;
  /** For what isn't in the list, with what was typed. */
  onOwn: (typed: string) => void;
  onClose: () => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const items = useItemsHere();
  const [query, setQuery] = useState('');
  const { only } = props;
  // Typing changes only the query, so the picks aren't built again for each letter.
  const picks = useMemo(() => {
    const all = picksOf(items, locale);
    return only ? all.filter(only) : all;
  }, [items, locale, only]);
  // Trimmed and in small letters on both sides of the match: " Cuci" finds "cuci kering". An empty
  // text is part of every name, so without a search the whole list is found.
  const typed = query.trim().toLowerCase();
  const found = picks.filter(({ name }) => name.toLowerCase().includes(typed));
  // A long list isn't drawn in full; the search still runs over all the picks, not just the ones
  // shown.
  const { shown } = useListWindow(found, SHOWN, query);
  // The row for own work stands after the list whatever was found, so a search without hits still
  // leads somewhere. It passes on the text as typed, capitals included. With taps handled by the
  // rows, one tap picks even while the keyboard is open.
  return (
    <ModalSheet onClose={props.onClose} icon={I.Plus} title={props.title} scroll={false}>
      <ListSearch onPaper value={query} onChange={setQuery} label={t('titipanEdit.search')} />
      <ScrollView keyboardShouldPersistTaps="handled" style={styles.list}>
        {shown.map((pick) => (
          <Press
            key={pick.key}
            onPress={() => props.onPick(pick)}
            style={[styles.row, { borderColor: theme.rowRule }]}
          >
            <Text style={styles.name}>{pick.name}</Text>
            {/* Nobody is asked which piece it is: whoever wants its number on the sale sells it at the till. */}
            {pick.item.tracks_serials && <SubText>{t('serial.without')}</SubText>}
            {costsFrom(pick) && <SubText>{t('tiles.from')}</SubText>}
            <Rupiah amount={pick.price} per={isPerKg(pick.item) ? 'kg' : undefined} style={styles.price} />
          </Press>
        ))}
        <Press
          testID="pick-own"
          onPress={() => props.onOwn(query.trim())}
          style={[styles.row, { borderColor: theme.rowRule }]}
        >
          <I.Plus size={20} color={theme.textSub} />
          <Text style={styles.name}>{t('openItem.titleRetail')}</Text>
        </Press>
      </ScrollView>
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  list: { flexShrink: 1, marginTop: 8 },
  row: { minHeight: 52, flexDirection: 'row', alignItems: 'center', gap: 12, borderTopWidth: 1 },
  name: { flex: 1, fontSize: 15, lineHeight: 20, fontWeight: '600' },
  price: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
});
