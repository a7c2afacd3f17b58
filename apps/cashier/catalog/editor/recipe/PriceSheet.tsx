import { enteredCost } from '@meradin/domain/costing/enteredCost';
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { patchVariant } from '../../../api/catalog/itemWrites';
import { useT } from '../../../i18n/I18nProvider';
import { ChipRow } from '../../../kit/controls/ChipRow';
import { SelectChip } from '../../../kit/controls/SelectChip';
import { useAttempt } from '../../../kit/load/useAttempt';
import { PadEntrySheet } from '../../../kit/pad/PadEntrySheet';
import { padMoney } from '../../../kit/pad/padValue';
import { ProblemText } from '../../../kit/text/ProblemText';
import { itemWritten } from '../../visibilitySignal';
import { type Ingredient, unitPriceText } from './ingredient';
import { pricedUnit } from './newIngredient';

/** What an ingredient is bought for, by the kilogram or the sack as its bill says it. */
export function PriceSheet(props: {
  ingredient: Ingredient;
  onClose: () => void;
  onSaved: () => void | Promise<void>;
}) {
  const t = useT();
  const { ingredient, onClose } = props;
  const { stockUnit, altUnits } = ingredient;
  const { busy, problem, setError, attempt } = useAttempt({ failedKey: 'recipe.saveFailed' });
  const [unit, setUnit] = useState(
    ingredient.units.find((each) => each === pricedUnit(stockUnit)) ?? stockUnit,
  );
  const costOf = (text: string) => enteredCost(padMoney(text), unit, stockUnit, altUnits);
  const save = (text: string) =>
    attempt(async () => {
      const cost = costOf(text);
      if (!cost) return;
      await patchVariant(ingredient.variantId, cost);
      itemWritten();
      await props.onSaved();
      onClose();
    });
  return (
    <PadEntrySheet
      open
      busy={busy}
      title={ingredient.name}
      subtitle={t('recipe.priceTpl', { unit })}
      onClose={onClose}
      onTextChange={() => setError(null)}
      liveLine={(text) => {
        const cost = padMoney(text) > 0 && unit !== stockUnit ? costOf(text) : null;
        return cost && unitPriceText(t, cost.unit_cost_micros, stockUnit);
      }}
      primaryLabel={t('common.save')}
      onSubmit={(text) => void save(text)}
      aboveKeys={
        <>
          <ProblemText style={styles.error}>{problem}</ProblemText>
          {ingredient.units.length > 1 && (
            <ChipRow>
              {ingredient.units.map((each) => (
                <SelectChip
                  key={each}
                  label={t('recipe.perTpl', { unit: each })}
                  selected={each === unit}
                  disabled={busy}
                  onPress={() => setUnit(each)}
                />
              ))}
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
