/*
 * Puts the note field and, if the caller passes onPhoto, the photo button in one row. It keeps no
 * state: the text and the picture come in as props and go back through the callbacks.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../../../i18n/I18nProvider';
import { TextField } from '../../../kit/form/TextField';
import type { PickedImage } from '../../../kit/media/pickedImage';
import { ReceiptPhotoButton } from './ReceiptPhotoButton';

/** What the money was for in words, with the receipt beside it. */
export function NoteWithPhoto(props: {
  note: string;
  onWrite: (note: string) => void;
  placeholder: string;
  photo: PickedImage | null;
  /** Undefined where nobody gets a receipt. */
  onPhoto: ((photo: PickedImage | null) => void) | undefined;
  /**
   * Takes the change handler from the field and is passed on to the photo button.
   */
  disabled: boolean;
}) {
  const t = useT();
  const { disabled } = props;
  return (
    <View style={styles.row}>
      <View style={styles.note}>
        <TextField
          value={props.note}
          onChangeText={disabled ? undefined : props.onWrite}
          placeholder={props.placeholder}
          accessibilityLabel={t('till.note')}
          maxLength={200}
          purpose="note"
        />
      </View>
      {props.onPhoto && (
        <ReceiptPhotoButton picture={props.photo} onChange={props.onPhoto} disabled={disabled} />
      )}
    </View>
  );
}

/**
 * The note takes the width that the button leaves, and with minWidth 0 it can shrink instead of
 * pushing the button out.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 8 },
  note: { flex: 1, minWidth: 0 },
});
