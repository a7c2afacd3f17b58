import { paketSesiOn } from '@meradin/domain/outlet/serviceFeatures';
import { getTillOutlet } from '../api/outlet/useTillOutlet';
import { cacheUsedSessions, refreshPackages, refreshPaketSettings } from '../api/packs/packages';
import { preloadWhere } from '../api/preload';
import { subscribeTakenWrites } from '../api/write/takenWrites';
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
    if (write.kind !== 'sale' || !usesPackages(outlet)) return;
    const { lines = [] } = write.body as unknown as {
      lines?: { paket_use?: { lot_id?: string; content_item_id: string } }[];
    };
    void cacheUsedSessions(
      outlet.id,
      lines.flatMap(({ paket_use: use }) =>
        use?.lot_id ? { lotId: use.lot_id, itemId: use.content_item_id } : [],
      ),
    );
  });
}
