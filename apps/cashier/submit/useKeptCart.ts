import { useEffect } from 'react';
import { useTillPairing } from '../api/outlet/useTillOutlet';
import { useCurrentLang } from '../i18n/I18nProvider';
import { langToLocale } from '../i18n/lang';
import { keepLiveCart } from './keepLiveCart';

/** Lets the cart of the till outlive a restart. */
export function useKeptCart(): void {
  const outletId = useTillPairing()?.outletId;
  const locale = langToLocale(useCurrentLang());
  // biome-ignore lint/correctness/useExhaustiveDependencies: another language is no reason to restore it again.
  useEffect(() => (outletId ? keepLiveCart(outletId, locale) : undefined), [outletId]);
}
