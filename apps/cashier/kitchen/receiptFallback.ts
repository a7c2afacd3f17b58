import { stationKey } from '@meradin/domain/kitchen/station';

const listeners = new Set<(stations: readonly string[]) => void>();
const announced = new Set<string>();

export function subscribeReceiptFallback(listener: (stations: readonly string[]) => void): () => void {
  listeners.add(listener);
  return () => {
    listeners.delete(listener);
  };
}

/** Says once for each station that its tickets come out at the till. Without a listener nobody has been told. */
export function noteReceiptFallback(stations: readonly string[]): void {
  if (listeners.size === 0) return;
  const fresh = stations.filter((station) => !announced.has(stationKey(station)));
  if (fresh.length === 0) return;
  for (const station of fresh) announced.add(stationKey(station));
  for (const listener of listeners) listener(fresh);
}
