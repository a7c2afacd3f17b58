import type { Outlet } from '@meradin/wire/outlet/outlets';
import { seedMenuPack } from '../../api/catalog/starterMenu';
import { reloadCatalog } from '../catalogStore';
import { itemWritten } from '../visibilitySignal';
import { loadPacks, ownPack } from './businessPacks';
import { firstPick, seedRequests } from './starterPick';

/** Puts the usual list of such a business on its till, at the usual prices. */
export async function seedTypePack(
  outlet: Pick<Outlet, 'vertical' | 'business_type' | 'modules'>,
): Promise<void> {
  const packs = await loadPacks();
  const pick = firstPick(ownPack(packs, outlet.business_type), outlet);
  try {
    for (const request of seedRequests(packs, pick, outlet)) await seedMenuPack(request);
  } finally {
    itemWritten();
    await reloadCatalog();
  }
}
