import type {
  FoundSerial,
  NewSerials,
  Serial,
  SerialCorrection,
  SerialTransition,
} from '@meradin/wire/stock/serials';
import { apiFetch, apiSend } from '../http/client';

export type { Serial } from '@meradin/wire/stock/serials';

const PATH = '/v1/inventory/serials';

/** The pieces of one size that lie on the outlet's shelf. */
export async function fetchInStockSerials(outletId: string, variantId: string): Promise<Serial[]> {
  const query = new URLSearchParams({ outlet_id: outletId, variant_id: variantId });
  return (await apiFetch<{ serials: Serial[] }>(`${PATH}?${query}`)).serials;
}

/** Enters numbers of goods that are there already. */
export const registerSerials = (serials: NewSerials, approval?: string) =>
  apiSend<{ serials: Serial[] }>('POST', PATH, serials, { approval });

/** Rejects with "serial_not_found" for a number that the business doesn't know. */
export const lookupSerial = (serialNo: string) =>
  apiFetch<FoundSerial>(`${PATH}/lookup?${new URLSearchParams({ serial_no: serialNo })}`);

export const transitionSerial = (transition: SerialTransition, approval?: string) =>
  apiSend<FoundSerial>('POST', `${PATH}/transition`, transition, { approval });

export const correctSerial = (id: string, correction: SerialCorrection, approval?: string) =>
  apiSend<FoundSerial>('PATCH', `${PATH}/${encodeURIComponent(id)}`, correction, { approval });
