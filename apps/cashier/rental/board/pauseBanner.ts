import type { RentalSession } from '../../api/rental/rentalBoard';

/** Units that pause together. */
export interface PauseBanner {
  /** "" where nobody has said it. */
  reason: string;
  sessions: RentalSession[];
  since: number;
}

/**
 * Those that stopped for one reason or in one go: most often the power is out. Guests who went to pray on their own
 * aren't among them, and nobody restarts their clock with the others'.
 */
export function pauseBanner(paused: readonly RentalSession[]): PauseBanner | null {
  const groups = new Map<string, PauseBanner>();
  for (const session of paused) {
    const pause = session.record.events.findLast(({ type }) => type === 'paused');
    if (!pause) continue;
    const said = pause.payload?.['reason'];
    const reason = typeof said === 'string' ? said.trim() : '';
    const group = groups.get(reason || String(pause.at)) ?? { reason, sessions: [], since: pause.at };
    group.sessions.push(session);
    group.since = Math.min(group.since, pause.at);
    groups.set(reason || String(pause.at), group);
  }
  const [largest] = [...groups.values()].sort((a, b) => b.sessions.length - a.sessions.length);
  return largest && largest.sessions.length > 1 ? largest : null;
}
