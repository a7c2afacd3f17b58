/*
 * Warns below a cart line that the remaining stock is held for online orders. It follows the stock
 * map of the till's outlet and shows only when the setting is on and nothing is free.
 */
import { useSyncExternalStore } from 'react';
import { getTillOutlet } from '../api/outlet/useTillOutlet';
import { freeStock, getStockMap, subscribeStockMap } from '../api/stock/stockMap';
import { useT } from '../i18n/I18nProvider';
import { fmtStock } from '../kit/format/quantity';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { useCartNote } from './packingDevice';

/** Below a line of the order: the last ones are wanted for parcels. */
export function OnlineHeldNote({ itemId }: { itemId: string | undefined }) {
  const t = useT();
  const { tonesGold } = useThemeOnly();
  const [isOn] = useCartNote();
  // The snapshot is a plain number, so stock changes that leave it the same cause no new render.
  const held = useSyncExternalStore(subscribeStockMap, () => heldOf(itemId));
  if (!isOn || held === 0) return null;
  return (
    <Text style={{ fontSize: 12.5, lineHeight: 16, fontWeight: '500', color: tonesGold.fg }}>
      {t('mkord.till.cartHeld', { n: fmtStock(held) })}
    </Text>
  );
}

/** Zero while enough is left for both. */
function heldOf(itemId = ''): number {
  // With nothing free and 2 held the note says 2; with 1 still free it is 0 and the note is gone.
  // Unknown stock counts as 0, too.
  const stock = freeStock(itemId, getStockMap(getTillOutlet()?.id ?? '').get(itemId));
  return stock && stock.quantity <= 0 ? (stock.marketplaceHeld ?? 0) : 0;
}
