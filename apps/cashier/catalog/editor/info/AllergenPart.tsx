/*
 * Shows a chip for each allergen and keeps the chosen ones in the item's draft, where they wait to
 * be saved with the rest.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../../../i18n/I18nProvider';
import { SelectChip } from '../../../kit/controls/SelectChip';
import { FormPart } from '../../../kit/form/FormPart';
import { changeDraft } from '../editorStore';
import { useDraft } from '../useDraft';

/**
 * These ids are stored with the item and also end the translation keys. Renaming one would leave
 * items that hold the old id without a selected chip.
 */
const ALLERGENS = ['gluten', 'milk', 'egg', 'peanut', 'nuts', 'soy', 'fish', 'shellfish'];

/** What some guests must not eat. */
export function AllergenPart() {
  const t = useT();
  const { allergens } = useDraft();
  // Builds a new list each time and leaves the draft's own untouched. Ids without a chip here are
  // kept.
  const toggle = (id: string) =>
    changeDraft({
      allergens: allergens.includes(id) ? allergens.filter((each) => each !== id) : [...allergens, id],
    });
  return (
    <FormPart label={t('catalogItemEditor.field.allergens')}>
      <View style={styles.chips}>
        {ALLERGENS.map((id) => (
          <SelectChip
            key={id}
            label={t(`catalogItemEditor.allergen.${id}`)}
            selected={allergens.includes(id)}
            onPress={() => toggle(id)}
          />
        ))}
      </View>
    </FormPart>
  );
}

const styles = StyleSheet.create({ chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 } });
