export interface SyncPillView {
  /** A dot is calm: it says only that all is well. */
  kind: 'pill' | 'dot';
  tone: 'rose' | 'gold' | 'green';
  labelKey: string;
  labelVars?: { n: number };
  a11yKey: string;
  a11yVars?: { n: number };
  action: 'queue' | 'probeAndQueue' | 'sync' | 'none';
}

export type SyncPhase = 'idle' | 'syncing' | 'ok' | 'err';

export interface SyncFacts {
  quarantined: number;
  offline: boolean;
  serverDown: boolean;
  pending: number;
  /** Money of which a person has to find out whether it was booked. */
  unsure?: number;
  /** Of the sending that a press on the pill started. */
  phase: SyncPhase;
}

/** What the cashier must know first about data on its way: refused, then unreachable, then waiting. */
export function syncView({
  quarantined,
  offline,
  serverDown,
  unsure = 0,
  phase,
  ...facts
}: SyncFacts): SyncPillView {
  const pending = facts.pending + (offline ? unsure : 0);
  const pill = (
    tone: SyncPillView['tone'],
    action: SyncPillView['action'],
    labelKey: string,
    n?: number,
    a11yKey = labelKey,
  ): SyncPillView => {
    const vars = n === undefined ? undefined : { n };
    return { kind: 'pill', tone, labelKey, labelVars: vars, a11yKey, a11yVars: vars, action };
  };

  if (quarantined > 0) {
    return pill('rose', 'queue', 'sync.pill.quarantinedTpl', quarantined, 'sync.pill.quarantinedA11y');
  }
  if (offline && serverDown) {
    return pending > 0
      ? pill(
          'gold',
          'probeAndQueue',
          'sync.pill.serverDownPendingTpl',
          pending,
          'sync.pill.serverDownA11yTpl',
        )
      : pill('gold', 'probeAndQueue', 'sync.pill.serverDown', undefined, 'sync.status.serverDown');
  }
  if (offline) {
    return pending > 0
      ? pill('gold', 'probeAndQueue', 'sync.pill.offlinePendingTpl', pending)
      : pill('gold', 'probeAndQueue', 'sync.pill.offline');
  }
  if (phase === 'syncing') return pill('gold', 'none', 'syncPill.syncing');
  if (phase === 'ok') return pill('green', 'sync', 'syncPill.synced');
  if (phase === 'err') return pill('rose', 'sync', 'syncPill.failed');
  if (pending > 0) return pill('gold', 'sync', 'sync.pill.syncingTpl', pending);
  if (unsure > 0) return pill('gold', 'queue', 'sync.pill.unsureTpl', unsure);
  return { ...pill('green', 'sync', 'topbar.synced'), kind: 'dot' };
}
