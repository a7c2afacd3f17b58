import { formatIDRMicros } from '@meradin/domain/money/formatIDR';
import type { ModifierRecipeRow, NewModifierRecipeRow } from '@meradin/wire/stock/recipes';
import { StyleSheet, View } from 'react-native';
import { addModifierRecipeRow, deleteModifierRecipeRow } from '../../../api/stock/recipes';
import { GhostButton } from '../../../kit/controls/GhostButton';
import { IconButton } from '../../../kit/controls/IconButton';
import { I } from '../../../kit/icons/I';
import { useAttempt } from '../../../kit/load/useAttempt';
import { ModalSheet } from '../../../kit/modal/ModalSheet';
import { SubText, Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { useCan } from '../../../session/permissions/useCan';
import { AddBahanSheet } from '../recipe/AddBahanSheet';
import type { IngredientMark } from '../recipe/addBahan';
import { amountText } from '../recipe/ingredient';
import { useIngredientName } from '../recipe/ingredientNames';
import { useRecipeSize } from '../recipe/recipeSize';
import { useSizeRecipes } from '../recipe/recipeStore';
import { useIngredientForm } from '../recipe/useIngredientForm';
import { useOpenItem } from '../useDraft';
import { useEditorText } from '../useEditorText';
import { readOptionRecipe } from './optionRecipes';
import { changeOf, type OptionChange, optionRowText } from './optionTexts';

export interface OptionRecipeEdit {
  optionId: string;
  name: string;
  /** What is being added. */
  adds?: OptionChange;
}

const CHANGES = ['more', 'less', 'none'] as const;

/** What choosing an option changes: more of an ingredient, less of it, or none. */
export function OptionRecipeSheet(props: {
  edit: OptionRecipeEdit;
  rows: readonly ModifierRecipeRow[];
  onChange: (edit: OptionRecipeEdit | undefined) => void;
}) {
  const t = useEditorText();
  const theme = useThemeOnly();
  const nameOf = useIngredientName();
  const mayEdit = useCan('menu.recipe.edit');
  const state = useIngredientForm('optionIngredient');
  const { busy, attempt } = useAttempt({ failedKey: 'recipe.saveFailed', inToast: true });
  const { edit, rows, onChange } = props;
  const { optionId, name, adds = 'more' } = edit;
  const nameIn = (row: ModifierRecipeRow) =>
    nameOf(row.component_item_id, row.component_item_variant_id, row.component_name);

  const put = async (row: NewModifierRecipeRow) => {
    await addModifierRecipeRow(optionId, row);
    await readOptionRecipe(optionId);
  };
  const remove = (row: ModifierRecipeRow) =>
    attempt(async () => {
      await deleteModifierRecipeRow(optionId, row.id);
      await readOptionRecipe(optionId);
    });

  return (
    <>
      <ModalSheet
        open={state.form === undefined}
        width={480}
        title={name}
        subtitle={t('recipe.option.hint')}
        subtitleLines={3}
        onClose={busy ? undefined : () => onChange(undefined)}
      >
        {rows.map((row) => {
          const text = optionRowText(t, row, nameIn(row));
          return (
            <View key={row.id} style={[styles.row, { borderColor: theme.rowRule }]}>
              <Text style={styles.text}>{text}</Text>
              {row.cost_micros !== undefined && (
                <SubText style={styles.cost}>
                  {row.cost_micros < 0 ? '− ' : '+ '}
                  {formatIDRMicros(Math.abs(row.cost_micros))}
                </SubText>
              )}
              {mayEdit && (
                <IconButton
                  icon={I.X}
                  size={18}
                  label={t('recipe.option.removeTpl', { name: nameIn(row) })}
                  disabled={busy}
                  onPress={() => void remove(row)}
                  style={styles.remove}
                />
              )}
            </View>
          );
        })}
        {mayEdit && (
          <View style={styles.adds}>
            {CHANGES.map((change) => (
              <GhostButton
                key={change}
                disabled={busy}
                onPress={() => {
                  onChange({ ...edit, adds: change });
                  state.search();
                }}
                style={styles.add}
              >
                {t(`recipe.option.${change}`)}
              </GhostButton>
            ))}
          </View>
        )}
      </ModalSheet>
      <AddBahanSheet
        state={state}
        title={t(`recipe.option.${adds}Title`)}
        about={name}
        dishId=""
        marks={useMarks(rows.filter((row) => changeOf(row) === adds))}
        onPick={
          adds === 'none'
            ? ({ variantId }) => {
                state.close();
                void attempt(() => put({ mode: 'remove', component_item_variant_id: variantId }));
              }
            : undefined
        }
        onSave={async ({ ingredient, unit }, quantity) => {
          await put({
            mode: 'delta',
            component_item_variant_id: ingredient.variantId,
            quantity: adds === 'less' ? `-${quantity}` : quantity,
            unit,
          });
          state.close();
        }}
      />
    </>
  );
}

/** What the dish itself is made of is most often what an option changes. */
function useMarks(rows: readonly ModifierRecipeRow[]): ReadonlyMap<string, IngredientMark> {
  const t = useEditorText();
  const item = useOpenItem().item!;
  const size = useRecipeSize(item);
  const dish = useSizeRecipes(item).get(size?.id ?? '')?.recipe?.rows ?? [];
  return new Map<string, IngredientMark>([
    ...dish.map((row) => {
      const amount = amountText(row.quantity, row.component_unit_label, row);
      return [
        row.component_item_variant_id,
        { text: t('recipe.option.inDishTpl', { amount }), isSuggested: true },
      ] as const;
    }),
    ...rows.map(
      (row) =>
        [row.component_item_variant_id, { text: t('recipe.option.there'), isSuggested: true }] as const,
    ),
  ]);
}

const styles = StyleSheet.create({
  row: { minHeight: 52, flexDirection: 'row', alignItems: 'center', gap: 12, borderBottomWidth: 1 },
  text: { flex: 1, fontSize: 15, lineHeight: 20, fontWeight: '600' },
  cost: { fontSize: 14, lineHeight: 19, fontVariant: ['tabular-nums'] },
  remove: { marginRight: -12 },
  adds: { flexDirection: 'row', gap: 8, marginTop: 16 },
  add: { flex: 1 },
});
