/*
 * Remembers the last accounts of this device as one JSON list in the secure store. Reading drops
 * what isn't a login, puts the newest first and cuts the list to `MOST`. Recording and forgetting
 * both start from that reading and write the whole list back, so damaged entries vanish with the
 * next write.
 */
import { secureStore } from '../platform/storage/secureStore';

const KEY = 'meradin.cashier.recentLogins.v1';
const MOST = 4;

/** An account that has signed in on this device before, offered on the sign-in screen. */
export interface RecentLogin {
  email: string;
  displayName: string;
  initials: string;
  lastUsedAt: number;
}

const normalised = (email: string) => email.trim().toLowerCase();

/** The newest first. */
export async function listRecentLogins(): Promise<RecentLogin[]> {
  const stored = await secureStore.get(KEY);
  return parseList(stored ?? '[]')
    .filter(isLogin)
    .sort((a, b) => b.lastUsedAt - a.lastUsedAt)
    .slice(0, MOST);
}

/**
 * Text that is missing its end, or isn't a list, counts as no logins, so the sign-in screen still
 * opens.
 */
function parseList(text: string): unknown[] {
  try {
    const list = JSON.parse(text);
    return Array.isArray(list) ? list : [];
  } catch {
    return [];
  }
}

function isLogin(value: unknown): value is RecentLogin {
  // Null can't be destructured; as an empty object it simply fails the checks.
  const { email, displayName, initials, lastUsedAt } = (value ?? {}) as Record<string, unknown>;
  return (
    [email, displayName, initials].every((text) => typeof text === 'string') && typeof lastUsedAt === 'number'
  );
}

const keep = (logins: RecentLogin[]) => secureStore.set(KEY, JSON.stringify(logins));

export async function recordRecentLogin(email: string, displayName: string): Promise<void> {
  const address = normalised(email);
  if (!address) return;
  const name = displayName.trim();
  const login: RecentLogin = {
    email: address,
    displayName: name || address,
    initials: deriveInitials(address, name),
    lastUsedAt: Date.now(),
  };
  // Addresses are compared in their normalised form, so a returning account moves to the front and
  // isn't listed twice.
  const others = (await listRecentLogins()).filter((other) => other.email !== address);
  await keep([login, ...others].slice(0, MOST));
}

export async function forgetRecentLogin(email: string): Promise<void> {
  await keep((await listRecentLogins()).filter((login) => login.email !== normalised(email)));
}

/** Of the first two words of the name; of a single word, or of the address, the first two letters. */
function deriveInitials(email: string, name: string): string {
  // Splits into whole characters, so none is cut in half: "Sari Dewi" gives SD, "Sari" gives SA.
  const words = (name || email.split('@', 1).join('')).split(/\s+/).map((word) => [...word]);
  const letters = words.length > 1 ? words.map(([letter]) => letter) : words.flat();
  return letters.slice(0, 2).join('').toUpperCase();
}
