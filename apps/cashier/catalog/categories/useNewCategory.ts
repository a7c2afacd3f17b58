import { useRef } from 'react';
import { createCategory } from '../../api/catalog/categories';
import { translateApiError } from '../../api/http/translateApiError';
import { newClientEventId } from '../../api/write/clientEventId';
import { useT } from '../../i18n/I18nProvider';
import { useToast } from '../../kit/toast/useToast';
import { useAttempt } from '../../session/signin/useAttempt';
import { showCategory } from '../catalogStore';
import { notifyTillCatalogWritten } from '../visibilitySignal';

/** Makes a category beside those that can be chosen. `add` answers whether it stands among them now. */
export function useNewCategory(onMade: (id: string) => void) {
  const t = useT();
  const toast = useToast();
  const { busy, attempt } = useAttempt();
  // A name that is typed again after a lost answer is the same category.
  const tried = useRef({ names: '', eventId: '' });
  const add = async (names: Record<string, string> | undefined) => {
    if (!names) return false;
    let isAdded = false;
    await attempt(async () => {
      const asked = JSON.stringify(names);
      if (tried.current.names !== asked) tried.current = { names: asked, eventId: newClientEventId() };
      try {
        const made = await createCategory({
          name_localized: names,
          client_event_id: tried.current.eventId,
        });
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
