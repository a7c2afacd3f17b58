import { tempOutDefaultUntil } from '@meradin/domain/catalog/tempOut';
import { getPairing } from '../api/device/pairing';
import { dateNow } from '../api/http/serverClock';
import type { EntryOf } from '../api/outbox/queue/entry';
import { getTillOutlet } from '../api/outlet/useTillOutlet';
import { newWrite } from '../api/write/newWrite';
import { isHeldBack, raceOrEnqueue } from '../api/write/raceOrEnqueue';
import { sendWrite } from '../api/write/sendWrite';
import { showTempOut } from './catalogStore';
import { itemWritten } from './visibilitySignal';

const PATIENCE_MS = 600;

/**
 * Sold out in this outlet until tomorrow, or back on sale. This till shows it at once; without a connection the others
 * follow as soon as there is one. Answers whether it still waits to be sent.
 */
export async function submitTempOut(
  mode: 'mark' | 'restore',
  itemId: string,
  reason?: string,
): Promise<{ queued: boolean }> {
  const out =
    mode === 'mark'
      ? { until: tempOutDefaultUntil(dateNow(), getTillOutlet()), reason: reason?.trim() || undefined }
      : {};
  const entry: EntryOf<'itemTempOut'> = {
    ...newWrite(),
    kind: 'itemTempOut',
    itemId,
    outletId: getPairing()?.outletId,
    action: mode === 'mark' ? 'mark' : 'clear',
    ...out,
  };
  const sent = await raceOrEnqueue(entry, () => sendWrite(entry), PATIENCE_MS);
  showTempOut(itemId, out);
  if (sent.kind === 'answered') itemWritten();
  return { queued: isHeldBack(sent) };
}
