import { translateApiError } from '../api/http/translateApiError';
import { useT } from '../i18n/I18nProvider';
import { useOneAtATime } from '../kit/load/oneAtATime';
import { useToast } from '../kit/toast/useToast';

/** Does one change after the other and says what went wrong. A second press while the server is asked means the same. */
export function useGuestChange() {
  const t = useT();
  const toast = useToast();
  return useOneAtATime((work: () => Promise<unknown>) =>
    work().catch((error) => toast.show(translateApiError(error, t), { tone: 'warn' })),
  );
}
