import { useTillPairing } from '../../api/outlet/useTillOutlet';
import { useT } from '../../i18n/I18nProvider';
import { useOtherOutlets } from './useOtherOutlets';

/** Whose money may have paid for goods without being written down with them. */
export function usePayers(): readonly { id: string; label: string }[] {
  const t = useT();
  const own = useTillPairing()?.outletId;
  const others = useOtherOutlets();
  if (!own) return [];
  // Its money meets its goods by itself, also on another day.
  const cashOut = { id: own, label: t('receive.pay.cashOut') };
  const purse = { id: 'other', label: t('receive.pay.other') };
  // An only outlet may say nothing: then its cash out has paid.
  if (others.length === 0) return [purse, cashOut];
  return [
    cashOut,
    ...others.map(({ id, name }) => ({ id, label: t('receive.pay.byTpl', { outlet: name }) })),
    purse,
  ];
}
