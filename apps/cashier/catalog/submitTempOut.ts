import { tempOutDefaultUntil } from '@meradin/domain/catalog/tempOut';
import type { MarkTempOut } from '@meradin/wire/catalog/itemAvailability';
import { getPairing } from '../api/device/pairing';
import { apiSend } from '../api/http/client';
import { dateNow } from '../api/http/serverClock';
import { getTillOutlet } from '../api/outlet/useTillOutlet';
import { newWrite } from '../api/write/newWrite';
import { isHeldBack, raceOrEnqueue } from '../api/write/raceOrEnqueue';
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
  const write = newWrite();
  const outletId = getPairing()?.outletId;
  const path = `/v1/items/${encodeURIComponent(itemId)}/temp-out`;
  const out =
    mode === 'mark'
      ? { until: tempOutDefaultUntil(dateNow(), getTillOutlet()), reason: reason?.trim() || undefined }
      : {};
  const send = () => {
    if (mode === 'restore') {
      const place = outletId ? `&outlet_id=${encodeURIComponent(outletId)}` : '';
      return apiSend('DELETE', `${path}?client_event_id=${write.clientEventId}${place}`);
    }
    const body = {
      ...out,
      outlet_id: outletId,
      client_event_id: write.clientEventId,
    } satisfies MarkTempOut;
    return apiSend('POST', path, body);
  };
  const action = mode === 'mark' ? 'mark' : 'clear';
  const sent = await raceOrEnqueue(
    { ...write, kind: 'itemTempOut', itemId, outletId, action, ...out },
    send,
    PATIENCE_MS,
  );
  showTempOut(itemId, out);
  if (sent.kind === 'answered') itemWritten();
  return { queued: isHeldBack(sent) };
}
