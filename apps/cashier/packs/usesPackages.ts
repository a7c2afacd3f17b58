import { liveLotCount, paketUseShown } from '@meradin/domain/outlet/serviceFeatures';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useSyncExternalStore } from 'react';
import { peekPackages, subscribePackages } from '../api/packs/packages';

/** Sessions that are paid can be used up, also after the outlet has stopped to sell any. */
export const usesPackages = (outlet: Outlet | undefined): outlet is Outlet =>
  outlet !== undefined && paketUseShown(outlet, liveLotCount(peekPackages(outlet.id)?.lots));

export function useUsesPackages(outlet: Outlet | undefined): boolean {
  return useSyncExternalStore(subscribePackages, () => usesPackages(outlet));
}
