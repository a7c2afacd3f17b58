/*
 * Sends the changes to one size's recipe, then announces that the item was written and reads that
 * recipe again, so what is shown afterwards comes from the server. `tell` joins the three steps in
 * one attempt, and a write that fails is neither announced nor followed by a read. `put` stands
 * outside of that, for a caller with its own form.
 */
import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { RecipeRow } from '@meradin/wire/stock/recipes';
import { addRecipeRow, copyItemRecipe, deleteRecipeRow, patchRecipeYield } from '../../../api/stock/recipes';
import { useAttempt } from '../../../kit/load/useAttempt';
import { useToast } from '../../../kit/toast/useToast';
import { itemWritten } from '../../visibilitySignal';
import { useEditorText } from '../useEditorText';
import { readRecipe } from './recipeStore';

/** What changes the recipe of one size. */
export function useRecipeWrites({ id }: Pick<CatalogItem, 'id'>, sizeId: string) {
  const t = useEditorText();
  const toast = useToast();
  const { busy, attempt } = useAttempt({ failedKey: 'recipe.saveFailed', inToast: true });

  const written = async () => {
    itemWritten();
    await readRecipe(id, sizeId);
  };
  /** For presses without a form that could show what went wrong. */
  const tell = (work: () => Promise<unknown>) =>
    attempt(async () => {
      await work();
      await written();
    });
  // Nothing is announced or read again here: the caller wraps it in `tell`, as the undo does, or
  // calls `written` afterwards.
  const put = (
    row: Pick<RecipeRow, 'component_item_variant_id' | 'quantity'> & { unit?: string; yield_pct?: string },
  ) => addRecipeRow(id, { ...row, parent_variant_id: sizeId });

  return {
    busy,
    tell,
    written,
    put,
    remove: async (row: RecipeRow, name: string) => {
      if (!(await tell(() => deleteRecipeRow(row.id)))) return;
      // Undo adds a new row from these values; the deleted one isn't revived. The quantity goes
      // back as it was entered, or as the plain `quantity` where no entered one is known.
      const { component_item_variant_id, entry_quantity, entry_unit, yield_pct } = row;
      const again = {
        component_item_variant_id,
        quantity: entry_quantity ?? row.quantity,
        unit: entry_unit,
        yield_pct,
      };
      toast.show(t('recipe.removedTpl', { name }), {
        ms: 6000,
        action: { label: t('recipe.undo'), onPress: () => void tell(() => put(again)) },
      });
    },
    setYield: (quantity: string) =>
      tell(() => patchRecipeYield(id, { parent_variant_id: sizeId, recipe_yield_qty: quantity })),
    copyFrom: (from: string) =>
      tell(() => copyItemRecipe(id, { from_variant_id: from, to_variant_ids: [sizeId] })),
  };
}
