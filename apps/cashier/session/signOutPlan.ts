import type { OutboxEntry } from '../api/outbox/queue/entry';

/** Where a sign-out starts: in the till, at the PIN pad, or on the way to a kitchen display. */
export type SignOutFrom = 'till' | 'gate' | 'kitchen';

export interface BlockedSignOut {
  kind: 'blocked';
  /** Writes that the server hasn't got yet. */
  unsent: number;
  /** Writes that it refused for good. */
  failed: OutboxEntry[];
  unfinishedCarts: boolean;
  pendingBookings: number;
  /** Nothing but refused writes stands in the way. */
  canDiscardFailed: boolean;
}

export type SignOutPlan = { kind: 'out' } | BlockedSignOut;

export interface PlanServices {
  ownUnsentCount: () => Promise<number>;
  listOwnQuarantineEntries: () => Promise<OutboxEntry[]>;
  pendingBookingCount: (outletId: string) => number;
  hasUnfinishedCarts: (outletId: string) => boolean;
}

async function orElse<T>(read: () => T | Promise<T>, otherwise: T): Promise<T> {
  try {
    return await read();
  } catch {
    return otherwise;
  }
}

/** What would be lost. At the gate only carts count: a sign-out keeps the rest on the device. */
export async function planSignOut(
  { outletId, from }: { outletId: string; from: SignOutFrom },
  services: PlanServices,
): Promise<SignOutPlan> {
  const asked = from === 'till';
  const all = asked ? await orElse(services.ownUnsentCount, 0) : 0;
  const failed = asked ? await orElse(services.listOwnQuarantineEntries, []) : [];
  const pendingBookings = asked ? await orElse(() => services.pendingBookingCount(outletId), 0) : 0;
  // They stand among the unsent ones, too, and are told by themselves.
  const unsent = Math.max(0, all - pendingBookings);
  const unfinishedCarts = await orElse(() => services.hasUnfinishedCarts(outletId), true);
  const staysUnsaved = unsent > 0 || unfinishedCarts || pendingBookings > 0;
  if (!staysUnsaved && failed.length === 0) return { kind: 'out' };
  return {
    kind: 'blocked',
    unsent,
    failed,
    unfinishedCarts,
    pendingBookings,
    canDiscardFailed: !staysUnsaved,
  };
}

/** The question to ask first; null signs out at once. */
export function signOutAskFor(question: {
  isPhone: boolean;
  plan: SignOutPlan['kind'];
  from: SignOutFrom;
}): Exclude<SignOutFrom, 'kitchen'> | null {
  const { isPhone, plan, from } = question;
  return isPhone || plan === 'blocked' || from === 'kitchen' ? null : from;
}

/** What a sign-out button calls. */
export const createSessionSignOut =
  (screen: {
    plan: (from: SignOutFrom) => Promise<SignOutPlan>;
    isPhone: boolean;
    showBlocked: (plan: BlockedSignOut) => void;
    showAsk: (from: Exclude<SignOutFrom, 'kitchen'>) => void;
    signOut: () => void | Promise<void>;
  }) =>
  async (from: SignOutFrom): Promise<void> => {
    const plan = await screen.plan(from);
    if (plan.kind === 'blocked') return screen.showBlocked(plan);
    const ask = signOutAskFor({ isPhone: screen.isPhone, plan: plan.kind, from });
    if (ask) screen.showAsk(ask);
    else await screen.signOut();
  };
