import { useTillPairing } from '../../api/outlet/useTillOutlet';
import { useT } from '../../i18n/I18nProvider';
import { useOtherOutlets } from './useOtherOutlets';

/** Whose money may have paid for goods without being written down with them, where there are several outlets. */
export function usePayers(): readonly { id: string; label: string }[] {
  const t = useT();
  const own = useTillPairing()?.outletId;
  const others = useOtherOutlets();
  if (!own || others.length === 0) return [];
  return [
    // Its money meets its goods by itself, also on another day.
    { id: own, label: t('receive.pay.cashOut') },
    ...others.map(({ id, name }) => ({ id, label: t('receive.pay.byTpl', { outlet: name }) })),
    { id: 'other', label: t('receive.pay.other') },
  ];
}
