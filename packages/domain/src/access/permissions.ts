import { lookUp } from '../money/lookUp.ts';
import { type CapabilityKey, type Grant, MATRIX } from './matrix.ts';
import type { RoleKey } from './roles.ts';

/** From lenient to strict: at once, with one's own PIN, with another person's PIN, not at all. */
export type CapMode = 'allow' | 'self_pin' | 'approval' | 'deny';

/** Cancelling a line the kitchen hasn't started, and one it has. */
export const CAP_LINE_CANCEL = 'sales.line.cancel';
export const CAP_LINE_CANCEL_PREPARED = 'sales.line.cancel_prepared';

/** Whether the role may do it at once while the business has decided nothing else. */
export function effectiveCan(role: RoleKey, capability: CapabilityKey): boolean {
  return defaultMode(role, capability) === 'allow';
}

export function roleCanWithPin(role: RoleKey, capability: CapabilityKey): boolean {
  return defaultMode(role, capability) === 'approval';
}

/** Whether a business sets all four modes for it, not just who holds it. */
export function isModal(capability: CapabilityKey): boolean {
  return capability === CAP_LINE_CANCEL || capability === CAP_LINE_CANCEL_PREPARED;
}

export function defaultMode(role: RoleKey, capability: CapabilityKey): CapMode {
  // A newer server may ask for a capability this version doesn't know: nobody has that.
  const grant = lookUp<Grant>(MATRIX, capability);
  if (role === '' || grant === undefined) return 'deny';
  if (grant.allow.includes(role)) return 'allow';
  return grant.pin?.includes(role) ? 'approval' : 'deny';
}
