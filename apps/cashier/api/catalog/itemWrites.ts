import type { ItemHistory, ItemHistoryEntry } from '@meradin/wire/catalog/itemHistory';
import type {
  CatalogItem,
  ItemVariant,
  Modifier,
  ModifierGroup,
  QtyPriceTier,
} from '@meradin/wire/catalog/items';
import type {
  BarcodeConflicts,
  ChannelPriceChange,
  ItemAnswer,
  ItemChange,
  ItemUsage,
  ModifierChange,
  ModifierGroupChange,
  ModifierGroupList,
  NewChannelPrice,
  NewItem,
  NewModifier,
  NewModifierGroup,
  NewQtyPriceTier,
  NewSizes,
  NewVariant,
  OutletChannelList,
  OutletChannelSwitch,
  QtyPriceTierChange,
  QtyPriceTierList,
  SizesMade,
  SizeUsage,
  VariantChange,
  VariantList,
} from '@meradin/wire/catalog/itemWrites';
import type { NewPlannedPrice, PlannedPrice, PlannedPriceList } from '@meradin/wire/catalog/plannedPrices';
import { apiFetch, apiSend } from '../http/client';
import { asSoldHere } from './items';

/*
 * Whoever writes calls `itemWritten` of the catalog afterwards. A form keeps one `client_event_id` until
 * its record is made, so that pressing the button again after a lost answer makes no second one.
 */

const at = (resource: string, id: string, rest = '') => `/v1/${resource}/${encodeURIComponent(id)}${rest}`;

export const fetchItemById = async (id: string): Promise<CatalogItem> =>
  asSoldHere((await apiFetch<ItemAnswer>(at('items', id))).item);
export const createItem = async (item: NewItem): Promise<CatalogItem> =>
  (await apiSend<ItemAnswer>('POST', '/v1/items', item)).item;
/** `managerToken` is the approval of a manager, for people who may not do it alone. */
export async function patchItem(id: string, change: ItemChange, managerToken?: string): Promise<CatalogItem> {
  const answer = await apiSend<ItemAnswer>('PATCH', at('items', id), change, { approval: managerToken });
  return asSoldHere(answer.item);
}
export const setItemSellable = (id: string, is_sellable: boolean) => patchItem(id, { is_sellable });
export const archiveItem = (id: string) => apiSend<void>('POST', at('items', id, '/archive'));
export const unarchiveItem = (id: string) => apiSend<void>('POST', at('items', id, '/unarchive'));
/** Only what is archived and was never sold can be deleted for good. */
export const purgeItem = (id: string) => apiSend<void>('DELETE', at('items', id));

/** What keeps an item from being deleted for good. */
export const fetchItemUsage = (id: string) => apiFetch<ItemUsage>(at('items', id, '/usage'));

/** Archived ones included; the first is the item's default size. */
export const fetchVariants = async (itemId: string): Promise<ItemVariant[]> =>
  (await apiFetch<VariantList>(at('items', itemId, '/variants'))).variants;
export const createVariant = (itemId: string, variant: NewVariant) =>
  apiSend<ItemVariant>('POST', at('items', itemId, '/variants'), variant);
/** Several sizes in one go. */
export const generateVariants = (itemId: string, sizes: NewSizes) =>
  apiSend<SizesMade>('POST', at('items', itemId, '/variants/generate'), sizes);
/** Where some of a size still lies. */
export const fetchSizeUsage = (id: string) => apiFetch<SizeUsage>(at('variants', id, '/usage'));
export const patchVariant = (id: string, change: VariantChange) =>
  apiSend<void>('PATCH', at('variants', id), change);
export const archiveVariant = (id: string) => apiSend<void>('POST', at('variants', id, '/archive'));
export const unarchiveVariant = (id: string) => apiSend<void>('POST', at('variants', id, '/unarchive'));

/** When this outlet is reminded to get more; null for what the item says. */
export const setVariantMinStock = (outletId: string, id: string, min_stock: number | null) =>
  apiSend<void>('PUT', at('outlets', outletId, `/variants/${encodeURIComponent(id)}/min-stock`), {
    min_stock,
  });

/** What else is sold under a barcode. Not knowing it never stops an edit. */
export async function fetchBarcodeConflicts(barcode: string, sizeId?: string) {
  if (!barcode.trim()) return [];
  const query = new URLSearchParams({
    barcode: barcode.trim(),
    ...(sizeId && { exclude_variant_id: sizeId }),
  });
  try {
    const answer = await apiFetch<BarcodeConflicts>(`/v1/items/barcode-conflicts?${query}`);
    return answer.conflicts[0]?.variants ?? [];
  } catch {
    return [];
  }
}

/** All of the business, also those that no item offers. */
export const fetchModifierGroups = async (): Promise<ModifierGroup[]> =>
  (await apiFetch<ModifierGroupList>('/v1/modifier-groups')).modifier_groups;
export const createModifierGroup = (group: NewModifierGroup) =>
  apiSend<ModifierGroup>('POST', '/v1/modifier-groups', group);
export const patchModifierGroup = (id: string, change: ModifierGroupChange) =>
  apiSend<void>('PATCH', at('modifier-groups', id), change);
export const attachModifierGroup = (itemId: string, group_id: string) =>
  apiSend<void>('POST', at('items', itemId, '/modifier-groups'), { group_id });
export const detachModifierGroup = (itemId: string, groupId: string) =>
  apiSend<void>('DELETE', at('items', itemId, `/modifier-groups/${encodeURIComponent(groupId)}`));
export const orderModifierGroups = (itemId: string, group_ids: string[]) =>
  apiSend<void>('PUT', at('items', itemId, '/modifier-groups'), { group_ids });
export const createModifier = (groupId: string, option: NewModifier) =>
  apiSend<Modifier>('POST', at('modifier-groups', groupId, '/modifiers'), option);
export const patchModifier = (id: string, change: ModifierChange) =>
  apiSend<void>('PATCH', at('modifiers', id), change);
export const deleteModifier = (id: string) => apiSend<void>('DELETE', at('modifiers', id));

export const createItemChannelPrice = (itemId: string, price: NewChannelPrice) =>
  apiSend<void>('POST', at('items', itemId, '/channel-prices'), price);
export const patchChannelPrice = (id: string, change: ChannelPriceChange) =>
  apiSend<void>('PATCH', at('channel-prices', id), change);
export const archiveChannelPrice = (id: string) => apiSend<void>('DELETE', at('channel-prices', id));

export const fetchQtyPriceTiers = async (itemId: string): Promise<QtyPriceTier[]> =>
  (await apiFetch<QtyPriceTierList>(at('items', itemId, '/qty-price-tiers'))).qty_price_tiers;
export const createQtyPriceTier = (itemId: string, tier: NewQtyPriceTier) =>
  apiSend<void>('POST', at('items', itemId, '/qty-price-tiers'), tier);
export const patchQtyPriceTier = (id: string, change: QtyPriceTierChange) =>
  apiSend<void>('PATCH', at('qty-price-tiers', id), change);
export const archiveQtyPriceTier = (id: string) => apiSend<void>('DELETE', at('qty-price-tiers', id));

/** Those that are still to come. */
export const fetchPlannedPrices = async (itemId: string): Promise<PlannedPrice[]> =>
  (await apiFetch<PlannedPriceList>(at('items', itemId, '/scheduled-prices'))).scheduled_prices;
export const createScheduledPrice = (itemId: string, price: NewPlannedPrice) =>
  apiSend<PlannedPrice>('POST', at('items', itemId, '/scheduled-prices'), price);
export const cancelScheduledPrice = (id: string) =>
  apiSend<void>('POST', at('scheduled-prices', id, '/cancel'));
export const applyScheduledPriceNow = (id: string) =>
  apiSend<void>('POST', at('scheduled-prices', id, '/apply'));

/** Who changed what about it, the latest first. */
export const fetchItemAudit = async (itemId: string): Promise<ItemHistoryEntry[]> =>
  (await apiFetch<ItemHistory>(at('items', itemId, '/audit'))).entries;

type OutletChannels = OutletChannelList['outlet_channels'];
export const fetchItemOutletChannels = async (itemId: string): Promise<OutletChannels> =>
  (await apiFetch<Partial<OutletChannelList>>(at('items', itemId, '/outlet-channels'))).outlet_channels ?? [];
export const setItemOutletChannel = (itemId: string, change: OutletChannelSwitch) =>
  apiSend<void>('PUT', at('items', itemId, '/outlet-channels'), change);
