import { paketSesiOn } from '@meradin/domain/outlet/serviceFeatures';
import { getTillOutlet } from '../api/outlet/useTillOutlet';
import { cacheUsedSessions, refreshPackages, refreshPaketSettings } from '../api/packs/packages';
import { preload } from '../api/preload';
import { subscribeTakenWrites } from '../api/write/takenWrites';

/** Once, when the program starts. */
export function startPacks(): void {
  preload.refreshOutlet.push(async (outletId) => {
    if (paketSesiOn(getTillOutlet()))
      await Promise.all([refreshPackages(outletId), refreshPaketSettings(outletId)]);
  });
  // A session that was just used can't pay for the next service.
  subscribeTakenWrites((write) => {
    const outlet = getTillOutlet();
    if (write.kind !== 'sale' || !outlet || !paketSesiOn(outlet)) return;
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
