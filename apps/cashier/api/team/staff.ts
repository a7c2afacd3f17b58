import type { User, UserList } from '@meradin/wire/team/users';
import { useSyncExternalStore } from 'react';
import { createFileCache } from '../cache/fileCache';
import { tillFetch } from '../device/tillFetch';
import { apiFetch } from '../http/client';
import { QUICK_FETCH_TIMEOUT_MS } from '../http/timeLimits';
import { chooseBearer } from '../http/tokens';

/** Someone who can sign in at the tills of the business. */
export interface StaffMember {
  id: string;
  displayName: string;
  email?: string;
  /** "" when none is set. */
  role: string;
  outletId: string | null;
  /** Where the person may work; everywhere when there are none. */
  outletIds?: string[];
  createdAt: string;
  lastLoginAt: string | null;
  archivedAt: string | null;
  /** Owner at the till, but not of the business: its official name isn't theirs to change. */
  isAdmin?: boolean;
  /** Undefined where an older copy doesn't say. */
  hasPin?: boolean | undefined;
}

const cache = createFileCache<StaffMember[]>({ name: 'staff-cache', field: 'staff', maxAgeMs: 86_400_000 });

export const getCachedStaff = cache.peek;
export const hydrateStaffCache = cache.load;
export const cacheStaff = cache.save;
export const clearStaffCache = cache.clear;
export const subscribeStaffCache = cache.subscribe;
export const staffCachedAt = cache.savedAt;
/** As the device knows it; undefined until it does. */
export const useCachedStaff = () => useSyncExternalStore(cache.subscribe, cache.peek);

export interface StaffListOptions {
  /** Never answered from the device. */
  includeArchived?: boolean;
  /** Only the server's own answer of now will do. */
  fresh?: boolean;
  /** Asks the server, though its answer of a moment ago may be at hand. */
  revalidate?: boolean;
}

/** For a day, the device answers when the server can't. */
export async function listStaff(options: StaffListOptions = {}): Promise<StaffMember[]> {
  const { includeArchived = false, fresh = false, revalidate = false } = options;
  if (includeArchived) return readStaff('/v1/users?include_archived=true', false);
  try {
    const staff = await readStaff('/v1/users', fresh || revalidate).catch(readAsTill);
    void cacheStaff(staff);
    return staff;
  } catch (error) {
    const known = !fresh && isTransientStaffError(error) ? getCachedStaff() : undefined;
    if (known) return known;
    throw error;
  }
}

async function readStaff(path: string, revalidateBootReuse: boolean): Promise<StaffMember[]> {
  return (await apiFetch<UserList>(path, { revalidateBootReuse })).users.map(projectUser);
}

/** A shop opens whatever has become of the account that signed its till in: the till itself may read them, too. */
async function readAsTill(error: unknown): Promise<StaffMember[]> {
  if (chooseBearer() && isTransientStaffError(error)) throw error;
  const answer = await tillFetch('/v1/users', { method: 'GET', timeoutMs: QUICK_FETCH_TIMEOUT_MS });
  if (answer.kind !== 'ok') throw error;
  return (answer.body as UserList).users.map(projectUser);
}

export const projectUser = (user: User): StaffMember => ({
  id: user.id,
  displayName: user.display_name,
  email: user.email,
  // An administrator stands at the till as the owner.
  role: user.role === 'admin' ? 'owner' : (user.role ?? ''),
  outletId: user.outlet_id ?? null,
  outletIds: user.outlet_ids,
  createdAt: user.created_at,
  lastLoginAt: user.last_login_at ?? null,
  archivedAt: user.archived_at ?? null,
  isAdmin: user.role === 'admin',
  hasPin: user.has_pin,
});

/** A refusal must reach the person who asks: it may mean that they have lost the right to know. */
export function isTransientStaffError(error: unknown): boolean {
  const { status } = error as { status?: unknown };
  if (typeof status !== 'number' || status === 408 || status === 429) return true;
  return status < 400 || status > 499;
}
