/*
 * Shows a note for added work that the customer could have had from a package, and leaves the
 * price alone. Each added piece is checked against the customer's lots at this outlet.
 */
import { clockNow } from '../../api/http/serverClock';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useCatalog } from '../../catalog/useCatalog';
import { useT } from '../../i18n/I18nProvider';
import { Note } from '../../kit/settings/Note';
import { paketOffers } from '../../packs/offers';
import { outletDay } from '../../packs/packageDay';
import { useOutletPackages } from '../../packs/useOutletPackages';
import type { Goods } from '../board/goods';
import type { Added } from './picks';

/** What is added here always costs money, also where its customer has a session left for it. */
export function PaidAheadNotes({ goods, added }: { goods: Goods; added: readonly Added[] }) {
  const t = useT();
  const outlet = useTillOutlet();
  const { knownItemsById: items } = useCatalog();
  const lots = useOutletPackages(outlet).lotsFor(goods.customer_id);
  // Work without a catalog item has none, and neither has anything while the outlet isn't known.
  // An offer that is empty or expired doesn't count; the day is the outlet's, taken from the
  // server's clock.
  const hasSession = ({ itemId, variantId: sizeId }: Added) =>
    outlet !== undefined &&
    itemId !== undefined &&
    paketOffers(itemId, {
      lines: [],
      lots,
      items,
      outletId: outlet.id,
      today: outletDay(clockNow()),
      sizeId,
    }).some(({ isEmpty, isExpired }) => !isEmpty && !isExpired);
  // The same work added twice gives one note, which also keeps the keys below unique.
  const names = new Set(added.filter(hasSession).map(({ name }) => name));
  return [...names].map((name) => <Note key={name}>{t('titipanEdit.paidAheadTpl', { name })}</Note>);
}
