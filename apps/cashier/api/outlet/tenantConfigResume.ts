import { allOf } from '../../platform/allOf';
import { lifecycle } from '../../platform/lifecycle';
import { subscribeReconnect } from '../online/reconnect';
import { refreshReceiptConfig } from '../payment/receiptConfig';
import { fetchMeAccess } from '../session/me';

export const TENANT_CONFIG_RESUME_MS = 300_000;

/** The rules that bills are made by, and what receipts say. */
const readSettings = () => Promise.all([fetchMeAccess(), refreshReceiptConfig()]);

/** Somebody may have changed the business's settings while the till slept: reads them again when it comes back. */
export function startTenantConfigResume({ refresh = readSettings, now = Date.now } = {}): () => void {
  let readAt: number | null = null;
  const resume = () => {
    if (readAt !== null && now() - readAt < TENANT_CONFIG_RESUME_MS) return;
    readAt = now();
    refresh().catch(() => {});
  };
  const ends = [lifecycle.onForeground(resume), subscribeReconnect(resume)];
  return allOf(ends);
}
