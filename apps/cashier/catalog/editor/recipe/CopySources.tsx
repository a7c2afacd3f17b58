/*
 * Shows a copy button for each selectable size that already has a recipe with rows, and nothing at
 * all where there is none. A press hands the size's id to the shared recipe writes, whose busy
 * flag locks all the buttons meanwhile.
 */
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { StyleSheet, View } from 'react-native';
import { GhostButton } from '../../../kit/controls/GhostButton';
import { I } from '../../../kit/icons/I';
import { useSizeLabel } from '../../useSizeLabel';
import { selectableVariants } from '../../variantLabel';
import { useEditorText } from '../useEditorText';
import type { SizeRecipe } from './recipeStore';
import type { useRecipeWrites } from './useRecipeWrites';

/** The sizes whose recipe can be taken over. */
export function CopySources(props: {
  item: CatalogItem;
  recipes: ReadonlyMap<string, SizeRecipe>;
  writes: ReturnType<typeof useRecipeWrites>;
}) {
  const t = useEditorText();
  const sizeLabel = useSizeLabel();
  const { item, recipes, writes } = props;
  // Labels are made before the filter, because they may depend on the place among all selectable
  // sizes: the third stays the third even if the first two have no recipe.
  const sources = selectableVariants(item.variants ?? [])
    .map((size, at) => ({ id: size.id, label: sizeLabel(size, at) }))
    .filter(({ id }) => (recipes.get(id)?.recipe?.rows.length ?? 0) > 0);
  if (sources.length === 0) return null;
  return (
    <View style={styles.sources}>
      {sources.map(({ id, label }) => (
        <GhostButton key={id} icon={I.Copy} disabled={writes.busy} onPress={() => void writes.copyFrom(id)}>
          {t('recipe.copyTpl', { size: label })}
        </GhostButton>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({ sources: { gap: 8, marginTop: 12 } });
