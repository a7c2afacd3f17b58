import { fetchDeviceMe } from './fetchDeviceMe';
import { getPairing } from './pairing';
import { raiseCursor } from './saleSequence';

/** The number of the last sale that the server took from this device; null when it can't be had. */
export async function refetchCursor(options: { onUnreachable?: () => void } = {}): Promise<number | null> {
  const me = await fetchDeviceMe(getPairing()?.token, options);
  if (!me) return null;
  await raiseCursor(me.last_processed_seq);
  return me.last_processed_seq;
}
