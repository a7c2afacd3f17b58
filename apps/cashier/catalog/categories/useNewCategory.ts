import { useState } from 'react';
import { createCategory } from '../../api/catalog/categories';
import { createOnce } from '../../api/write/once';
import { useAttempt } from '../../kit/load/useAttempt';
import { showCategory } from '../catalogStore';
import { notifyTillCatalogWritten } from '../visibilitySignal';

/** Makes a category beside those that can be chosen. `add` answers whether it stands among them now. */
export function useNewCategory(onMade: (id: string) => void) {
  const { busy, attempt } = useAttempt({ failedKey: 'catalogItemEditor.errors.saveFailed', inToast: true });
  // A name that is typed again after a lost answer is the same category.
  const [once] = useState(createOnce);
  const add = async (names: Record<string, string> | undefined) => {
    if (!names) return false;
    return attempt(async () => {
      const made = await once(JSON.stringify(names), (client_event_id) =>
        createCategory({ name_localized: names, client_event_id }),
      );
      showCategory(made);
      onMade(made.id);
      notifyTillCatalogWritten();
    });
  };
  return { busy, add };
}
