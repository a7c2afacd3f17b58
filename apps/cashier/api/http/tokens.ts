/** The bearers that requests go out with. In memory only: whoever signs in, pairs or leaves fills them. */

export type BearerKind = 'account' | 'staff' | 'kitchen';

export interface Bearer {
  kind: BearerKind;
  token: string;
}

export interface BearerNeeds {
  /** Goes out as the account, also while someone is signed in with a PIN. */
  sessionScoped?: boolean;
  /** A queued write names its own person: the account may deliver it for them. */
  fromOutbox?: boolean;
}

const RETIRED_KEPT = 8;

let session: string | null = null;
let staff: string | null = null;
let retiredStaff: string[] = [];
let awaited: string | null = null;
let kitchen: { token: string | null; tenantId: string | null } = { token: null, tenantId: null };

export const getSessionToken = () => session;
export function setSessionToken(token: string | null | undefined): void {
  session = token || null;
}

/** Of the person who signed in at the till with a PIN. */
export const getToken = () => staff;
export function setToken(token: string | null | undefined): void {
  const next = token || null;
  if (staff && staff !== next && !retiredStaff.includes(staff)) {
    retiredStaff = [...retiredStaff, staff].slice(-RETIRED_KEPT);
  }
  staff = next;
  awaited = null;
}

/**
 * Someone came in while the server was out of reach. Until it has seen the PIN, nothing that this person does may go
 * out with the rights of the account.
 */
export function awaitStaffToken(staffId: string): void {
  setToken(null);
  awaited = staffId;
}
export const isStaffTokenAwaited = () => awaited !== null;
/** Who that is. */
export const getAwaitedStaff = () => awaited;

/** A late refusal of a person who has left the till must not sign out the one who took over. */
export const isRetiredStaffToken = (token: string): boolean =>
  token !== staff && retiredStaff.includes(token);

/** Turns the device into a kitchen display, or with two nulls back. */
export function setKitchenModeToken(token: string | null, tenantId: string | null): void {
  kitchen = { token: token || null, tenantId: tenantId || null };
}
export const getKitchenToken = () => kitchen.token;
export const getKitchenTenant = () => (kitchen.token ? kitchen.tenantId : null);

export function chooseBearer({ sessionScoped, fromOutbox }: BearerNeeds = {}): Bearer | null {
  if (kitchen.token) return { kind: 'kitchen', token: kitchen.token };
  if (staff && !sessionScoped) return { kind: 'staff', token: staff };
  if (awaited !== null && !sessionScoped && !fromOutbox) return null;
  return session ? { kind: 'account', token: session } : null;
}
