/** What stands where the faces would be. */
export type RosterGate = 'picker' | 'unreachable' | 'expired';

/** A till without an outlet never gets here: `findWorkplace` pairs it first. */
export function decideRosterGate(facts: {
  isOffline: boolean;
  apiConfigured: boolean;
  visibleStaffCount: number;
  /** The account's session, under which the list is asked for. */
  gateSessionAlive: boolean;
  loadFailed: 'transient' | 'refused' | null;
}): RosterGate {
  if (facts.isOffline || facts.visibleStaffCount > 0) return 'picker';
  if (!facts.apiConfigured) return 'unreachable';
  if (!facts.gateSessionAlive || facts.loadFailed === 'refused') return 'expired';
  return facts.loadFailed ? 'unreachable' : 'picker';
}
