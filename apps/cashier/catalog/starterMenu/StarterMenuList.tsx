import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { LANG_ORDER } from '../../i18n/lang';
import { shopKey } from '../../i18n/shopKey';
import { GhostButton } from '../../kit/controls/GhostButton';
import { TextField } from '../../kit/form/TextField';
import { I } from '../../kit/icons/I';
import { Text } from '../../kit/text/Text';
import { OwnItemRow } from './OwnItemRow';
import { PackChips } from './PackChips';
import { PackItemCard } from './PackItemCard';
import { PickPrices, PriceNote } from './PickPrices';
import type { PackItem, PackNames } from './packs/packParts';
import { StarterPriceSheet } from './StarterPriceSheet';
import { packItemGroups, pickAll, togglePick } from './starterPick';
import type { StarterMenu } from './useStarterMenu';

/** The lists to tick, section by section, with the prices that the owner sells at. */
export function StarterMenuList({ menu }: { menu: StarterMenu }) {
  const t = useT();
  const lang = useCurrentLang();
  const { pack, pick, setPick, isThere, written, outlet } = menu;
  const [query, setQuery] = useState('');
  const [priced, setPriced] = useState<PackItem | null>(null);
  const sectionName = (names: PackNames) => names[LANG_ORDER.indexOf(lang)] ?? names[0];
  const word = query.trim().toLowerCase();
  const groups = (pack ? packItemGroups(pack, outlet) : [])
    .map(({ category, items }) => ({
      category: sectionName(category),
      items: items.filter(({ name }) => name.some((each) => each.toLowerCase().includes(word))),
    }))
    .filter(({ items }) => items.length > 0);

  const cards = (items: readonly PackItem[]) => (
    <View style={styles.cards}>
      {items.map((item) => (
        <PackItemCard
          key={item.name[0]}
          item={item}
          price={menu.priceOf(item)}
          isPicked={pick.has(item)}
          isThere={isThere(item)}
          onToggle={() => setPick((now) => togglePick(now, item))}
          onPrice={() => setPriced(item)}
        />
      ))}
      {/* The last row is no wider than the others. */}
      <View style={styles.filler} />
      <View style={styles.filler} />
    </View>
  );
  const own = (
    <View style={styles.group}>
      <Text style={styles.category}>{t('starterMenu.own')}</Text>
      {written.length > 0 && cards(written)}
      <OwnItemRow menu={menu} />
      <StarterPriceSheet menu={menu} item={priced} onClose={() => setPriced(null)} />
    </View>
  );
  if (!pack)
    return (
      <View style={styles.groups}>
        {own}
        <View style={styles.group}>
          <Text style={styles.category}>{t('starterMenu.others')}</Text>
          <PackChips menu={menu} />
        </View>
      </View>
    );
  return (
    <View style={styles.groups}>
      <View style={styles.group}>
        <PackChips menu={menu} />
        <TextField
          value={query}
          onChangeText={setQuery}
          placeholder={t('starterMenu.search')}
          accessibilityLabel={t('starterMenu.search')}
          prefixIcon={I.Search}
          purpose="search"
          maxLength={50}
        />
        <PickPrices menu={menu} />
      </View>
      {word !== '' && groups.length === 0 && (
        <Text style={styles.none}>{t('starterMenu.notFoundTpl', { word: query.trim() })}</Text>
      )}
      {groups.map(({ category, items }) => (
        <View key={category} style={styles.group}>
          <View style={styles.head}>
            <Text style={styles.category}>{category}</Text>
            {items.some((item) => !pick.has(item) && !isThere(item)) && (
              <GhostButton
                accessibilityLabel={t('starterMenu.allOfTpl', { category })}
                onPress={() =>
                  setPick((now) =>
                    pickAll(
                      now,
                      items.filter((item) => !isThere(item)),
                    ),
                  )
                }
              >
                {t('starterMenu.all')}
              </GhostButton>
            )}
          </View>
          {cards(items)}
        </View>
      ))}
      {groups.length > 0 && <PriceNote menu={menu} />}
      {own}
    </View>
  );
}

/** "Tambah 14 menu", or what has to be done first. */
export function useStarterCta({ pick, outlet, addedCount }: StarterMenu): string {
  const t = useT();
  return pick.size
    ? t(shopKey(outlet.vertical, 'starterMenu.submitTpl'), { count: addedCount })
    : t(shopKey(outlet.vertical, 'starterMenu.none'));
}

const styles = StyleSheet.create({
  groups: { paddingBottom: 24, gap: 20 },
  group: { gap: 10 },
  head: { minHeight: 44, flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  category: { fontSize: 16, lineHeight: 22, fontWeight: '700' },
  cards: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  filler: { flexGrow: 1, flexBasis: 280, marginTop: -8 },
  none: { fontSize: 15, lineHeight: 21 },
});
