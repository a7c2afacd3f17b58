import { paketSesiOn } from '@meradin/domain/outlet/serviceFeatures';
import { getTillOutlet } from '../api/outlet/useTillOutlet';
import { cacheUsedSessions, refreshPackages, refreshPaketSettings } from '../api/packs/packages';
import { preloadWhere } from '../api/preload';
import { subscribeTakenWrites } from '../api/write/takenWrites';
import { sessionsTakenBy } from './offers';
import { usesPackages } from './usesPackages';

/** Once, when the program starts. */
export function startPacks(): void {
  // Services that don't sell packages any more may still have some to fill.
  preloadWhere(
    (outlet) => paketSesiOn(outlet) || outlet.vertical === 'service',
    (outletId) => Promise.all([refreshPackages(outletId), refreshPaketSettings(outletId)]),
  );
  // A session that was just used can't pay for the next service.
  subscribeTakenWrites((write) => {
    const outlet = getTillOutlet();
    const used = sessionsTakenBy(write);
    // A sale may also have brought new ones.
    const isOther = write.kind !== 'sale' && used.length === 0;
    if (!isOther && usesPackages(outlet)) void cacheUsedSessions(outlet.id, used);
  });
}
