import { useCallback } from 'react';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useT } from '../../i18n/I18nProvider';
import { shopKey } from '../../i18n/shopKey';
import type { Translate } from '../../i18n/translate';

/** In the words of the business: a shop has products, a salon has services. */
export function useEditorText(): Translate {
  const t = useT();
  const vertical = useTillOutlet()?.vertical;
  return useCallback((key, params) => t(shopKey(vertical, key), params), [t, vertical]);
}
