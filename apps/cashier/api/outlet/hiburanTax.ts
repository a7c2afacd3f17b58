import type { HiburanTax, HiburanTaxChange } from '@meradin/wire/outlet/hiburanTax';
import { apiFetch, apiSend } from '../http/client';
import { refreshOutletsCache } from './outlets';

const pathOf = (outletId: string) => `/v1/outlets/${encodeURIComponent(outletId)}/hiburan-tax`;

export const fetchHiburanTax = (outletId: string): Promise<HiburanTax> => apiFetch(pathOf(outletId));

/** Rejects when the server refuses; this till charges by the change as soon as it is taken. */
export async function patchHiburanTax(outletId: string, change: HiburanTaxChange): Promise<HiburanTax> {
  const saved = await apiSend<HiburanTax>('PATCH', pathOf(outletId), change);
  await refreshOutletsCache();
  return saved;
}
