/*
 * Offers camera or gallery while there is no picture, and otherwise shows it with buttons to
 * remove or retake it. A picked image goes through usePickReceipt to the parent's onChange, and
 * then the sheet closes. What went wrong stands above the picture.
 */
import { StyleSheet, useWindowDimensions } from 'react-native';
import { useT } from '../../../i18n/I18nProvider';
import { GhostButton } from '../../../kit/controls/GhostButton';
import { PrimaryCta } from '../../../kit/controls/PrimaryCta';
import { I } from '../../../kit/icons/I';
import type { PickedImage } from '../../../kit/media/pickedImage';
import { ModalSheet } from '../../../kit/modal/ModalSheet';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { NoteRow } from '../../NoteRow';
import { ReceiptPicture } from './ReceiptPicture';
import { usePickReceipt } from './usePickReceipt';

/** Takes the photo of a receipt, or shows the one that there is. */
export function ReceiptPhotoSheet(props: {
  picture: PickedImage | null;
  onChange: (picture: PickedImage | null) => void;
  /**
   * Withheld from the ModalSheet while a pick is running, so that the sheet stays until the pick
   * has ended.
   */
  onClose: () => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { picture, onChange, onClose } = props;
  // Runs only when there is a picture: whoever comes back without one still has the sheet open,
  // and an earlier picture is kept.
  const { isBusy, error, pick } = usePickReceipt((picked) => {
    onChange(picked);
    onClose();
  });
  // Half of the window, but at most 420: a window 700 high gives 350, one 1000 high gives 420.
  const height = Math.min(420, useWindowDimensions().height * 0.5);
  return (
    <ModalSheet
      title={t('receiptPhoto.title')}
      subtitle={picture ? undefined : t('receiptPhoto.why')}
      onClose={isBusy ? undefined : onClose}
      footer={
        picture ? (
          <>
            <GhostButton
              tone="danger"
              icon={I.Trash}
              testID="receipt-preview-remove"
              onPress={() => {
                // Null tells the parent that there is no photo any more; the sheet closes without
                // asking again.
                onChange(null);
                onClose();
              }}
              style={styles.fill}
            >
              {t('receiptPhoto.remove')}
            </GhostButton>
            <GhostButton
              icon={I.Camera}
              testID="receipt-preview-retake"
              disabled={isBusy}
              onPress={() => void pick('camera')}
              style={styles.fill}
            >
              {t('receiptPhoto.retake')}
            </GhostButton>
          </>
        ) : (
          <>
            <GhostButton disabled={isBusy} onPress={() => void pick('gallery')} style={styles.fill}>
              {t('receiptPhoto.fromGallery')}
            </GhostButton>
            <PrimaryCta
              label={t('receiptPhoto.take')}
              icon={I.Camera}
              busy={isBusy}
              onPress={() => void pick('camera')}
              style={styles.fill}
            />
          </>
        )
      }
    >
      {error && <NoteRow tone={theme.tonesRose} icon={I.AlertTri} text={error} alert />}
      {picture && <ReceiptPicture uri={picture.uri} height={height} />}
    </ModalSheet>
  );
}

/**
 * The two footer buttons share the width equally.
 */
const styles = StyleSheet.create({
  fill: { flex: 1 },
});
