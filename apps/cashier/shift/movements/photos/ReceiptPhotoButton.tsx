/*
 * Shows a camera or the chosen picture on a square button and opens ReceiptPhotoSheet on a press.
 * The picture belongs to the parent: the sheet reports a new or removed one straight through
 * onChange, and this component only remembers whether the sheet is open.
 */
import { useState } from 'react';
import { Image, StyleSheet } from 'react-native';
import { useT } from '../../../i18n/I18nProvider';
import { I } from '../../../kit/icons/I';
import type { PickedImage } from '../../../kit/media/pickedImage';
import { Press } from '../../../kit/Press';
import { CONTROL } from '../../../kit/theme/spacing';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { ReceiptPhotoSheet } from './ReceiptPhotoSheet';

/** Stands beside the note: a camera, then the photo that was taken. */
export function ReceiptPhotoButton(props: {
  picture: PickedImage | null;
  onChange: (picture: PickedImage | null) => void;
  disabled: boolean;
}) {
  const t = useT();
  const theme = useThemeOnly();
  // The sheet is mounted only while this is true, so an error from an earlier try is gone when it
  // is opened again.
  const [isOpen, setOpen] = useState(false);
  const { picture, onChange, disabled } = props;
  return (
    <>
      <Press
        label={t(picture ? 'receiptPhoto.view' : 'receiptPhoto.take')}
        testID="receipt-photo"
        disabled={disabled}
        onPress={() => setOpen(true)}
        style={[styles.button, { backgroundColor: theme.surface, borderColor: theme.chipBorder }]}
      >
        {picture ? (
          <Image source={{ uri: picture.uri }} style={StyleSheet.absoluteFill} />
        ) : (
          <I.Camera size={20} color={theme.textSub} />
        )}
      </Press>
      {isOpen && <ReceiptPhotoSheet picture={picture} onChange={onChange} onClose={() => setOpen(false)} />}
    </>
  );
}

/**
 * The photo fills the button absolutely, and overflow cuts it to the rounded corners.
 */
const styles = StyleSheet.create({
  button: {
    width: CONTROL.md,
    height: CONTROL.md,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 14,
    borderWidth: 1.5,
    overflow: 'hidden',
  },
});
