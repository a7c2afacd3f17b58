/*
 * Offers one halal status and two separate marks, for pork and for alcohol, in one group of chips.
 * The status goes through ChipChoice, which gets no label for none here, so tapping the chosen
 * status again stores ''. The two marks are passed as its children and toggle their own fields in
 * the draft, whatever the status is.
 */
import { useT } from '../../../i18n/I18nProvider';
import { SelectChip } from '../../../kit/controls/SelectChip';
import { FormPart } from '../../../kit/form/FormPart';
import { changeDraft } from '../editorStore';
import { useDraft } from '../useDraft';
import { ChipChoice } from './ChipChoice';

/**
 * Each id is stored in the draft as it stands and also ends the translation key, so a new status
 * needs a text under catalogItemEditor.halal as well.
 */
const STATUSES = ['certified', 'self_declared_halal', 'contains_non_halal'] as const;

/** Guests ask for it, and the till marks what isn't. */
export function HalalPart() {
  const t = useT();
  const { halalStatus, containsPork, containsAlcohol } = useDraft();
  return (
    <FormPart label={t('catalogItemEditor.field.halal')}>
      <ChipChoice
        options={STATUSES.map((id) => ({ id, label: t(`catalogItemEditor.halal.${id}`) }))}
        value={halalStatus}
        onChange={(status) => changeDraft({ halalStatus: status })}
      >
        <SelectChip
          label={t('catalogItemEditor.halal.pork')}
          selected={containsPork}
          onPress={() => changeDraft({ containsPork: !containsPork })}
        />
        <SelectChip
          label={t('catalogItemEditor.halal.alcohol')}
          selected={containsAlcohol}
          onPress={() => changeDraft({ containsAlcohol: !containsAlcohol })}
        />
      </ChipChoice>
    </FormPart>
  );
}
