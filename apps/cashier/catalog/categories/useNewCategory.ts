import { useState } from 'react';
import { createCategory } from '../../api/catalog/categories';
import { translateApiError } from '../../api/http/translateApiError';
import { createOnce } from '../../api/write/once';
import { useT } from '../../i18n/I18nProvider';
import { useAttempt } from '../../kit/load/useAttempt';
import { useToast } from '../../kit/toast/useToast';
import { showCategory } from '../catalogStore';
import { notifyTillCatalogWritten } from '../visibilitySignal';

/** Makes a category beside those that can be chosen. `add` answers whether it stands among them now. */
export function useNewCategory(onMade: (id: string) => void) {
  const t = useT();
  const toast = useToast();
  const { busy, attempt } = useAttempt();
  // A name that is typed again after a lost answer is the same category.
  const [once] = useState(createOnce);
  const add = async (names: Record<string, string> | undefined) => {
    if (!names) return false;
    let isAdded = false;
    await attempt(async () => {
      try {
        const made = await once(JSON.stringify(names), (client_event_id) =>
          createCategory({ name_localized: names, client_event_id }),
        );
        showCategory(made);
        onMade(made.id);
        notifyTillCatalogWritten();
        isAdded = true;
      } catch (error) {
        toast.show(translateApiError(error, t, 'catalogItemEditor.errors.saveFailed'), { tone: 'danger' });
      }
    });
    return isAdded;
  };
  return { busy, add };
}
