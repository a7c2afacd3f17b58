import { StyleSheet, View } from 'react-native';
import { createItem } from '../../../api/catalog/itemWrites';
import { isNetworkFailure, leftUnanswered } from '../../../api/http/errors';
import { translateApiError } from '../../../api/http/translateApiError';
import { newClientEventId } from '../../../api/write/clientEventId';
import { useLocale, useT } from '../../../i18n/I18nProvider';
import { clampText } from '../../../i18n/textLimits';
import { SelectChip } from '../../../kit/controls/SelectChip';
import { FormPart } from '../../../kit/form/FormPart';
import { TextField } from '../../../kit/form/TextField';
import { useAttempt } from '../../../kit/load/useAttempt';
import { ButtonSheet } from '../../../kit/modal/ButtonSheet';
import { PadAmountTile } from '../../../kit/pad/PadAmountTile';
import { ProblemText } from '../../../kit/text/ProblemText';
import { Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { useStore } from '../../../platform/createStore';
import { catalogLists } from '../../catalogStore';
import { useCostAccess } from '../../costAccess';
import { itemWritten } from '../../visibilitySignal';
import { sameNameItems, sameNameLine } from '../itemNames';
import type { AddBahanSheetProps } from './addBahan';
import { ingredientMade, NEW_UNITS, newIngredientBody, pricedUnit } from './newIngredient';
import type { IngredientForm, NewIngredient } from './useIngredientForm';

/** An ingredient that nobody had yet: its name, its unit and its price, and back to the recipe. */
export function NewIngredientSheet(
  props: AddBahanSheetProps & { form: IngredientForm; make: NewIngredient },
) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const { state, form, make } = props;
  const { busy, error, setError, attempt } = useAttempt();
  const cost = useCostAccess();
  const isLocked = busy || make.isUnanswered === true;
  const [namesake] = sameNameItems(make.name, useStore(catalogLists)?.items ?? []);
  const change = (part: Partial<NewIngredient>) => {
    setError(null);
    state.change({ make: { ...make, ...part } });
  };
  const send = () =>
    attempt(async () => {
      try {
        const item = await createItem(newIngredientBody(make, cost.editable));
        itemWritten();
        const made = ingredientMade(item, make.name.trim());
        if (!made) state.search(make.name);
        else if (props.onPick) props.onPick(made);
        else state.measure(made, { unit: made.units.includes(make.unit) ? make.unit : made.stockUnit });
      } catch (failure) {
        const isUnanswered = leftUnanswered(failure, make.isUnanswered);
        change({ isUnanswered, eventId: isUnanswered ? make.eventId : newClientEventId() });
        throw failure;
      }
    });
  const unit = pricedUnit(make.unit);
  const trouble =
    make.isUnanswered || isNetworkFailure(error)
      ? t('recipe.makeUnanswered')
      : error !== null && translateApiError(error, t, 'recipe.makeFailed');
  return (
    <ButtonSheet
      width={520}
      title={t('recipe.makeTitle')}
      onBack={isLocked ? undefined : () => state.search(form.query)}
      busy={busy}
      onClose={state.close}
      label={t(make.isUnanswered ? 'recipe.again' : 'recipe.make')}
      disabled={make.name.trim() === ''}
      onPress={() => void send()}
    >
      <FormPart label={t('recipe.makeName')}>
        <TextField
          purpose="itemName"
          value={make.name}
          editable={!isLocked}
          onChangeText={(name) => change({ name: clampText(name, 'itemName') })}
          accessibilityLabel={t('recipe.makeName')}
        />
        {namesake && !isLocked && (
          <Text role="alert" style={[styles.note, { color: theme.tonesGold.fg }]}>
            {t('quickItem.sameNameTpl', { item: sameNameLine(namesake, '', locale) })}
          </Text>
        )}
      </FormPart>
      <FormPart label={t('recipe.makeUnit')}>
        <View style={styles.units}>
          {NEW_UNITS.map((each) => (
            <SelectChip
              key={each}
              label={each}
              selected={each === make.unit}
              disabled={isLocked}
              onPress={() => change({ unit: each })}
            />
          ))}
        </View>
      </FormPart>
      {cost.editable && (
        <FormPart label={t('recipe.priceTpl', { unit })} hint={t('recipe.priceHint')}>
          <PadAmountTile
            title={t('recipe.priceTpl', { unit })}
            subtitle={make.name}
            value={make.price}
            onChange={(price) => change({ price })}
            disabled={isLocked}
          />
        </FormPart>
      )}
      <ProblemText style={styles.note}>{trouble}</ProblemText>
    </ButtonSheet>
  );
}

const styles = StyleSheet.create({
  units: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  note: { fontSize: 14, lineHeight: 20 },
});
