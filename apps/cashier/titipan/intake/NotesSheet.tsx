import { useState } from 'react';
import { useT } from '../../i18n/I18nProvider';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { TextAreaField } from '../../kit/form/TextAreaField';
import { I } from '../../kit/icons/I';
import { ModalSheet } from '../../kit/modal/ModalSheet';

/** For whoever works on it; the customer reads it on the paper, too. */
export function NotesSheet(props: { notes: string; onSave: (notes: string) => void; onClose: () => void }) {
  const t = useT();
  const [notes, setNotes] = useState(props.notes);
  const save = () => {
    props.onSave(notes);
    props.onClose();
  };
  return (
    <ModalSheet
      open
      onClose={props.onClose}
      icon={I.Pencil}
      title={t('titipanForm.notes')}
      subtitle={t('titipanForm.notesPrinted')}
      footer={<PrimaryCta label={t('titipanWorker.save')} onPress={save} style={{ flex: 1 }} />}
    >
      <TextAreaField
        purpose="note"
        maxLength={500}
        value={notes}
        onChangeText={setNotes}
        accessibilityLabel={t('titipanForm.notes')}
      />
    </ModalSheet>
  );
}
