import { StyleSheet, View } from 'react-native';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { LANG_ORDER } from '../../i18n/lang';
import { shopKey } from '../../i18n/shopKey';
import { ChipRow } from '../../kit/controls/ChipRow';
import { FilterChip } from '../../kit/controls/FilterChip';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PadEntrySheet } from '../../kit/pad/PadEntrySheet';
import { padMoney } from '../../kit/pad/padValue';
import { Text } from '../../kit/text/Text';
import { SECTION_NAMES } from './businessPacks';
import { OwnItemRow } from './OwnItemRow';
import { PackItemCard } from './PackItemCard';
import type { PackItem } from './packParts';
import { packItemGroups, pickAll, setPickPrice, togglePick } from './starterPick';
import type { StarterMenu } from './useStarterMenu';

/** The lists to tick, section by section, with the prices that the owner sells at. */
export function StarterMenuList({ menu, onPrice }: { menu: StarterMenu; onPrice: (item: PackItem) => void }) {
  const t = useT();
  const lang = useCurrentLang();
  const { packs, pack, pick, setPick, isThere, withPackages } = menu;
  const sectionName = (section: string) => SECTION_NAMES[section]?.[LANG_ORDER.indexOf(lang) - 1] ?? section;
  const own = [...pick.keys()].filter(({ category }) => category === '');
  const groups = pack ? packItemGroups(pack, { withPackages }) : [];

  const cards = (items: readonly PackItem[]) => (
    <View style={styles.cards}>
      {items.map((item) => (
        <PackItemCard
          key={item.name[0]}
          item={item}
          price={pick.get(item)}
          isThere={isThere(item)}
          onToggle={() => setPick((now) => togglePick(now, item))}
          onPrice={() => onPrice(item)}
        />
      ))}
      {/* The last row is no wider than the others. */}
      <View style={styles.filler} />
      <View style={styles.filler} />
    </View>
  );
  return (
    <View style={styles.groups}>
      {packs.length > 1 && (
        <ChipRow>
          {packs.map((each) => (
            <FilterChip
              key={each.slug}
              label={t(`starterMenu.pack.${each.slug}`)}
              active={each === pack}
              onPress={() => menu.choosePack(each)}
            />
          ))}
        </ChipRow>
      )}
      {groups.map(({ category, items }) => (
        <View key={category} style={styles.group}>
          <View style={styles.head}>
            <Text style={styles.category}>{sectionName(category)}</Text>
            {items.some((item) => !pick.has(item) && !isThere(item)) && (
              <GhostButton
                accessibilityLabel={t('starterMenu.allOfTpl', { category: sectionName(category) })}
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
      <View style={styles.group}>
        <Text style={styles.category}>{t('starterMenu.own')}</Text>
        {own.length > 0 && cards(own)}
        <OwnItemRow menu={menu} />
      </View>
    </View>
  );
}

/** Asks for the price of one item. */
export function StarterPriceSheet(props: { menu: StarterMenu; item: PackItem | null; onClose: () => void }) {
  const t = useT();
  const { menu, item, onClose } = props;
  if (!item) return null;
  return (
    <PadEntrySheet
      open
      title={item.name[0]}
      initial={String(menu.pick.get(item) ?? item.price)}
      replaceOnType
      primaryLabel={t('common.save')}
      onClose={onClose}
      onSubmit={(text) => {
        menu.setPick((now) => setPickPrice(now, item, padMoney(text)));
        onClose();
      }}
    />
  );
}

/** "Tambah 14 menu", or what has to be done first. */
export function useStarterCta({ pick, vertical, addedCount }: StarterMenu): string {
  const t = useT();
  return pick.size
    ? t(shopKey(vertical, 'starterMenu.submitTpl'), { count: addedCount || pick.size })
    : t(shopKey(vertical, 'starterMenu.none'));
}

const styles = StyleSheet.create({
  groups: { paddingBottom: 24, gap: 20 },
  group: { gap: 10 },
  head: { minHeight: 44, flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  category: { fontSize: 16, lineHeight: 22, fontWeight: '700' },
  cards: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  filler: { flexGrow: 1, flexBasis: 280, marginTop: -8 },
});
