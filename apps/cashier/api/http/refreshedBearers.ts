import { jwtExpiryIso } from './jwtExpiry';
import type { PreparedRequest } from './request';
import {
  getKitchenTenant,
  getKitchenToken,
  getSessionToken,
  getToken,
  setKitchenModeToken,
  setSessionToken,
  setToken,
} from './tokens';

interface StoredPairing {
  token: string;
  expiresAt: string;
}

interface PairingStore<T extends StoredPairing> {
  load: () => Promise<T | null>;
  save: (pairing: T) => Promise<void>;
}

/** Takes the new token over into the stored session; false when it was not adopted. */
let keepSession = async (token: string): Promise<boolean> => {
  setSessionToken(token);
  return true;
};
/** The same for whoever works the till with a PIN, after they changed it: the old bearer ended with the old PIN. */
let keepStaff = (token: string): void => setToken(token);
let kitchenPairing: PairingStore<StoredPairing> | undefined;

/** The stored session and the stored pairing live above: their owners register here at start-up. */
export const setSessionRefresher = (refresh: (token: string) => Promise<boolean>): void => {
  keepSession = refresh;
};
export const setStaffRefresher = (refresh: (token: string) => void): void => {
  keepStaff = refresh;
};
export const setKitchenPairingStore = <T extends StoredPairing>(store: PairingStore<T>): void => {
  kitchenPairing = store as unknown as PairingStore<StoredPairing>;
};

const adopted = new WeakSet<Response>();

/** Whether this answer brought a new account session that is now in use. */
export const sessionWasAdopted = (answer: Response) => adopted.has(answer);

/** Sessions in daily use never end: the server hands out a new bearer with the answer to an ageing one. */
export async function adoptRefreshedBearers({ bearer }: PreparedRequest, answer: Response): Promise<void> {
  const session = answer.headers.get('X-Session-Token');
  // Whoever has signed out or changed meanwhile must not come back through a late answer.
  if (session && bearer?.kind === 'account' && bearer.token === getSessionToken()) {
    if (await keepSession(session).catch(() => false)) adopted.add(answer);
  }
  const staff = answer.headers.get('X-Staff-Token');
  if (staff && bearer?.kind === 'staff' && bearer.token === getToken()) keepStaff(staff);
  const kitchen = answer.headers.get('X-Kitchen-Token');
  if (kitchen && bearer?.kind === 'kitchen') void adoptKitchenRefresh(bearer.token, kitchen);
}

async function adoptKitchenRefresh(sent: string, fresh: string): Promise<void> {
  if (getKitchenToken() !== sent) return;
  setKitchenModeToken(fresh, getKitchenTenant());
  try {
    const pairing = await kitchenPairing?.load();
    if (!pairing || getKitchenToken() !== fresh) return;
    await kitchenPairing?.save({
      ...pairing,
      token: fresh,
      expiresAt: jwtExpiryIso(fresh) ?? pairing.expiresAt,
    });
  } catch (error) {
    // The old token in the store is good until it expires; the next refresh tries again.
    console.warn('kitchen pairing: the new token was not stored', error);
  }
}
