import type { CapabilityKey } from '@meradin/domain/access/matrix';
import type { RoleKey } from '@meradin/domain/access/roles';
import type { AccountKind } from '@meradin/wire/session/auth';
import type { Me } from '@meradin/wire/session/me';
import type { StaffRoleLabel } from './staffRoles';

export type { MeAccess, Workplace } from '@meradin/wire/session/me';
/** The record of the signed-in account itself, asked for when needed. */
export type AccountMe = Me;

/** The account that is signed in on the device, whoever works the till. */
export interface MerchantSession {
  token: string;
  /** Moves on with each token that the server renews. */
  expiresAt: string;
  user: { userID: string; displayName: string; email: string; kind: AccountKind };
}

/** Who works the till. */
export interface StaffPinSession {
  staffId: string;
  staffName: string;
  role: StaffRoleLabel;
  /** Decides what the person may do; never the label. */
  roleKey: RoleKey;
  signedInAt: string;
  /** Empty, like `expiresAt`, until the server has seen the PIN. */
  token: string;
  expiresAt: string;
  /** The owner came in without a PIN and works with the account's own rights. */
  ownerDirect?: true;
}

/** Kept beside a session that the device opened by itself. */
export interface OfflineSession {
  staffId: string;
  staffName: string;
  staffRole: StaffRoleLabel;
  expiresAt: string;
  offlineIssued: true;
}

/** The server takes no PIN of this person for a while. */
export interface PinLockState {
  locked: true;
  retryAfterS: number;
  /** Until the next day. */
  daily: boolean;
}

/** What a second person has agreed to with their PIN. */
export interface ManagerOverride {
  userId: string;
  staffName: string;
  role: string;
  /** For the header `X-Manager-Override`; empty when the device decided by itself. */
  token: string;
  expiresAt: string;
  offlineAuthored?: true;
}

/** The same for one capability, and perhaps for one line of an order. */
export interface ApprovalGrant {
  online: boolean;
  userId: string;
  staffName: string;
  role: string;
  capability: CapabilityKey;
  orderItemId: string | null;
  /** Only when online. */
  token?: string;
  expiresAt: string;
}
