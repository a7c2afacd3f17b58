/*
 * Asks on one number pad for two values in turn: the amount of an ingredient and, where the caller
 * allows it, the percentage of it that is usable. What is typed goes into the form held by the
 * caller's state, so switching between the two loses neither. Only the amount step saves; the
 * percentage step leads back to it.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { useT } from '../../../i18n/I18nProvider';
import { ChipRow } from '../../../kit/controls/ChipRow';
import { SelectChip } from '../../../kit/controls/SelectChip';
import { useAttempt } from '../../../kit/load/useAttempt';
import { PadEntrySheet } from '../../../kit/pad/PadEntrySheet';
import { padQuantity } from '../../../kit/pad/padValue';
import { ProblemText } from '../../../kit/text/ProblemText';
import type { AddBahanSheetProps } from './addBahan';
import { amountLine, type Ingredient, shortUnit } from './ingredient';
import type { IngredientForm } from './useIngredientForm';

/** How much of an ingredient goes in; what that costs runs along. */
export function AmountSheet(props: AddBahanSheetProps & { form: IngredientForm; ingredient: Ingredient }) {
  const t = useT();
  const { state, form, ingredient, onRemove } = props;
  const { busy, problem, setError, attempt } = useAttempt({ failedKey: 'recipe.saveFailed' });
  // Its values are also keys of the form: the same name picks the initial text and the entry that
  // typing changes.
  const [field, setField] = useState<'text' | 'usable'>('text');
  const isUsable = field === 'usable';
  const usable = Number(padQuantity(form.usable) ?? 0);
  const isPossible = usable > 0 && usable <= 100;
  // The pad hands over the text of the field being typed, and the other value comes from the form.
  // With 250 in the form and 80 typed as the share, the line is reckoned for 250 at 80 %. A share
  // of 0 or above 100 shows the error in place of the line.
  const live = (text: string) => {
    const quantity = padQuantity(isUsable ? form.text : text);
    const share = isUsable ? Number(padQuantity(text) ?? 0) : usable;
    if (share <= 0 || share > 100) return t('error.code.recipeYieldInvalid');
    return quantity && amountLine(t, ingredient, { quantity, unit: form.unit, usable: share });
  };
  const submit = () => {
    if (isUsable) {
      // A share out of range keeps the pad on this step.
      if (isPossible) setField('text');
      return;
    }
    // Without a readable amount nothing is sent.
    const quantity = padQuantity(form.text);
    if (quantity) void attempt(() => props.onSave({ ...form, ingredient }, quantity));
  };
  const hasChips = ingredient.units.length > 1 || props.hasUsable;
  // Back goes from the share to the amount, and from a new ingredient to the search with its query
  // kept. A row that is already in the recipe came from no search, so its amount has no way back.
  return (
    <PadEntrySheet
      open
      busy={busy}
      title={ingredient.name}
      subtitle={isUsable ? t('recipe.usableHint') : props.about}
      onClose={state.close}
      onBack={isUsable ? () => setField('text') : form.rowId ? undefined : () => state.search(form.query)}
      mode="decimal"
      unit={isUsable ? '%' : shortUnit(form.unit)}
      fieldKey={field}
      initial={form[field]}
      replaceOnType
      onTextChange={(text) => {
        // The problem belongs to the last attempt, so it goes as soon as something else is typed.
        setError(null);
        state.change({ [field]: text });
      }}
      liveLine={live}
      primaryLabel={t(isUsable ? 'recipe.usableDone' : form.rowId ? 'common.save' : 'recipe.add')}
      onSubmit={submit}
      secondary={
        form.rowId && onRemove && !isUsable
          ? { label: t('recipe.remove'), danger: true, onPress: () => onRemove(form) }
          : undefined
      }
      aboveKeys={
        <>
          <ProblemText style={styles.error}>{problem}</ProblemText>
          {hasChips && !isUsable && (
            <ChipRow>
              {ingredient.units.length > 1 &&
                ingredient.units.map((unit) => (
                  <SelectChip
                    key={unit}
                    label={unit}
                    selected={unit === form.unit}
                    disabled={busy}
                    onPress={() => state.change({ unit })}
                  />
                ))}
              {props.hasUsable && (
                <SelectChip
                  label={t('recipe.usableTpl', { pct: form.usable || '0' })}
                  selected={false}
                  disabled={busy}
                  onPress={() => setField('usable')}
                />
              )}
            </ChipRow>
          )}
        </>
      }
    />
  );
}

const styles = StyleSheet.create({
  error: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
});
