import { useAttempt } from '../../../kit/load/useAttempt';
import { pickFromGallery } from '../../../kit/media/pickImage';
import { setPhoto } from '../editorStore';

/** Lets the person choose the photo of the open item, and says what is wrong with it. */
export function usePhotoPick(onPicked?: () => Promise<void>) {
  const { busy, attempt } = useAttempt({ failedKey: 'phone.itemEditor.info.fotoError', inToast: true });
  const pick = () =>
    attempt(async () => {
      const picked = await pickFromGallery();
      if (!picked) return;
      setPhoto(picked);
      await onPicked?.();
    });
  return { busy, pick };
}
