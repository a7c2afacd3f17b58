import { translateApiError } from '../../../api/http/translateApiError';
import { useT } from '../../../i18n/I18nProvider';
import { useAttempt } from '../../../kit/load/useAttempt';
import { pickFromGallery } from '../../../kit/media/pickImage';
import { useToast } from '../../../kit/toast/useToast';
import { setPhoto } from '../editorStore';

/** Lets the person choose the photo of the open item, and says what is wrong with it. */
export function usePhotoPick(onPicked?: () => Promise<void>) {
  const t = useT();
  const toast = useToast();
  const { busy, attempt } = useAttempt();
  const pick = () =>
    attempt(async () => {
      try {
        const picked = await pickFromGallery();
        if (!picked) return;
        setPhoto(picked);
        await onPicked?.();
      } catch (error) {
        toast.show(translateApiError(error, t, 'phone.itemEditor.info.fotoError'), { tone: 'danger' });
      }
    });
  return { busy, pick };
}
