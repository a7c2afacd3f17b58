import type { RoleKey } from '@meradin/domain/access/roles';
import { toHex, utf8 } from '@meradin/domain/hash/bytes';
import { hmacSha256 } from '@meradin/domain/hash/sha256';
import { isForOutlet } from '@meradin/domain/outlet/isForOutlet';
import { getPairing } from '../api/device/pairing';
import { clockNow } from '../api/http/serverClock';
import { getActiveTenant } from '../api/storage/activeTenant';
import { deleteSync, getStringSync, setStringSync } from '../api/storage/fastStorage';
import { getCachedStaff, staffCachedAt } from '../api/team/staff';
import { createTurns } from '../platform/createTurns';
import { secureRandomBytes } from '../platform/random';
import { createDeviceKey } from '../platform/storage/deviceKey';
import { pbkdf2Sha256Async } from '../platform/storage/pbkdf2Sha256Async';
import { secureStore } from '../platform/storage/secureStore';
import type { StaffRoleLabel } from './staffRoles';

const KEY = 'meradin.cashier.pinCache.v1';
const USABLE_FOR_MS = 7 * 86_400_000;

/**
 * Ten thousand PINs are soon tried, whatever the number. What stops a thief is the device's key, so this only has to
 * be slow enough to annoy, and quick enough for an old tablet.
 */
const ITERATIONS = 2_000;

/** Someone whose PIN this device can check without the server. */
export interface CachedStaff {
  staffId: string;
  staffName: string;
  staffRole: StaffRoleLabel;
  staffRoleKey?: RoleKey;
}

interface CachedPin extends CachedStaff {
  tenantId: string;
  /** Where the person may work; everywhere when there are none. Missing in entries of earlier versions. */
  outletIds?: string[];
  writtenAt: number;
  salt: string;
  hash: string;
}

const deviceKey = createDeviceKey('meradin.cashier.pinCacheKey.v1');
const inTurn = createTurns();

function readPins(): CachedPin[] {
  try {
    const pins = JSON.parse(getStringSync(KEY) ?? '[]');
    return Array.isArray(pins) ? pins : [];
  } catch {
    return [];
  }
}

const keepPins = (pins: readonly CachedPin[]) =>
  pins.length > 0 ? setStringSync(KEY, JSON.stringify(pins)) : deleteSync(KEY);

/** Of the business and the outlet that the till works for, and not too old. */
const isUsable = ({ tenantId, writtenAt, outletIds }: CachedPin) =>
  tenantId === getActiveTenant() &&
  isForOutlet(outletIds, getPairing()?.outletId ?? '') &&
  // Whoever sets a wrong clock right locks nobody out.
  [clockNow(), Date.now()].some((now) => Math.abs(now - writtenAt) < USABLE_FOR_MS);

const usablePin = (staffId: string) => readPins().find((pin) => pin.staffId === staffId && isUsable(pin));

/**
 * The salt covers the whole entry and the device's key: a copy can't be guessed at elsewhere, and an entry whose role
 * or age was changed fits no PIN any more.
 */
async function hashPin(pin: string, entry: Omit<CachedPin, 'hash'>): Promise<string> {
  const { tenantId, staffId, staffName, staffRole, staffRoleKey = '', writtenAt, salt, outletIds } = entry;
  const fields = [tenantId, staffId, staffName, staffRole, staffRoleKey, writtenAt, salt];
  const about = JSON.stringify(outletIds ? [...fields, outletIds] : fields);
  const salted = hmacSha256(utf8(await deviceKey()), utf8(about));
  return toHex(await pbkdf2Sha256Async(utf8(pin), salted, ITERATIONS, 32));
}

/** As the staff list says; without it, only where the server has just let the person in. */
function outletsOf(staffId: string): string[] {
  const here = getPairing()?.outletId;
  return getCachedStaff()?.find(({ id }) => id === staffId)?.outletIds ?? (here ? [here] : []);
}

/** After the server has accepted the PIN. Nothing is kept where the device has no safe place for its key. */
export function cachePinInBackground({ pin, ...person }: CachedStaff & { pin: string }): void {
  const tenantId = getActiveTenant();
  if (!tenantId || !secureStore.sealed) return;
  inTurn(async () => {
    const { staffId, staffName, staffRole, staffRoleKey } = person;
    const entry = {
      staffId,
      staffName,
      staffRole,
      staffRoleKey,
      tenantId,
      outletIds: outletsOf(staffId),
      writtenAt: clockNow(),
      salt: toHex(secureRandomBytes(16)),
    };
    const hash = await hashPin(pin, entry);
    keepPins([...readPins().filter((other) => other.staffId !== staffId), { ...entry, hash }]);
  }).catch((error) => console.warn('session: no sign-in without a connection for this person', error));
}

export async function verifyOfflinePin(staffId: string, pin: string): Promise<boolean> {
  const cached = usablePin(staffId);
  return cached !== undefined && (await hashPin(pin, cached)) === cached.hash;
}

export const listCachedStaff = async (): Promise<CachedStaff[]> =>
  readPins()
    .filter(isUsable)
    .map(({ staffId, staffName, staffRole, staffRoleKey }) => ({
      staffId,
      staffName,
      staffRole,
      staffRoleKey,
    }));

export const hasLiveCachedPin = async (staffId: string): Promise<boolean> => usablePin(staffId) !== undefined;

export const getOfflinePinCacheWrittenAt = async (staffId: string): Promise<number | null> =>
  usablePin(staffId)?.writtenAt ?? null;

/** After a PIN was changed or reset, or a person archived: the old one opens nothing any more. */
export const clearPinCache = (staffId: string): Promise<void> =>
  inTurn(async () => keepPins(readPins().filter((pin) => pin.staffId !== staffId)));

/** After a person's PIN was changed: the new one works without a connection where the old one did. */
export async function replaceCachedPin(staffId: string, pin: string): Promise<void> {
  const known = (await listCachedStaff()).find((person) => person.staffId === staffId);
  await clearPinCache(staffId);
  if (known) cachePinInBackground({ ...known, pin });
}

export const clearAllCachedPins = (): Promise<void> => inTurn(async () => deleteSync(KEY));

/** Whoever is missing in a newer list of the staff has left the business. */
export function forgetPinsOfFormerStaff(): void {
  const staff = getCachedStaff();
  // The list is dated by the device's clock.
  const listedAt = (staffCachedAt() ?? 0) + clockNow() - Date.now();
  if (!staff) return;
  const active = new Set(staff.filter(({ archivedAt }) => !archivedAt).map(({ id }) => id));
  const hasLeft = ({ tenantId, staffId, writtenAt }: CachedPin) =>
    tenantId === getActiveTenant() && writtenAt < listedAt && !active.has(staffId);
  const pins = readPins();
  if (pins.some(hasLeft)) keepPins(pins.filter((pin) => !hasLeft(pin)));
}
