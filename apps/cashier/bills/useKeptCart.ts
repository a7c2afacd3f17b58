import { useEffect } from 'react';
import { useTillPairing } from '../api/outlet/useTillOutlet';
import { useLocale, useT } from '../i18n/I18nProvider';
import { useToast } from '../kit/toast/useToast';
import { keepLiveCart } from '../submit/keepLiveCart';
import { billEndText } from './billEndText';

/** Lets the cart of the till outlive a restart. */
export function useKeptCart(): void {
  const outletId = useTillPairing()?.outletId;
  const locale = useLocale();
  const t = useT();
  const toast = useToast();
  const tell = (end: Parameters<typeof billEndText>[1]) =>
    toast.show(billEndText(t, end, true), { tone: 'warn', wrap: true, kind: 'mustAct' });
  // biome-ignore lint/correctness/useExhaustiveDependencies: another language is no reason to restore it again.
  useEffect(() => (outletId ? keepLiveCart(outletId, locale, tell) : undefined), [outletId]);
}
