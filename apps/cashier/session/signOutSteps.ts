import type { OutboxEntry } from '../api/outbox/entry';
import type { BlockedSignOut, SignOutPlan } from './signOutPlan';

interface Planned {
  plan: () => Promise<SignOutPlan>;
  signOut: () => Promise<void>;
}

export type SignOutStep =
  { kind: 'signedOut'; removed?: number } | { kind: 'blocked'; plan: BlockedSignOut } | { kind: 'failed' };

/** Sends what waits, and signs out when nothing does any more. */
export async function syncFirst(services: Planned & { sync: () => Promise<unknown> }): Promise<SignOutStep> {
  try {
    await services.sync();
    const plan = await services.plan();
    if (plan.kind === 'blocked') return { kind: 'blocked', plan };
    await services.signOut();
    return { kind: 'signedOut' };
  } catch {
    return { kind: 'failed' };
  }
}

/** Drops the refused writes that the person has seen, unless new work has come meanwhile. */
export async function discardFailedThenSignOut(
  chosen: readonly OutboxEntry[],
  who: string,
  services: Planned & {
    clearOwnQuarantine: (entries: readonly OutboxEntry[]) => Promise<number>;
    log: (text: string) => void;
  },
): Promise<SignOutStep> {
  const plan = await services.plan().catch(() => null);
  if (plan?.kind === 'blocked' && (plan.unsent > 0 || plan.unfinishedCarts || plan.pendingBookings > 0)) {
    return { kind: 'blocked', plan };
  }
  let removed: number;
  try {
    removed = await services.clearOwnQuarantine(chosen);
  } catch {
    return { kind: 'failed' };
  }
  const kinds = [...new Set(chosen.map(({ kind }) => kind))].join(', ');
  services.log(
    `[sign-out] ${who} discarded ${removed} of ${chosen.length} quarantined entries (${kinds}) before signing out`,
  );
  await services.signOut();
  return { kind: 'signedOut', removed };
}

/** Makes sure that what stays on the device is on its disk first. A second tap joins the first. */
export function createKeptSignOut(services: {
  keptCount: () => number;
  signOut: (keepOutbox: boolean) => Promise<void>;
  setBusy: (busy: boolean) => void;
  retrySave: () => Promise<unknown>;
  /** Whether everything is on the disk. */
  flush: () => Promise<boolean>;
  notConfirmed: (count: number) => void;
}): (keepOutbox: boolean) => Promise<void> {
  const { keptCount, signOut, setBusy, retrySave, flush, notConfirmed } = services;

  async function run(keepOutbox: boolean): Promise<void> {
    const kept = countKept(keptCount);
    if (kept <= 0) return signOut(keepOutbox);
    setBusy(true);
    try {
      await retrySave().catch(() => undefined);
      if (!(await flush().catch(() => false))) notConfirmed(kept);
      await signOut(true);
    } finally {
      setBusy(false);
    }
  }

  let running: Promise<void> | null = null;
  return (keepOutbox) => {
    running ??= run(keepOutbox).finally(() => {
      running = null;
    });
    return running;
  };
}

/** What can't be counted may be there. */
function countKept(count: () => number): number {
  try {
    return count();
  } catch {
    return 1;
  }
}

/** While work stays behind, the device must know whose it is when somebody else signs in. */
export const forgetsLastUser = (kept: number): boolean => kept <= 0;

export async function finishStaffLock(services: {
  lockStaff: () => Promise<void>;
  refreshRoster: () => void;
  drop: () => void;
}): Promise<void> {
  try {
    await services.lockStaff();
  } finally {
    services.refreshRoster();
    services.drop();
  }
}
