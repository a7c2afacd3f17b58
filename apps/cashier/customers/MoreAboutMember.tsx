/*
 * Two controlled fields that keep no state of their own: typed text goes out through the callbacks
 * and returns as props, so trimming, comparing and saving are left to the component that renders
 * them; notes stop at 1000 characters.
 */
import { useT } from '../i18n/I18nProvider';
import { TextAreaField } from '../kit/form/TextAreaField';
import { TextField } from '../kit/form/TextField';

/** What nobody asks a guest at the counter. */
export function MoreAboutMember(props: {
  email: string;
  onEmail: (text: string) => void;
  notes: string;
  onNotes: (text: string) => void;
}) {
  const t = useT();
  return (
    <>
      <TextField
        purpose="email"
        value={props.email}
        onChangeText={props.onEmail}
        placeholder={t('members.email')}
        accessibilityLabel={t('members.email')}
      />
      <TextAreaField
        rows={2}
        value={props.notes}
        onChangeText={props.onNotes}
        maxLength={1000}
        placeholder={t('members.notesHint')}
        accessibilityLabel={t('members.notes')}
      />
    </>
  );
}
