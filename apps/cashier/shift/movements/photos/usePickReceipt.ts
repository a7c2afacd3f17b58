/*
 * Runs a pick from camera or gallery inside useAttempt, which supplies the busy flag and the error
 * text, and hands a picture to onPicked.
 */
import { useT } from '../../../i18n/I18nProvider';
import { useAttempt } from '../../../kit/load/useAttempt';
import { offerCameraSettings } from '../../../kit/media/cameraPermission';
import type { PickedImage } from '../../../kit/media/pickedImage';
import { pickFromCamera, pickFromGallery } from '../../../kit/media/pickImage';

/**
 * No cropping, since the receipt is wanted whole.
 */
const WHOLE = { kind: 'receipt', crop: false } as const;
const PICK = { camera: pickFromCamera, gallery: pickFromGallery };

/** Lets the person photograph a receipt or choose a picture of it, and says what went wrong. */
export function usePickReceipt(onPicked: (picture: PickedImage) => void) {
  const t = useT();
  const { busy, problem, attempt } = useAttempt({ failedKey: 'receiptPhoto.pickFailed' });
  const pick = (from: keyof typeof PICK) =>
    attempt(async () => {
      try {
        const picture = await PICK[from](WHOLE);
        if (picture) onPicked(picture);
      } catch (failure) {
        // A failure that offerCameraSettings takes on ends here; any other is thrown on, so that
        // attempt can report it.
        if (!offerCameraSettings(failure, t)) throw failure;
      }
    });
  return { isBusy: busy, error: problem, pick };
}
