/*
 * Offers a button that begins a production draft for one variant and opens the place where it is
 * finished. Nothing is drawn unless the item is in the catalogue, passes isIngredient and has a
 * recipe with at least one row.
 */
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { StyleSheet } from 'react-native';
import { catalogLists } from '../../catalog/catalogStore';
import { useSizeRecipe } from '../../catalog/editor/recipe/recipeStore';
import { isIngredient } from '../../catalog/isIngredient';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { useStore } from '../../platform/createStore';
import { openStockPlace } from '../stockPlace';
import { startProduction } from './productionDraft';

/** More of what the business makes for itself comes out of the kitchen. */
export function ProduceButton({ itemId, variantId }: { itemId: string; variantId: string }) {
  const item = useStore(catalogLists, (lists) => lists?.items.find(({ id }) => id === itemId));
  // A hook cannot be called on a condition, so the recipe is read in a component that is mounted
  // only for an ingredient.
  return item && isIngredient(item) ? <OfRecipe item={item} variantId={variantId} /> : null;
}

function OfRecipe({ item, variantId }: { item: CatalogItem; variantId: string }) {
  const t = useT();
  const recipe = useSizeRecipe(item.id, variantId)?.recipe;
  if (!recipe?.rows.length) return null;
  // The draft is begun before the place opens, so it is already there when the production screen
  // first reads it.
  const produce = () => {
    const { recipe_yield_qty } = recipe;
    const base_unit_label = item.base_unit_label ?? '';
    startProduction({ item_id: item.id, variant_id: variantId, base_unit_label, recipe_yield_qty });
    openStockPlace('production');
  };
  return (
    <Press label={t('recipe.produce')} onPress={produce} style={styles.button}>
      <I.ChefHat size={20} />
    </Press>
  );
}

const styles = StyleSheet.create({
  button: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
});
