/*
 * Turns the stock map into alert inputs and hands them to useStockNotices, together with two
 * functions that put an alert into words. An alert id carries an item and perhaps a size; lookUp
 * takes it apart again to find name, quantity and unit. Whether levels have been read for this
 * outlet goes along as isHeard.
 */
import { pickName } from '@meradin/domain/catalog/localizedName';
import { isSoldAtOutlet } from '@meradin/domain/catalog/offered';
import { piecesLeft } from '@meradin/domain/stock/dualUnit';
import { stockMapAlertInputs } from '@meradin/domain/stock/lowStockInputs';
import { afterOpenBills } from '@meradin/domain/stock/openBills';
import { useMemo, useSyncExternalStore } from 'react';
import { getTillOutlet, useTillPairing } from '../../api/outlet/useTillOutlet';
import { lastLevelsRead, subscribeLevelsRead } from '../../api/stock/inventoryLevels';
import { useCatalog } from '../../catalog/useCatalog';
import { variantLabel } from '../../catalog/variantLabel';
import { useLocale } from '../../i18n/I18nProvider';
import { fmtStock } from '../../kit/format/quantity';
import { weighedUnitOf } from '../../order/weighedUnitOf';
import { stockAlertItemId, stockAlertSizeId } from '../../shell/notices/stockAlerts';
import { useStockNotices } from '../../shell/notices/useStockNotices';
import { useKnownStock } from './useStock';

/** Tells the cashier what runs out while the till is open. */
export function useLowStock(toastAll: boolean): void {
  const known = useKnownStock();
  // This memo and the one for inputs hang on each other: a render for another reason passes on the
  // same inputs.
  const stock = useMemo(() => afterOpenBills(known, null), [known]);
  const { knownItemsById, variantsOf } = useCatalog();
  const locale = useLocale();
  const inputs = useMemo(() => stockMapAlertInputs(stock), [stock]);

  // Falls back to the name in the stock map when the catalog has no item or no name for it.
  const nameOfItem = (itemId: string) => {
    const item = knownItemsById.get(itemId);
    return (item && pickName(item, locale)) || stock.get(itemId)?.itemName;
  };
  const lookUp = (alertId: string) => {
    const itemId = stockAlertItemId(alertId);
    const sizes = variantsOf(itemId);
    // Without a matching size this is -1, and sizes[-1] is undefined: the name is then the item's
    // alone, and below every dual entry counts instead of one size's.
    const at = sizes.findIndex(({ id }) => id === stockAlertSizeId(alertId));
    const size = sizes[at] && variantLabel(sizes[at], at, { locale });
    const name = [nameOfItem(itemId), size].filter(Boolean).join(' · ');
    const quantity = inputs.find((input) => input.itemId === alertId)?.quantity ?? 0;
    const both = [...(stock.get(itemId)?.dual ?? [])].filter(([id]) => !sizes[at] || id === sizes[at].id);
    const counted = piecesLeft(both.map(([, dual]) => dual));
    const item = knownItemsById.get(itemId);
    // Zero pieces also takes the second way, which writes the plain quantity with its unit.
    const left = counted?.pieces
      ? `${counted.pieces} ${counted.label}`
      : fmtStock(quantity, weighedUnitOf(item) ?? item?.base_unit_label);
    return { name, quantity, left, notSoldHere: item && !isSoldAtOutlet(item, getTillOutlet()) };
  };
  const outletId = useTillPairing()?.outletId ?? '';
  // Boiled down to a boolean, so a further read causes no render unless the answer flips.
  const hasHeard = () => lastLevelsRead(outletId).began > 0;
  const isHeard = useSyncExternalStore(subscribeLevelsRead, hasHeard);
  useStockNotices({ inputs, lookUp, nameOfItem, isHeard, toastAll });
}
