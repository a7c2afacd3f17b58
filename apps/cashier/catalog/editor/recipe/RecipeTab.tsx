import type { CatalogItem, ItemVariant } from '@meradin/wire/catalog/items';
import type { RecipeRow } from '@meradin/wire/stock/recipes';
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { cancelPlannedRecipe } from '../../../api/stock/recipes';
import { GhostButton } from '../../../kit/controls/GhostButton';
import { PrimaryCta } from '../../../kit/controls/PrimaryCta';
import { I } from '../../../kit/icons/I';
import { padQuantity } from '../../../kit/pad/padValue';
import { LoadError } from '../../../kit/settings/LoadError';
import { SkeletonRows } from '../../../kit/settings/SkeletonRows';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { useCan } from '../../../session/permissions/useCan';
import { isIngredient } from '../../isIngredient';
import { useOpenItem } from '../useDraft';
import { useEditorText } from '../useEditorText';
import { AddBahanSheet } from './AddBahanSheet';
import type { IngredientMark } from './addBahan';
import { amountText, type Ingredient, ingredientOfRow } from './ingredient';
import { useIngredientName } from './ingredientNames';
import { PlanPicker } from './PlanPicker';
import { PlanRecipeSheet } from './PlanRecipeSheet';
import { PriceSheet } from './PriceSheet';
import { RecipeEmpty } from './RecipeEmpty';
import { RecipeFigures } from './RecipeFigures';
import { RecipeLine } from './RecipeLine';
import { RecipeTerms } from './RecipeTerms';
import { useRecipeSize } from './recipeSize';
import { readRecipe, useSizeRecipes } from './recipeStore';
import { SizePicker } from './SizePicker';
import { useIngredientForm } from './useIngredientForm';
import { useRecipeWrites } from './useRecipeWrites';

const FORM = 'recipe';

/** What goes into an item, size by size, and what that costs. */
export function RecipeTab() {
  const { item } = useOpenItem();
  const size = useRecipeSize(item);
  return item && size ? <SizeRecipe key={size.id} item={item} size={size} /> : null;
}

function SizeRecipe({ item, size }: { item: CatalogItem; size: ItemVariant }) {
  const t = useEditorText();
  const recipes = useSizeRecipes(item);
  const nameOf = useIngredientName();
  const form = useIngredientForm(FORM);
  const mayEdit = useCan('menu.recipe.edit');
  const [priced, setPriced] = useState<Ingredient>();
  const [isLater, setLater] = useState(false);
  const [plans, setPlans] = useState(false);
  const scheduled = recipes.get(size.id)?.recipe?.scheduled;
  const shownId = (isLater && scheduled?.id) || size.id;
  const isPlan = shownId !== size.id;
  const { recipe, isFailed } = recipes.get(shownId) ?? {};
  const writes = useRecipeWrites(item, shownId);
  useEffect(() => {
    if (isPlan) void readRecipe(item.id, shownId);
  }, [isPlan, item.id, shownId]);
  const nameIn = (row: RecipeRow) =>
    nameOf(row.component_item_id, row.component_item_variant_id, row.component_name);

  const change = (row: RecipeRow) => form.measure(ingredientOfRow(row, nameIn(row)), typedIn(row));
  const rows = recipe?.rows ?? [];
  const others = (item.variants ?? []).flatMap(({ id }) =>
    id === size.id ? [] : (recipes.get(id)?.recipe?.rows ?? []),
  );
  return (
    <>
      <SizePicker item={item} sizeId={size.id} recipes={recipes} />
      {scheduled && <PlanPicker scheduled={scheduled} isLater={isPlan} onPick={setLater} />}
      {!recipe && !isFailed && <SkeletonRows />}
      {!recipe && isFailed && (
        <LoadError message={t('recipe.loadFailed')} onRetry={() => void readRecipe(item.id, shownId)} />
      )}
      {recipe && rows.length === 0 && (
        <RecipeEmpty item={item} recipes={recipes} writes={writes} mayEdit={mayEdit} />
      )}
      {recipe && rows.length > 0 && (
        <>
          <RecipeFigures
            item={item}
            recipe={recipe}
            size={size}
            prepUnit={isIngredient(item) ? item.base_unit_label : undefined}
          />
          {rows.map((row) => (
            <RecipeLine
              key={row.id}
              row={row}
              name={nameIn(row)}
              onPress={mayEdit ? () => change(row) : undefined}
              onPrice={() => setPriced(ingredientOfRow(row, nameIn(row)))}
            />
          ))}
          <RecipeTerms
            item={item}
            recipe={recipe}
            recipes={recipes}
            writes={writes}
            mayEdit={mayEdit}
            isPlan={isPlan}
          />
        </>
      )}
      {mayEdit && recipe && (isPlan || rows.length > 0) && (
        <View style={styles.plan}>
          <GhostButton icon={I.Clock} onPress={() => setPlans(true)}>
            {t(scheduled ? 'recipePlan.move' : 'recipePlan.title')}
          </GhostButton>
          {isPlan && (
            <GhostButton
              icon={I.Trash}
              tone="danger"
              disabled={writes.busy}
              onPress={() =>
                void writes.tell(async () => {
                  await cancelPlannedRecipe(shownId);
                  setLater(false);
                  await readRecipe(item.id, size.id);
                })
              }
            >
              {t('recipePlan.cancel')}
            </GhostButton>
          )}
        </View>
      )}
      {plans && (
        <PlanRecipeSheet
          itemId={item.id}
          sizeId={size.id}
          onPlanned={async () => {
            await readRecipe(item.id, size.id);
            setLater(true);
          }}
          onClose={() => setPlans(false)}
        />
      )}
      <AddBahanSheet
        state={form}
        title={t('recipe.addTitle')}
        about={nameOf(item.id, size.id, '')}
        dishId={item.id}
        marks={marksOf(t, rows, others)}
        hasUsable
        onSave={async ({ ingredient, unit, usable, rowId }, quantity) => {
          const isWhole = usable.trim() === '100';
          await writes.put({
            component_item_variant_id: ingredient.variantId,
            quantity,
            unit,
            yield_pct: isWhole && !rowId ? undefined : (padQuantity(usable) ?? '0'),
          });
          await writes.written();
          form.close();
        }}
        onRemove={({ rowId }) => {
          const row = rows.find(({ id }) => id === rowId);
          form.close();
          if (row) void writes.remove(row, nameIn(row));
        }}
      />
      {priced && (
        <PriceSheet ingredient={priced} onClose={() => setPriced(undefined)} onSaved={writes.written} />
      )}
    </>
  );
}

/** A row as its pad begins with it. */
const typedIn = (row: RecipeRow) => ({
  rowId: row.id,
  text: (row.entry_quantity ?? row.quantity).replace('.', ','),
  unit: row.entry_unit ?? row.component_unit_label,
  usable: (row.yield_pct ?? '100').replace('.', ','),
});

/** What is in already, and what the other sizes take. */
function marksOf(
  t: ReturnType<typeof useEditorText>,
  own: readonly RecipeRow[],
  others: readonly RecipeRow[],
) {
  const amount = (row: RecipeRow) => amountText(row.quantity, row.component_unit_label, row);
  return new Map<string, IngredientMark>([
    ...others.map(
      (row) =>
        [
          row.component_item_variant_id,
          { text: t('recipe.inOtherTpl', { amount: amount(row) }), isSuggested: true },
        ] as const,
    ),
    ...own.map(
      (row) =>
        [
          row.component_item_variant_id,
          { text: t('recipe.inTpl', { amount: amount(row) }), known: typedIn(row) },
        ] as const,
    ),
  ]);
}

/** Below the recipe, as long as nothing else of the item waits to be saved. */
export function RecipeFoot() {
  const t = useEditorText();
  const theme = useThemeOnly();
  const form = useIngredientForm(FORM);
  const mayEdit = useCan('menu.recipe.edit');
  if (!mayEdit) return null;
  return (
    <View style={[styles.foot, { borderColor: theme.rowRule }]}>
      <PrimaryCta icon={I.Plus} label={t('recipe.addTitle')} onPress={() => form.search()} />
    </View>
  );
}

const styles = StyleSheet.create({
  plan: { gap: 8, marginTop: 12 },
  foot: { paddingHorizontal: 16, paddingTop: 12, paddingBottom: 16, borderTopWidth: 1 },
});
