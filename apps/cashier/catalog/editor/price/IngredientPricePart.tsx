/*
 * Shows what an ingredient is bought for, one row for each selectable size, and opens a sheet to
 * set the price of the row tapped. Each row gets an Ingredient built from the item and that size;
 * a tap puts the same object into state, which is what mounts PriceSheet, and closing it clears
 * the state again. Without sight of costs, or with a hidden cost on the item, nothing is rendered.
 * Someone who may see costs but not edit them still gets the rows, disabled.
 */
import { recipeUnitChoices } from '@meradin/domain/costing/units';
import type { CatalogItem, ItemVariant } from '@meradin/wire/catalog/items';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { FormPart } from '../../../kit/form/FormPart';
import { I } from '../../../kit/icons/I';
import { Press } from '../../../kit/Press';
import { Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { useCostAccess } from '../../costAccess';
import { selectableVariants } from '../../variantLabel';
import { costMicrosOf, type Ingredient, unitPriceText } from '../recipe/ingredient';
import { useIngredientName } from '../recipe/ingredientNames';
import { PriceSheet } from '../recipe/PriceSheet';
import { useEditorText } from '../useEditorText';

/** What an ingredient is bought for, by the kilogram or the sack. */
export function IngredientPricePart({ item }: { item: CatalogItem }) {
  const t = useEditorText();
  const theme = useThemeOnly();
  const access = useCostAccess();
  const nameOf = useIngredientName();
  // The ingredient as it was when its row was tapped. It isn't rebuilt if the item changes while
  // the sheet is open; undefined means no sheet.
  const [priced, setPriced] = useState<Ingredient>();
  // Has to stay below the hooks, as React needs them called in the same order on each render.
  if (!access.visible || item.cost_hidden) return null;
  const stockUnit = item.base_unit_label ?? '';
  const altUnits = item.alt_units ?? [];
  // A size's cost counts as soon as its unit_cost_minor isn't undefined, and the item's cost is
  // used otherwise. A cost that comes to 0 turns into null here, so the row asks for a price in
  // gold rather than showing a price of nothing.
  const ingredientOf = (size: ItemVariant): Ingredient => ({
    variantId: size.id,
    itemId: item.id,
    name: nameOf(item.id, size.id, ''),
    stockUnit,
    altUnits,
    units: recipeUnitChoices(stockUnit, altUnits),
    costMicros: costMicrosOf(size.unit_cost_minor === undefined ? item : size) || null,
  });
  return (
    <FormPart label={t('recipe.buyingPrice')} hint={t('recipe.buyingPriceHint')}>
      <View>
        {selectableVariants(item.variants ?? []).map((size) => {
          const ingredient = ingredientOf(size);
          const { costMicros, name } = ingredient;
          return (
            <Press
              key={size.id}
              label={name}
              disabled={!access.editable}
              onPress={() => setPriced(ingredient)}
              style={[styles.row, { borderColor: theme.rowRule }]}
            >
              <Text style={styles.name}>{name}</Text>
              <Text style={[styles.price, !costMicros && { color: theme.tonesGold.fg }]}>
                {costMicros ? unitPriceText(t, costMicros, stockUnit) : t('recipe.setPrice')}
              </Text>
              <I.Chevron size={18} color={theme.textMuted} />
            </Press>
          );
        })}
      </View>
      {priced && (
        <PriceSheet ingredient={priced} onClose={() => setPriced(undefined)} onSaved={() => undefined} />
      )}
    </FormPart>
  );
}

const styles = StyleSheet.create({
  row: { minHeight: 56, flexDirection: 'row', alignItems: 'center', gap: 12, borderBottomWidth: 1 },
  name: { flex: 1, fontSize: 15, lineHeight: 20, fontWeight: '600' },
  price: { fontSize: 15, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
