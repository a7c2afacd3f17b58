/*
 * Reads and changes the loyalty program, its point levels and the points of single members through
 * the server, and keeps the active program in a file cache. A refresh fetches the active program
 * into that cache, and a saved change passes through `kept`, which stores the server's answer
 * there too. The settings read goes past the cache. Granted points go out as a member write, and
 * the customer in the answer is put into the customers cache.
 */
import type { ListedCustomer } from '@meradin/wire/customers/customers';
import type { NewPointLevel, PointLevel, PointLevelList } from '@meradin/wire/customers/pointLevels';
import type {
  GrantPoints,
  LoyaltyProgram,
  LoyaltyProgramList,
  LoyaltyRates,
  PointsHistory,
} from '@meradin/wire/customers/points';
import { createFileCache } from '../cache/fileCache';
import { apiFetch, apiSend } from '../http/client';
import { upsertCachedCustomer } from './customersCache';
import { writeForMember } from './memberWrites';

const WEEK_MS = 7 * 24 * 60 * 60 * 1000;
const PATH = '/v1/loyalty-programs';

/** Null once the server has said that there is none. */
const cache = createFileCache<LoyaltyProgram | null>({
  name: 'loyalty-cache',
  field: 'program',
  // `typeof null` is also 'object', so a stored null passes as the valid answer "there is none".
  isPayload: (value): value is LoyaltyProgram | null => typeof value === 'object',
  maxAgeMs: WEEK_MS,
});

export const hydrateLoyaltyProgramsCache = cache.load;
/**
 * An empty cache and a stored null both come out as null, so a caller can't tell "not known yet"
 * from "there is none".
 */
export const getCachedLoyaltyProgram = (): LoyaltyProgram | null => cache.peek() ?? null;
export const subscribeLoyaltyProgram = cache.subscribe;

async function fetchActiveLoyaltyProgram(): Promise<LoyaltyProgram | null> {
  const { loyalty_programs } = await apiFetch<LoyaltyProgramList>(`${PATH}?active=true`);
  // An empty list becomes null, and that is what the refresh then stores.
  return loyalty_programs[0] ?? null;
}
export const refreshLoyaltyProgram = () => cache.refresh(fetchActiveLoyaltyProgram);

/** Also one that is switched off. */
export const fetchLoyaltyProgramForSettings = async (): Promise<LoyaltyProgram | null> =>
  (await apiFetch<LoyaltyProgramList>(PATH)).loyalty_programs[0] ?? null;

/**
 * A program that was switched off is stored as null, just as a refresh would find it with
 * `active=true`. The save isn't awaited, so the caller has the server's answer without waiting for
 * the file.
 */
const kept = (program: LoyaltyProgram): LoyaltyProgram => {
  void cache.save(program.is_active ? program : null);
  return program;
};

export const saveLoyaltyRates = async (rates: LoyaltyRates): Promise<LoyaltyProgram> =>
  kept(await apiSend<LoyaltyProgram>('PUT', PATH, rates));

export const setLoyaltyProgramActive = async (id: string, is_active: boolean): Promise<LoyaltyProgram> =>
  kept(await apiSend<LoyaltyProgram>('PATCH', `${PATH}/${encodeURIComponent(id)}`, { is_active }));

const levelsPath = (programId: string) => `${PATH}/${encodeURIComponent(programId)}/tiers`;

export const fetchPointLevels = async (programId: string): Promise<PointLevel[]> =>
  (await apiFetch<PointLevelList>(levelsPath(programId))).tiers;

/** A new one without `id`. */
export const savePointLevel = (programId: string, level: NewPointLevel, id?: string): Promise<PointLevel> =>
  id
    ? apiSend<PointLevel>('PATCH', `/v1/loyalty-tiers/${encodeURIComponent(id)}`, level)
    : apiSend<PointLevel>('POST', levelsPath(programId), level);

/** Its members go on with the level below. */
export const archivePointLevel = (id: string): Promise<PointLevel> =>
  apiSend<PointLevel>('DELETE', `/v1/loyalty-tiers/${encodeURIComponent(id)}`);

const pathOf = (customerId: string) => `/v1/customers/${encodeURIComponent(customerId)}`;

export const fetchPointsHistory = (customerId: string): Promise<PointsHistory> =>
  apiFetch<PointsHistory>(`${pathOf(customerId)}/points-history`);

/** `approval` is the token of a manager who agreed. */
export async function grantPoints(
  customerId: string,
  { points, reason }: Omit<GrantPoints, 'client_event_id'>,
  approval: string | undefined,
): Promise<void> {
  // `body` is what the server gets, while `amount` stays with the open write so that people can
  // recognise it.
  const wanted = { customerId, action: 'points', body: { points, reason }, amount: points } as const;
  // When the write rejects, the cached customer stays as it was.
  upsertCachedCustomer(await writeForMember<ListedCustomer>(wanted, approval));
}
