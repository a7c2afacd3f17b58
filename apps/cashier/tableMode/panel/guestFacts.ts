import { moduleState } from '@meradin/domain/outlet/moduleState';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useEffect, useState } from 'react';
import { fetchItems } from '../../api/catalog/items';
import { soleCashierDevice } from '../../api/device/soleCashierDevice';
import { fetchTables, loadCachedTables } from '../../api/tables/tables';
import { cashierPinCheck } from '../cashierPinCheck';

/** What table mode needs of an outlet. Null is what nobody knows yet. */
export interface GuestFacts {
  tableCount: number | null;
  hasPin: boolean | null;
  photos: { withPhoto: number; total: number } | null;
  /** No other till hears the guests when they call. */
  soleTill: boolean | null;
}

export const NO_FACTS: GuestFacts = { tableCount: null, hasPin: null, photos: null, soleTill: null };

export const mejaOffered = (outlet: Pick<Outlet, 'vertical' | 'modules'> | null | undefined): boolean =>
  outlet?.vertical === 'fnb' && moduleState(outlet, 'mode_meja') !== 'unknown';

export function photoCount(items: readonly CatalogItem[]): { withPhoto: number; total: number } {
  const sold = items.filter(({ is_sellable, archived_at }) => is_sellable && !archived_at);
  const withPhoto = sold.filter(({ image_url, image_thumb_url }) => image_url || image_thumb_url);
  return { withPhoto: withPhoto.length, total: sold.length };
}

/** Each fact for itself: what can't be learnt leaves the others. */
export async function loadGuestFacts(outlet: Outlet): Promise<GuestFacts> {
  const known = <T>(fact: Promise<T>): Promise<T | null> => fact.catch(() => null);
  const ofTables = <T>(read: () => Promise<T>) => (mejaOffered(outlet) ? known(read()) : null);
  const [tableCount, hasPin, photos, soleTill] = await Promise.all([
    ofTables(async () => {
      const tables = await fetchTables(outlet.id).catch(() => loadCachedTables(outlet.id));
      return tables?.length ?? null;
    }),
    ofTables(cashierPinCheck),
    known(fetchItems().then(photoCount)),
    ofTables(() => soleCashierDevice(outlet.id)),
  ]);
  return { tableCount, hasPin, photos, soleTill };
}

export function useGuestFacts(outlet: Outlet): GuestFacts {
  const [facts, setFacts] = useState(NO_FACTS);
  const isOffered = mejaOffered(outlet);
  // biome-ignore lint/correctness/useExhaustiveDependencies: other changes of the outlet don't matter here
  useEffect(() => {
    let isGone = false;
    void loadGuestFacts(outlet).then((next) => !isGone && setFacts(next));
    return () => {
      isGone = true;
      setFacts(NO_FACTS);
    };
  }, [outlet.id, isOffered]);
  return facts;
}

/** Why guests can't get the device yet; a text's key. What isn't known stops nobody. */
export const tryBlockedKey = ({ hasPin, tableCount }: GuestFacts): string | undefined =>
  hasPin === false ? 'guest.meja.tryNeedPin' : tableCount === 0 ? 'guest.meja.tryNeedTables' : undefined;
