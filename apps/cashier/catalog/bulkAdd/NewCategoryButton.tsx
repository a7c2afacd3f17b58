/*
 * A button that opens a sheet for the name of a new category, and puts the draft into that
 * category once it is made. One state value holds both the typed name and whether the sheet is
 * open.
 */
import { useState } from 'react';
import { useT } from '../../i18n/I18nProvider';
import { clampText } from '../../i18n/textLimits';
import { GhostButton } from '../../kit/controls/GhostButton';
import { TextField } from '../../kit/form/TextField';
import { I } from '../../kit/icons/I';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { useNewCategory } from '../categories/useNewCategory';
import { changeBulk } from './bulkAddStore';

/** A new shop has no category yet that its goods could go into. */
export function NewCategoryButton() {
  const t = useT();
  // Null means closed, and '' means open with nothing typed yet.
  const [name, setName] = useState<string | null>(null);
  // The new category is chosen for the draft at once, through its id.
  const { busy, add } = useNewCategory((categoryId) => changeBulk(() => ({ categoryId })));
  const typed = name?.trim() ?? '';
  const save = async () => {
    // Enter gets here even while the button is disabled, hence the check. If add gives nothing
    // truthy, the sheet stays open with its text.
    if (typed && (await add({ 'id-ID': typed }))) setName(null);
  };
  const title = t('catalogItemEditor.category.new');
  return (
    <>
      <GhostButton icon={I.Plus} onPress={() => setName('')}>
        {title}
      </GhostButton>
      {name !== null && (
        <ButtonSheet
          title={title}
          width={460}
          busy={busy}
          onClose={() => setName(null)}
          label={t('common.save')}
          disabled={!typed}
          onPress={() => void save()}
        >
          <TextField
            autoFocus
            purpose="itemName"
            value={name}
            onChangeText={(text) => setName(clampText(text, 'categoryName'))}
            onSubmitEditing={() => void save()}
            editable={!busy}
            accessibilityLabel={title}
          />
        </ButtonSheet>
      )}
    </>
  );
}
