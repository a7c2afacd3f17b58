/*
 * Shows a one-line summary of the ingredients that an option uses, and opens the sheet for editing
 * them. It is drawn only in the food vertical; the check sits in a wrapper, so that elsewhere the
 * hooks of the inner component do not run at all. The rows come from useOptionRecipe, and the
 * sheet that is open is kept in the editor's store.
 */
import { StyleSheet } from 'react-native';
import { I } from '../../../kit/icons/I';
import { Press } from '../../../kit/Press';
import { Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { editorVertical, useTyped } from '../editorStore';
import { useIngredientName } from '../recipe/ingredientNames';
import { useEditorText } from '../useEditorText';
import { type OptionRecipeEdit, OptionRecipeSheet } from './OptionRecipeSheet';
import { useOptionRecipe } from './optionRecipes';
import { optionRowText } from './optionTexts';

/** Below the name of an option: what choosing it takes from the shelf. */
export const OptionRecipeLine = (props: OptionProps) =>
  editorVertical() === 'fnb' ? <RecipeLine {...props} /> : null;

interface OptionProps {
  optionId: string;
  name: string;
}

function RecipeLine({ optionId, name }: OptionProps) {
  const t = useEditorText();
  const theme = useThemeOnly();
  const nameOf = useIngredientName();
  const rows = useOptionRecipe(optionId);
  // All options share this one entry, so the sheet is drawn only by the line whose optionId
  // matches; without that check each line would open its own.
  const [edit, setEdit] = useTyped<OptionRecipeEdit>('optionRecipe');
  // An empty list passes this check and reads as no change.
  if (!rows) return null;
  const [only, ...others] = rows.map((row) =>
    optionRowText(t, row, nameOf(row.component_item_id, row.component_item_variant_id, row.component_name)),
  );
  // One or two rows are written out, joined by a comma; from three on only their number is shown.
  // Without rows `only` is undefined and is filtered out, which leaves an empty text.
  const text =
    others.length > 1
      ? t('recipe.option.manyTpl', { n: rows.length })
      : [only, ...others].filter(Boolean).join(', ');
  return (
    <>
      <Press
        label={t('recipe.option.titleTpl', { name })}
        hint={text}
        onPress={() => setEdit({ optionId, name })}
        style={styles.line}
      >
        <Text numberOfLines={1} style={[styles.text, { color: only ? theme.textSub : theme.textMuted }]}>
          {t('recipe.option.lineTpl', { text: text || t('recipe.option.noChange') })}
        </Text>
        <I.Chevron size={16} color={theme.textMuted} />
      </Press>
      {edit?.optionId === optionId && <OptionRecipeSheet edit={edit} rows={rows} onChange={setEdit} />}
    </>
  );
}

/**
 * The text may shrink, so a long summary is cut off before it pushes the chevron out of the row.
 */
const styles = StyleSheet.create({
  line: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 6, paddingHorizontal: 4 },
  text: { flexShrink: 1, fontSize: 14, lineHeight: 19 },
});
