import { useState } from 'react';
import { translateApiError } from '../../../api/http/translateApiError';
import { useT } from '../../../i18n/I18nProvider';
import { offerCameraSettings } from '../../../kit/media/cameraPermission';
import type { PickedImage } from '../../../kit/media/pickedImage';
import { pickFromCamera, pickFromGallery } from '../../../kit/media/pickImage';

const WHOLE = { kind: 'receipt', crop: false } as const;
const PICK = { camera: pickFromCamera, gallery: pickFromGallery };

/** Lets the person photograph a receipt or choose a picture of it, and says what went wrong. */
export function usePickReceipt(onPicked: (picture: PickedImage) => void) {
  const t = useT();
  const [isBusy, setBusy] = useState(false);
  const [error, setError] = useState<string | null>(null);
  async function pick(from: keyof typeof PICK) {
    if (isBusy) return;
    setBusy(true);
    setError(null);
    try {
      const picture = await PICK[from](WHOLE);
      if (picture) onPicked(picture);
    } catch (failure) {
      if (!offerCameraSettings(failure, t))
        setError(translateApiError(failure, t, 'receiptPhoto.pickFailed'));
    } finally {
      setBusy(false);
    }
  }
  return { isBusy, error, pick };
}
