/*
 * Draws the sizes as radio buttons, two to a row, with the full price and a note of what is left.
 * It keeps no choice itself: the chosen size comes in as a prop and a tap hands the new one to
 * `onChange`, which in `WeightSheet` sets the state that the price is worked out from.
 */
import type { CatalogItem, ItemVariant } from '@meradin/wire/catalog/items';
import { StyleSheet, View } from 'react-native';
import { type Priced, unitPrice } from '../../cart/newLine';
import { variantLabel } from '../../catalog/variantLabel';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { Text } from '../../kit/text/Text';
import { ChoiceButton } from './ChoiceButton';
import { useSizesLeft } from './useSizesLeft';

/** The sizes of an item with what one costs in this order. */
export function SizeChoice(props: {
  item: CatalogItem;
  sizes: readonly ItemVariant[];
  /**
   * Compared by id, so another object for the same size still shows as chosen.
   */
  chosen: ItemVariant;
  priced: Priced;
  onChange: (size: ItemVariant) => void;
}) {
  const t = useT();
  const locale = useLocale();
  const leftOf = useSizesLeft(props.item);
  return (
    <View role="radiogroup" aria-label={t('customization.size')}>
      <Text style={styles.title}>{t('customization.size')}</Text>
      <View style={styles.sizes}>
        {props.sizes.map((size, at) => (
          <View key={size.id} style={styles.size}>
            <ChoiceButton
              role="radio"
              label={variantLabel(size, at, { fallback: t('variantPicker.defaultLabel'), locale })}
              amount={unitPrice(props.item, props.priced, size)}
              wholePrice
              note={leftOf(size.id) || undefined}
              chosen={size.id === props.chosen.id}
              onPress={() => props.onChange(size)}
            />
          </View>
        ))}
      </View>
    </View>
  );
}

/**
 * The margin of -4 takes back the padding of 4 around the outer tiles, which keeps them in line
 * with the title and leaves 8 between neighbours. A `gap` would make two tiles of 50% too wide for
 * one row.
 */
const styles = StyleSheet.create({
  title: { marginBottom: 8, fontSize: 15, lineHeight: 20, fontWeight: '700' },
  sizes: { flexDirection: 'row', flexWrap: 'wrap', margin: -4 },
  size: { width: '50%', padding: 4 },
});
