import type { NewPromotion, Promotion, PromotionChange, PromotionList } from '@meradin/wire/promo/promotions';
import { useEffect, useSyncExternalStore } from 'react';
import { allOf } from '../../platform/allOf';
import { createCoalescer } from '../async';
import { createFileCache } from '../cache/fileCache';
import { apiFetch, apiSend } from '../http/client';
import { subscribeOnlineStatus } from '../online/onlineStatus';
import { onCatalogStreamSignal } from '../stream/streamSignals';
import { refreshDiscountPresets } from './discountPresets';

const cache = createFileCache<Promotion[]>({ name: 'promotions', field: 'promotions' });
const NEWS_MS = 1_000;
const none: readonly Promotion[] = [];

export const hydratePromotionsCache = cache.load;
export const getKnownPromotions = (): readonly Promotion[] => cache.peek() ?? none;
export const findKnownPromotion = (id: string): Promotion | undefined =>
  getKnownPromotions().find((promotion) => promotion.id === id);

/** False until this device has heard of them once: none is another thing than not known. */
export const arePromotionsKnown = (): boolean => cache.peek() !== undefined;

/** With the codes, for people who manage promotions; also says what one customer has had as often as they may. */
export async function fetchPromotions(customerId?: string): Promise<Promotion[]> {
  const about = customerId ? `?customer_id=${encodeURIComponent(customerId)}` : '';
  const { promotions } = await apiFetch<PromotionList>(`/v1/promotions${about}`);
  return promotions;
}

/** No device keeps what only managers may know: a cashier could read it there. */
const forAll = ({ coupon_code: _code, given_minor: _given, ...promotion }: Promotion): Promotion => promotion;

/** One list for each answer: the cache knows by it that nothing has changed. */
const listsForAll = new WeakMap<Promotion[], Promotion[]>();

function listForAll(answered: Promotion[]): Promotion[] {
  const list = listsForAll.get(answered) ?? answered.map(forAll);
  listsForAll.set(answered, list);
  return list;
}

/** Never fails: what is known stays. */
export const refreshPromotions = (): Promise<void> =>
  cache.refresh(async () => listForAll(await fetchPromotions()));

/** The offers of the business, as the device knows them and then as the server does. */
export function usePromotions(): readonly Promotion[] {
  useEffect(() => void refreshPromotions(), []);
  return useSyncExternalStore(cache.subscribe, getKnownPromotions);
}

/** What an owner makes or ends elsewhere is known here within seconds, also once the connection is gone. */
export function startPromotionsRefresh(): () => void {
  const refresh = () => {
    void refreshPromotions();
    void refreshDiscountPresets();
  };
  const news = createCoalescer(refresh, NEWS_MS);
  const ends = [
    onCatalogStreamSignal('catalog_changed', () => news.trigger()),
    subscribeOnlineStatus((status) => status === 'online' && news.trigger()),
    news.cancel,
  ];
  return allOf(ends);
}

async function changing(write: Promise<Promotion>): Promise<Promotion> {
  const written = await write;
  await refreshPromotions();
  return written;
}

export const createPromotion = (promotion: NewPromotion): Promise<Promotion> =>
  changing(apiSend('POST', '/v1/promotions', promotion));
export const patchPromotionRules = (id: string, change: PromotionChange): Promise<Promotion> =>
  changing(apiSend('PATCH', `/v1/promotions/${encodeURIComponent(id)}`, change));
export const setPromotionActive = (id: string, isOn: boolean): Promise<Promotion> =>
  patchPromotionRules(id, { archived: !isOn });
