import { secureUuidV4 } from '../../platform/random';

/** A code that the owner reads out to the cashier. It counts for one cart, one amount and one base. */
export interface OwnerCodeSession {
  cartKey: string;
  cartRef: string;
  amount: number;
  base: number;
  recipientId: string;
  code: {
    id: string;
    /** Seconds, by the server's clock. */
    expiresAt: number;
    recipientName: string;
    sent: { whatsapp: boolean; email: boolean };
    /** The owner of a sample business gets nothing. */
    isKept?: boolean;
    sendsLeft?: number;
    triesLeft?: number;
  };
  /** How many seconds the server's clock is ahead of the device's. */
  clockOffset: number;
}

interface Cart {
  ref: string;
  session: OwnerCodeSession | null;
}

/** By a key that stays the same while a cart is worked on. Nothing of it outlives the program. */
const carts = new Map<string, Cart>();

const BILL = 'tab:';
export const tabCodeKey = (billId: string): string => BILL + billId;

/** What the server knows the cart by. A cart that begins anew gets another one, and the old codes end. */
export const cartRefFor = (cartKey: string): string =>
  carts.get(cartKey)?.ref ?? bindCartRef(cartKey, secureUuidV4());

/** A reference that is there already stays. */
export function bindCartRef(cartKey: string, ref: string): string {
  const cart = carts.get(cartKey) ?? { ref, session: null };
  carts.set(cartKey, cart);
  return cart.ref;
}

export const isCurrentCartRef = (cartKey: string, ref: string): boolean => carts.get(cartKey)?.ref === ref;

/** An answer that comes too late, for a cart that is another one by now, changes nothing. */
export function saveOwnerCodeSession(session: OwnerCodeSession): void {
  const { cartKey, cartRef } = session;
  if (isCurrentCartRef(cartKey, cartRef)) carts.set(cartKey, { ref: cartRef, session });
}

export function heldOwnerCodeSession(cartKey: string, ref: string, codeId: string): OwnerCodeSession | null {
  const session = isCurrentCartRef(cartKey, ref) ? carts.get(cartKey)?.session : null;
  return session?.code.id === codeId ? session : null;
}

export const ownerCodeSessionHolds = (cartKey: string, ref: string, codeId: string): boolean =>
  heldOwnerCodeSession(cartKey, ref, codeId) !== null;

/** The code that still counts for this discount. */
export function liveOwnerCodeSession(
  cartKey: string,
  amount: number,
  base: number,
  deviceSeconds: number,
): OwnerCodeSession | null {
  const session = carts.get(cartKey)?.session;
  if (!session) return null;
  if (deviceSeconds + session.clockOffset >= session.code.expiresAt) {
    dropOwnerCodeSession(cartKey);
    return null;
  }
  return session.amount === amount && session.base === base ? session : null;
}

export function dropOwnerCodeSession(cartKey: string): void {
  const cart = carts.get(cartKey);
  if (cart) carts.set(cartKey, { ...cart, session: null });
}

export const forgetOwnerCodeCart = (cartKey: string): void => void carts.delete(cartKey);

/** The same cart goes on under another key, such as that of its bill. */
export function adoptOwnerCodeCart(oldKey: string, newKey: string): void {
  const cart = carts.get(oldKey);
  if (!cart || oldKey === newKey) return;
  carts.delete(oldKey);
  if (carts.has(newKey)) return;
  carts.set(newKey, { ref: cart.ref, session: cart.session && { ...cart.session, cartKey: newKey } });
}

/** Open bills keep theirs. */
export function clearDraftOwnerCodeSessions(): void {
  for (const cartKey of carts.keys()) if (!cartKey.startsWith(BILL)) carts.delete(cartKey);
}

export const clearOwnerCodeSessions = (): void => carts.clear();
