import type { TellBusy } from '@meradin/wire/service/serviceQueue';

/** A till that has gone silent may have lost its power in the middle of a haircut. */
const SILENCE_MS = 3 * 60_000;

interface Told {
  at: number;
  busy: TellBusy['busy'];
}

/** By outlet, then by till. Nobody needs it after a restart: tills tell it again. */
const outlets = new Map<string, Map<string, Told>>();

/** Answers whether that is news: tills say the same again and again. */
export function tellBusy({ outlet_id, device_id, busy }: TellBusy): boolean {
  const tills = outlets.get(outlet_id) ?? new Map<string, Told>();
  const before = tills.get(device_id);
  const known = before && Date.now() - before.at <= SILENCE_MS ? before.busy : [];
  if (busy.length > 0) tills.set(device_id, { at: Date.now(), busy });
  else tills.delete(device_id);
  if (tills.size > 0) outlets.set(outlet_id, tills);
  else outlets.delete(outlet_id);
  return JSON.stringify(known) !== JSON.stringify(busy);
}

export function busyAtTills(outletId: string): (TellBusy['busy'][number] & { device_id: string })[] {
  const tills = outlets.get(outletId) ?? [];
  return [...tills].flatMap(([device_id, { at, busy }]) =>
    Date.now() - at > SILENCE_MS ? [] : busy.map((person) => ({ ...person, device_id })),
  );
}
