import type { RentalConfig, RentalConfigOp } from '@meradin/domain/rental/config';
import type { RentalSetupDraft } from '@meradin/domain/rental/setup/setupDraft';
import type { RentalSetupPlan } from '@meradin/domain/rental/setup/setupPlan';
import type { RentalTable, SavedRentalSetupDraft } from '@meradin/wire/rental/rentalConfig';
import { createFileCache } from '../cache/fileCache';
import { apiFetch, apiSend } from '../http/client';

const COMMIT_TIMEOUT_MS = 60_000;

const cache = createFileCache<RentalConfig>({
  name: 'rental-config',
  field: 'data',
  isPayload: (value): value is RentalConfig => typeof value === 'object' && value !== null,
});

export const peekCachedRentalConfig = cache.peek;
export const loadCachedRentalConfig = async () => (await cache.load()) ?? null;
export const saveCachedRentalConfig = cache.save;
export const subscribeRentalConfigCache = cache.subscribe;

/** The hours of an outlet, and its rules for those who play. */
export const peekRentalOutlet = (outletId: string) => cache.peek()?.outlets.find(({ id }) => id === outletId);
export const peekRentalUnit = (tableId: string) =>
  cache.peek()?.units.find(({ table_id }) => table_id === tableId);

/** So long a unit is cleaned after its guests. */
export const cleaningMinutesOf = (outletId: string): number =>
  Math.max(0, Number(peekRentalOutlet(outletId)?.settings['cleaning_buffer_min']) || 0);

export const fetchRentalConfigFull = () => apiFetch<RentalConfig>('/v1/rental/config');

/** Reads the prices and rules anew; rejects when the server can't be asked, and what is known stays. */
export async function reloadRentalConfig(): Promise<void> {
  let failure: unknown;
  await cache.refresh(async () => {
    try {
      return await fetchRentalConfigFull();
    } catch (error) {
      failure = error;
      throw error;
    }
  });
  if (failure) throw failure;
}

export interface RentalConfigBatch {
  client_event_id: string;
  /** Units that are new or have another name. */
  tables: RentalTable[];
  ops: RentalConfigOp[];
}

/** What `planCommit` makes of a finished draft. */
export interface RentalSetupBody extends RentalSetupPlan {
  client_event_id: string;
  outlet_id: string;
  area: string;
}

interface SavedConfig {
  config: RentalConfig;
}

export const postRentalConfigBatch = (batch: RentalConfigBatch) =>
  apiSend<SavedConfig>('POST', '/v1/rental/config/batch', batch);

/** Hundreds of tables may take their time, but an owner has to hear something in the end. */
export const postSetupCommit = (plan: RentalSetupBody) =>
  apiSend<SavedConfig>('POST', '/v1/rental/setup/commit', plan, { timeoutMs: COMMIT_TIMEOUT_MS });

/** Refused with "rental_unit_still_playing" while somebody plays. */
export const patchRentalFeature = (enabled: boolean) =>
  apiSend<void>('PATCH', '/v1/tenant/rental-feature', { rental_feature_enabled: enabled });

const draftPath = (outletId?: string) =>
  `/v1/rental/setup-draft${outletId ? `?outlet_id=${encodeURIComponent(outletId)}` : ''}`;

export const fetchSetupDraft = (outletId?: string) => apiFetch<SavedRentalSetupDraft>(draftPath(outletId));

/** Refused with "draft_outdated" and the newer draft when another device went on with it. */
export const putSetupDraft = (draft: RentalSetupDraft, base_version: number, outletId?: string) =>
  apiSend<SavedRentalSetupDraft>('PUT', draftPath(outletId), { draft, base_version });
