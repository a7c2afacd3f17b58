import type { DevicePairing } from '../api/device/pairing';

export interface EnterTill {
  getPairing: () => Pick<DevicePairing, 'tenantId'> | null;
  /** True when it has taken the person elsewhere: to work that waits for another business. */
  routeQueueOwner: (tenantId: string | null) => boolean | Promise<boolean>;
  enterIn: () => void;
}

export interface AfterPinSignIn extends EnterTill {
  canReachServer: () => boolean;
  pairSelf: () => Promise<Pick<DevicePairing, 'tenantId'> | null>;
  pairFailed: () => void;
  ensureCaches: (tenantId: string) => Promise<void>;
  refreshMeAccess: () => Promise<void>;
}

/** A till that works for no outlet yet is paired first, unless it has to do without the server. */
export async function afterPinSignIn(gate: AfterPinSignIn): Promise<void> {
  if (!gate.getPairing() && gate.canReachServer()) {
    const pairing = await gate.pairSelf().catch(() => null);
    if (!pairing) return gate.pairFailed();
    if (await gate.routeQueueOwner(pairing.tenantId)) return;
    await gate.ensureCaches(pairing.tenantId);
  }
  gate.refreshMeAccess().catch(() => undefined);
  await enterTillWith(gate);
}

/** Also when one person hands the till over to the next. */
export async function enterTillWith({ getPairing, routeQueueOwner, enterIn }: EnterTill): Promise<void> {
  if (!(await routeQueueOwner(getPairing()?.tenantId ?? null))) enterIn();
}
