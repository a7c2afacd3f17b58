/** What a till says of itself with every request. */
export interface TillHeard {
  /** Milliseconds since 1970. */
  at: number;
  /** How many sales still waited in its queue. */
  unsent: number;
  /** Of its program; missing for early ones, which don't tell. */
  version?: string;
}

const REPORT = /^([\w-]{1,64}) (\d{1,6})(?: \S+(?: (\d[\w.+-]{0,19}))?)?$/;

/** In memory: after a restart the tills tell it anew within a minute. */
const heard = new Map<string, TillHeard>();
const MOST = 100_000;
const began = Date.now();

const keyOf = (tenantId: string, deviceId: string) => `${tenantId} ${deviceId}`;

export function hearTill(tenantId: string, report: string | undefined, now: string): void {
  const [, deviceId, unsent, version] = REPORT.exec(report ?? '') ?? [];
  // Nobody has so many tills: somebody makes them up.
  if (heard.size > MOST) heard.clear();
  if (deviceId)
    heard.set(keyOf(tenantId, deviceId), { at: Date.parse(now), unsent: Number(unsent), version });
}

/** How many sales still wait at the till that sends a report. */
export const unsentIn = (report = ''): number => Number(REPORT.exec(report)?.[2] ?? 0);

/** Undefined for tills that nobody has heard since the server's start; `began` says when that was. */
export const lastHeard = (tenantId: string, deviceId: string): TillHeard | undefined =>
  heard.get(keyOf(tenantId, deviceId));
export const listeningSince = (): number => began;
