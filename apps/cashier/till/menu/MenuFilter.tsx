/*
 * Draws the bar above the tiles: the search, a strip of category chips that scrolls sideways, and
 * whatever the caller puts at the end. The chosen category isn't kept here. A chip writes it to
 * the sell filter, and the hook that reads it there brings the new choice back into this bar.
 * Category names serve as keys throughout, and some are reserved for selections such as best
 * sellers, so they are translated only when they become a label.
 */
import { memo, type ReactNode, useRef } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { pickCategoryIcon } from '../../catalog/pickCategoryIcon';
import { ALL_CATEGORY_LABEL, OTHER_CATEGORY_LABEL } from '../../catalog/projectCatalog';
import { useT } from '../../i18n/I18nProvider';
import type { Translate } from '../../i18n/translate';
import { I, type IconComponent } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useTillKind } from '../../order/tillKind';
import { useArrowKeys } from '../../platform/arrowKeys';
import { SearchField } from './SearchField';
import { BEST_SELLERS, SOLD_OUT, showCategory, useShownCategory } from './sellFilter';

/** Search and categories, above the tiles. Whoever types in the search redraws that alone. */
export const MenuFilter = memo(function MenuFilter(props: {
  /**
   * Must not repeat a name, since the names are also the React keys of the chips.
   */
  categories: readonly string[];
  /** How many can't be sold now. */
  soldOut: number;
  narrow: boolean;
  /** The search stands elsewhere. */
  withoutSearch?: boolean;
  end?: ReactNode;
}) {
  const { categories, narrow } = props;
  const t = useT();
  const category = useShownCategory();
  // Tills with low tiles get chips without icons.
  const { hasLowTiles } = useTillKind();
  // The filter may hold a category that the menu no longer has. If "Drinks" was chosen and is now
  // called "Beverages", the chip for all items is marked, not none at all.
  const chosen = categories.includes(category) ? category : ALL_CATEGORY_LABEL;
  // One alone leaves nothing to choose.
  const choices = categories.length > 1 ? categories : [];
  const chips = useRef<ScrollView>(null);
  useArrowKeys(chips);
  // The strip lets a tap on a chip through while the keyboard is open, so changing the category
  // after typing takes one tap.
  return (
    <View style={[styles.row, narrow && styles.narrowRow]}>
      {!props.withoutSearch && <SearchField iconOnly={narrow} />}
      <ScrollView
        ref={chips}
        horizontal
        showsHorizontalScrollIndicator={false}
        keyboardShouldPersistTaps="handled"
        style={styles.chips}
        contentContainerStyle={[styles.chipRow, narrow && styles.narrowRow]}
      >
        {choices.map((name) => (
          <CategoryChip
            key={name}
            category={name}
            label={name === SOLD_OUT ? `${t('till.soldOut')} ${props.soldOut}` : labelOf(name, t)}
            chosen={name === chosen}
            narrow={narrow}
            withoutIcon={hasLowTiles}
          />
        ))}
      </ScrollView>
      {props.end && <View style={styles.end}>{props.end}</View>}
    </View>
  );
});

/**
 * Gives reserved names their translation and leaves a shop's own categories as they were written.
 * Sold out is missing here because its label needs the count, which the caller adds.
 */
const labelOf = (category: string, t: Translate) => {
  if (category === BEST_SELLERS) return t('kasir.bestSellers.chip');
  if (category === ALL_CATEGORY_LABEL) return t('till.allItems');
  return category === OTHER_CATEGORY_LABEL ? t('till.otherItems') : category;
};

/**
 * Looked up before an icon is picked by name. Most categories have no entry, hence the partial
 * type and the fallback at the lookup.
 */
const SELECTION_ICONS: Partial<Record<string, IconComponent>> = {
  [BEST_SELLERS]: I.Crown,
  [SOLD_OUT]: I.Ban,
};

/**
 * Its props are plain strings and booleans, so the memo compares them by value: another choice
 * redraws the chip that loses the mark and the one that gets it.
 */
const CategoryChip = memo(function CategoryChip(props: {
  category: string;
  label: string;
  chosen: boolean;
  narrow: boolean;
  withoutIcon: boolean;
}) {
  const theme = useThemeOnly();
  const Icon = SELECTION_ICONS[props.category] ?? I[pickCategoryIcon(props.category)];
  const ink = props.chosen ? theme.onChosen : theme.textSub;
  return (
    <Press
      selected={props.chosen}
      onPress={() => showCategory(props.category)}
      style={[
        styles.chip,
        props.narrow && styles.narrowChip,
        props.withoutIcon && styles.bareChip,
        { backgroundColor: props.chosen ? theme.chosen : theme.surface },
      ]}
    >
      {!props.withoutIcon && <Icon size={18} color={ink} />}
      <Text style={[styles.chipText, props.chosen && styles.chosenText, { color: ink }]}>{props.label}</Text>
    </Press>
  );
});

/**
 * Later styles win in a chip. A narrow one without an icon therefore has 14 on the left, from
 * bareChip, and 11 on the right, from narrowChip. When room runs out the strip shrinks, while the
 * part at the end keeps its width.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 8, height: 44, flexShrink: 0, paddingLeft: 8, marginBottom: 6 },
  narrowRow: { gap: 6 },
  chips: { flexGrow: 0, flexShrink: 1 },
  end: { flexShrink: 0, flexDirection: 'row', gap: 8, marginLeft: 'auto', paddingRight: 8 },
  chipRow: { gap: 8, paddingRight: 8 },
  chip: {
    height: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 7,
    paddingLeft: 12,
    paddingRight: 14,
    borderRadius: 14,
  },
  bareChip: { paddingLeft: 14 },
  narrowChip: { gap: 5, paddingLeft: 9, paddingRight: 11 },
  chipText: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
  chosenText: { fontWeight: '700' },
});
