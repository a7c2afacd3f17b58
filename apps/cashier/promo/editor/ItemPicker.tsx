/*
 * Shows a sheet where items are searched by name and ticked. The search text is the only state
 * held here: the chosen ids come in as a set, and a tap merely reports an id, so a tick changes
 * once the parent passes another set. The button and the closing of the sheet do the same thing,
 * as there is nothing left to hand over.
 */
import type { PromoItem } from '@meradin/domain/promo/draft/promoItem';
import { useState } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { ListSearch } from '../../kit/form/ListSearch';
import { fmtNum } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { Press } from '../../kit/Press';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';

/** Chooses what an offer is about; what is sold by weight has no units to give away. */
export function ItemPicker(props: {
  items: readonly PromoItem[];
  chosen: ReadonlySet<string>;
  onToggle: (itemId: string) => void;
  onClose: () => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const [query, setQuery] = useState('');
  // Outer spaces and capitals don't count: ' Kopi ' becomes 'kopi' and finds 'Es Kopi'.
  const wanted = query.trim().toLowerCase();
  // Weighed items get no row, even when the caller passes them or has their id in `chosen`.
  const shown = props.items.filter(({ name, weighed }) => !weighed && name.toLowerCase().includes(wanted));
  return (
    <ButtonSheet
      scroll={false}
      title={t('promoEditor.pick')}
      onClose={props.onClose}
      label={t('common.done')}
      onPress={props.onClose}
    >
      <ListSearch value={query} onChange={setQuery} label={t('promoEditor.search')} onPaper />
      <FlatList
        data={shown}
        keyExtractor={({ id }) => id}
        keyboardShouldPersistTaps="handled"
        initialNumToRender={12}
        style={styles.list}
        renderItem={({ item }) => {
          // The list draws its rows again when its props change. This function reads `chosen` and
          // is made inside the component, so ticks follow; moved out or held fixed, it would need
          // `extraData`.
          const isChosen = props.chosen.has(item.id);
          return (
            <Press
              role="checkbox"
              checked={isChosen}
              label={item.name}
              onPress={() => props.onToggle(item.id)}
              style={[styles.row, { borderColor: theme.surfaceBorder }]}
            >
              <Text numberOfLines={1} style={[styles.name, isChosen && styles.bold]}>
                {item.name}
              </Text>
              <SubText style={styles.price}>{fmtNum(item.price)}</SubText>
              <View style={styles.mark}>{isChosen && <I.Check size={20} color={theme.text} />}</View>
            </Press>
          );
        }}
      />
    </ButtonSheet>
  );
}

/**
 * The sheet is told not to scroll, so the list has a height of its own to scroll in. `mark` keeps
 * its width without a tick, which holds the prices in line.
 */
const styles = StyleSheet.create({
  list: { height: 380, marginTop: 8 },
  row: { minHeight: 52, flexDirection: 'row', alignItems: 'center', gap: 12, borderBottomWidth: 1 },
  name: { flex: 1, fontSize: 15, lineHeight: 20, fontWeight: '500' },
  bold: { fontWeight: '700' },
  price: { fontSize: 15, lineHeight: 20, fontVariant: ['tabular-nums'] },
  mark: { width: 24 },
});
