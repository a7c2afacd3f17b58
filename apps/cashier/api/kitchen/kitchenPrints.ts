import type {
  CalledNumber,
  ClaimPrints,
  FallbackClaimed,
  KitchenPrintJob,
  KitchenPrintJobs,
  PrintOwnerNow,
  ReleasePrints,
} from '@meradin/wire/kitchen/kitchenPrints';
import { getPairing } from '../device/pairing';
import { apiFetch, apiSend } from '../http/client';
import { errorStatus } from '../http/errors';

const PATH = '/v1/kitchen/print';
/** The kitchen's own device asks again and again, also to learn that the connection is back. */
const asDisplay = { kitchenScoped: true, sendWhileOffline: true, timeoutMs: 8000 } as const;

type Released = Omit<ReleasePrints, 'job_ids' | 'device_id'>;

/** How a device says what became of the jobs that it has claimed. */
export interface PrintReports {
  confirm: (jobIds: string[]) => Promise<void>;
  extend: (jobIds: string[]) => Promise<void>;
  release: (jobIds: string[], printed?: Released) => Promise<void>;
}

const reports = (about: () => object, options = {}): PrintReports => {
  const post = async (what: string, job_ids: string[], more = {}) => {
    if (job_ids.length === 0) return;
    await apiSend('POST', `${PATH}/${what}`, { job_ids, ...about(), ...more }, options);
  };
  return {
    confirm: (ids) => post('confirm', ids),
    extend: (ids) => post('extend', ids),
    release: (ids, printed) => post('release', ids, printed),
  };
};

export const displayReports = reports(() => ({}), asDisplay);
export const tillReports = reports(() => ({ device_id: getPairing()?.deviceId }));

export const claimJobs = async (claim: ClaimPrints): Promise<KitchenPrintJob[]> =>
  (await apiSend<KitchenPrintJobs>('POST', `${PATH}/claim`, claim, asDisplay)).jobs;

/**
 * What nobody has printed in time. A till that prints for the kitchen gets what waits for that, too; one that only shows the
 * tickets on its screen, as long as no other has paper for them.
 */
export const fetchOverduePrints = async (
  outlet_id: string,
  prints: boolean,
  isOnScreen = false,
): Promise<KitchenPrintJob[]> => {
  const { deviceId: device_id } = getPairing() ?? {};
  const query = new URLSearchParams({
    outlet_id,
    ...(device_id && { device_id }),
    ...(prints && { prints: isOnScreen ? 'on_screen' : '1' }),
  });
  const options = { revalidateBootReuse: true };
  try {
    return (await apiFetch<KitchenPrintJobs>(`${PATH}/overdue?${query}`, options)).jobs;
  } catch (error) {
    // An older server takes each printer for a real one.
    if (isOnScreen && errorStatus(error) === 400) return fetchOverduePrints(outlet_id, prints);
    throw error;
  }
};

/** Whether a device of the kitchen is there to print, and by that to tell the cooks. */
export async function isKitchenPrinting(outlet_id: string): Promise<boolean> {
  const path = `${PATH}/owner?${new URLSearchParams({ outlet_id })}`;
  return (await apiFetch<PrintOwnerNow>(path, { timeoutMs: 4000 })).kitchen_print_owner === 'kitchen';
}

/** Null when somebody else has it, or nothing is left of it. */
export async function claimOverduePrint(job_id: string): Promise<KitchenPrintJob | null> {
  const body = { job_id, device_id: getPairing()?.deviceId };
  return (await apiSend<FallbackClaimed>('POST', `${PATH}/fallback-claim`, body)).job;
}

export const dismissPrint = (job_id: string): Promise<void> => apiSend('POST', `${PATH}/dismiss`, { job_id });

/** `number` stands on the ticket. */
export const tellRoundPrinted = (round: string, number?: string): Promise<void> =>
  apiSend('POST', `${PATH}/round-printed`, { outlet_id: getPairing()?.outletId, round, number });

/** Answers by which number the kitchen calls its guest. */
export const tellNumberOnPaper = async (round: string, number: string): Promise<string | undefined> => {
  const path = `${PATH}/number-on-paper`;
  return (await apiSend<CalledNumber>('POST', path, { round, number })).called;
};
