/*
 * Carries out the two ways on from a blocked sign-out: sending the waiting writes, or dropping the
 * refused ones. Both ask for a plan of their own before they sign out, and tell the caller through
 * a `SignOutStep` what came of it.
 */
import type { OutboxEntry } from '../api/outbox/queue/entry';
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
    // Planned only after the sync, so that writes which have just gone through no longer count.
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
  // Refused writes alone make a plan `blocked`, too, and those are what is dropped here. So only
  // the other three reasons stop the step.
  if (plan?.kind === 'blocked' && (plan.unsent > 0 || plan.unfinishedCarts || plan.pendingBookings > 0)) {
    return { kind: 'blocked', plan };
  }
  let removed: number;
  try {
    removed = await services.clearOwnQuarantine(chosen);
  } catch {
    return { kind: 'failed' };
  }
  // Names each kind once: two sales give `sale`.
  const kinds = [...new Set(chosen.map(({ kind }) => kind))].join(', ');
  services.log(
    `[sign-out] ${who} discarded ${removed} of ${chosen.length} quarantined entries (${kinds}) before signing out`,
  );
  await services.signOut();
  return { kind: 'signedOut', removed };
}
