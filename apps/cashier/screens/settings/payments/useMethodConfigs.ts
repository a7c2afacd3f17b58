import type { PaymentMethodConfig } from '@meradin/wire/payment/paymentMethods';
import { useEffect, useReducer, useRef, useState } from 'react';
import { translateApiError } from '../../../api/http/translateApiError';
import { patchPaymentMethods, refreshPaymentMethodsCache } from '../../../api/payment/paymentMethods';
import {
  getCachedPaymentMethodsCatalogSync,
  watchPaymentMethodsCatalog,
} from '../../../api/payment/paymentMethodsCatalog';
import { useMethodsOf } from '../../../api/payment/useMethodsOf';
import { useT } from '../../../i18n/I18nProvider';
import { trackSave } from '../../../kit/settings/saveStatus';

const none: never[] = [];

/** What an outlet makes of each way of paying. A change shows at once and is saved after those before it. */
export function useMethodConfigs(outletId: string) {
  const t = useT();
  const [, redraw] = useReducer((count: number) => count + 1, 0);
  const saved = useMethodsOf(outletId) ?? none;
  const [unsaved, setUnsaved] = useState<PaymentMethodConfig[] | null>(null);
  const [error, setError] = useState<string | null>(null);
  const writes = useRef(Promise.resolve());
  const newest = useRef<PaymentMethodConfig[] | null>(null);
  /** What the server had when the changes on their way began. */
  const from = useRef<PaymentMethodConfig[]>(none);

  useEffect(() => {
    void refreshPaymentMethodsCache(outletId);
    return watchPaymentMethodsCatalog(redraw);
  }, [outletId]);

  function save(next: PaymentMethodConfig[]) {
    if (!unsaved) from.current = saved;
    newest.current = next;
    setUnsaved(next);
    setError(null);
    writes.current = writes.current.then(async () => {
      // A newer list holds this change, too.
      if (newest.current !== next) return;
      try {
        await trackSave(patchPaymentMethods(outletId, next, from.current));
        from.current = next;
      } catch (failure) {
        setError(translateApiError(failure, t));
      }
      if (newest.current === next) setUnsaved(null);
    });
  }
  return { catalog: getCachedPaymentMethodsCatalogSync() ?? none, configs: unsaved ?? saved, error, save };
}
