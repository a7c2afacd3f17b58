import { useState } from 'react';
import { useT } from '../i18n/I18nProvider';
import { SelectChip } from '../kit/controls/SelectChip';
import { TextField } from '../kit/form/TextField';
import { ButtonSheet } from '../kit/modal/ButtonSheet';

const LONGEST = 500;

/** What the owner should know of goods that leave. The keys beside it type figures, so words have a sheet of their own. */
export function NoteChip(props: { note: string; disabled?: boolean; onChange: (note: string) => void }) {
  const t = useT();
  const [typed, setTyped] = useState<string | null>(null);
  const save = () => {
    props.onChange((typed ?? '').trim());
    setTyped(null);
  };
  return (
    <>
      <SelectChip
        label={t('stock.note')}
        selected={props.note !== ''}
        disabled={props.disabled}
        onPress={() => setTyped(props.note)}
      />
      {typed !== null && (
        <ButtonSheet
          title={t('stock.note')}
          onClose={() => setTyped(null)}
          label={t('common.save')}
          onPress={save}
        >
          <TextField
            autoFocus
            value={typed}
            onChangeText={setTyped}
            onSubmitEditing={save}
            maxLength={LONGEST}
            accessibilityLabel={t('stock.note')}
          />
        </ButtonSheet>
      )}
    </>
  );
}
