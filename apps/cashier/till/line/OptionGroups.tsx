/*
 * Lists the option groups of an item, each with its rule, and answers every press with a new
 * `OptionPicks` for the parent to store. A press on an option changes the selection through
 * `toggleModifier`; the stepper changes only a quantity. A group that falls short is marked by the
 * colour of its rule, but holding back the sale is left to the sheet around it.
 */
import { pickLocalized } from '@meradin/domain/catalog/localizedName';
import {
  MAX_MODIFIER_QUANTITY,
  MIN_MODIFIER_QUANTITY,
  minimumOf,
  modifierQuantity,
  type OptionQuantities,
  type OptionSelection,
  optionDeltaForSelection,
  toggleModifier,
} from '@meradin/domain/options/selection';
import type { ModifierGroup } from '@meradin/wire/catalog/items';
import { StyleSheet, View } from 'react-native';
import { useLocale, useT } from '../../i18n/I18nProvider';
import type { Translate } from '../../i18n/translate';
import { CountStepper } from '../../kit/controls/CountStepper';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { ChoiceButton } from './ChoiceButton';

/**
 * Both parts travel as one value, so a change to either must spread the old picks or it loses the
 * other.
 */
export interface OptionPicks {
  /**
   * Chosen option ids, by group id.
   */
  selection: OptionSelection;
  /**
   * Counts by option id, whatever group the option is in.
   */
  quantities: OptionQuantities;
}

/** What can be chosen about an item, group by group. */
export function OptionGroups(props: {
  groups: readonly ModifierGroup[];
  picks: OptionPicks;
  onChange: (picks: OptionPicks) => void;
  sizeId?: string;
  /** What they cost is added to the price of each kilogram. */
  isPerKg?: boolean;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const { groups, picks, onChange } = props;
  const { selection, quantities } = picks;
  return groups.map((group) => {
    // Such a group would be a heading with nothing to choose under it.
    if (group.modifiers.length === 0) return null;
    // A group without an entry counts as nothing chosen, so a required one shows as short from the
    // start.
    const chosen = selection[group.id] ?? [];
    const short = chosen.length < minimumOf(group);
    return (
      <View key={group.id} role="group" aria-label={pickLocalized(group.name_localized, locale, '')}>
        <View style={styles.heading}>
          <Text style={styles.title}>{pickLocalized(group.name_localized, locale, '')}</Text>
          <Text style={[styles.rule, { color: short ? theme.tonesGold.fg : theme.textMuted }]}>
            {ruleText(group, chosen.length, t)}
          </Text>
        </View>
        <View style={styles.options}>
          {group.modifiers.map((option) => {
            const isChosen = chosen.includes(option.id);
            // Shown only for a chosen option whose group allows quantities. Toggling passes the
            // quantities on unchanged, so a count is still there when the option is chosen again.
            // The amount on the button is worked out without it.
            const times = modifierQuantity(quantities, option.id);
            return (
              <View key={option.id} style={styles.option}>
                <ChoiceButton
                  role={group.selection_max > 1 ? 'checkbox' : 'radio'}
                  label={pickLocalized(option.name_localized, locale, option.id)}
                  amount={optionDeltaForSelection(selection, option, props.sizeId)}
                  isPerKg={props.isPerKg}
                  chosen={isChosen}
                  onPress={() =>
                    onChange({ ...picks, selection: toggleModifier(selection, group, option.id) })
                  }
                />
                {isChosen && group.allow_quantity && (
                  <View style={styles.times}>
                    <CountStepper
                      count={times}
                      min={MIN_MODIFIER_QUANTITY}
                      max={MAX_MODIFIER_QUANTITY}
                      onChange={(next) =>
                        onChange({ ...picks, quantities: { ...quantities, [option.id]: next } })
                      }
                    />
                  </View>
                )}
              </View>
            );
          })}
        </View>
      </View>
    );
  });
}

/**
 * With 2 to 4 required and 1 chosen, this gives the range, “ · ” and the count; from 2 chosen on,
 * the count is left out.
 */
export function ruleText(group: ModifierGroup, chosen: number, t: Translate): string {
  const min = minimumOf(group);
  const max = group.selection_max;
  // A maximum of 1 is the case drawn as radios, and its rule carries no count.
  if (max <= 1) return min ? t('sellItem.ruleRequiredExactTpl', { n: 1 }) : t('sellItem.ruleOptional');
  const count = t('customization.pickedCountTpl', { n: chosen });
  const picked = chosen < min ? ` · ${count}` : '';
  // `picked` can be left off here: without a minimum no count falls below it, so it is empty.
  if (!min) return t('customization.hintUpToTpl', { max });
  if (min === max) return t('sellItem.ruleRequiredExactTpl', { n: min }) + picked;
  return t('sellItem.ruleRequiredRangeTpl', { min, max }) + picked;
}

/**
 * The margin of −4 on `options` cancels the padding of 4 around each option, so the outer buttons
 * line up with the heading while two share a row.
 */
const styles = StyleSheet.create({
  heading: { flexDirection: 'row', alignItems: 'baseline', gap: 8, marginBottom: 8 },
  title: { fontSize: 15, lineHeight: 20, fontWeight: '700' },
  rule: { fontSize: 13, lineHeight: 18, fontWeight: '500' },
  options: { flexDirection: 'row', flexWrap: 'wrap', margin: -4 },
  times: { flexDirection: 'row' },
  option: { width: '50%', padding: 4, gap: 4 },
});
