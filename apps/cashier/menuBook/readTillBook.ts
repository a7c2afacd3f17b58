import { isBundle } from '@meradin/domain/catalog/bundleSlot';
import { whatIsShort } from '@meradin/domain/catalog/whatIsShort';
import { oversellAllowed } from '@meradin/domain/stock/oversellAllowed';
import { getTillOutlet } from '../api/outlet/useTillOutlet';
import { loadCachedRentalConfig } from '../api/rental/rentalConfig';
import { bundleChoices } from '../catalog/bundleChoices';
import { buildCatalogMaps } from '../catalog/catalogMaps';
import { printedBusinessName } from '../shell/printedBusinessName';
import { buildMenuBookData } from './bookData';
import type { MenuBookData } from './bookTypes';
import { guestStock } from './guestStock';
import { loadMenu } from './loadMenu';
import { soldOutFromStock } from './soldOutFromStock';

/** The menu of this till's outlet as guests see it now. Null when there is nothing to show; rejects without a menu. */
export async function readTillBook({ withOrder = false } = {}): Promise<MenuBookData | null> {
  const outlet = getTillOutlet();
  const [menu, rental] = await Promise.all([loadMenu(), loadCachedRentalConfig().catch(() => null)]);
  const playTime = (rental?.kuota_products ?? []).flatMap(({ item_variant_id }) => item_variant_id ?? []);
  const { itemsById } = buildCatalogMaps(menu.items, menu.categories);
  const lacksParts = menu.items.filter(
    (item) => isBundle(item) && whatIsShort(bundleChoices(item, itemsById, 'id-ID')) !== null,
  );
  const counted = soldOutFromStock(outlet && guestStock(outlet.id), {
    allowOversell: oversellAllowed(outlet),
  });
  const data = buildMenuBookData({
    ...menu,
    outletId: outlet?.id,
    utcOffsetMin: outlet?.utc_offset_min,
    businessName: printedBusinessName(outlet?.name ?? ''),
    soldOutIds: new Set([...counted, ...lacksParts.map(({ id }) => id)]),
    chargesService: Number(outlet?.default_service_charge_pct) > 0,
    kuotaVariantIds: new Set(playTime),
    withOrder,
  });
  return data.sections.length > 0 ? data : null;
}
