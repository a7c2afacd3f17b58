/*
 * Edits a copy of the notes, so that closing the sheet drops what was typed and only the button
 * hands it to onSave.
 */
import { useState } from 'react';
import { useT } from '../../i18n/I18nProvider';
import { TextAreaField } from '../../kit/form/TextAreaField';
import { I } from '../../kit/icons/I';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';

/** For whoever works on it; the customer reads it on the paper, too. */
export function NotesSheet(props: { notes: string; onSave: (notes: string) => void; onClose: () => void }) {
  const t = useT();
  // Taken from the props on mount only; a later change of props.notes doesn't reach a sheet that
  // is open.
  const [notes, setNotes] = useState(props.notes);
  const save = () => {
    props.onSave(notes);
    props.onClose();
  };
  return (
    <ButtonSheet
      onClose={props.onClose}
      icon={I.Pencil}
      title={t('titipanForm.notes')}
      subtitle={t('titipanForm.notesPrinted')}
      label={t('titipanWorker.save')}
      onPress={save}
    >
      <TextAreaField
        purpose="note"
        maxLength={500}
        value={notes}
        onChangeText={setNotes}
        accessibilityLabel={t('titipanForm.notes')}
      />
    </ButtonSheet>
  );
}
