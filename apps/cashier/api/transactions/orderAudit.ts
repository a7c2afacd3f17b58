import type { OrderAudit, OrderAuditEvent } from '@meradin/wire/transactions/orderAudit';
import { answerOrCopy } from '../cache/answerOrCopy';
import { createKeyedCache } from '../cache/keyedCache';
import { apiFetch } from '../http/client';

export type { OrderAuditEvent } from '@meradin/wire/transactions/orderAudit';

const cache = createKeyedCache<OrderAuditEvent[]>({
  name: 'order-audit-cache',
  maxAgeMs: 86_400_000,
  maxEntries: 200,
});

/** What became of an order since it was made, the latest first. Without a connection, as of the last day. */
export const listOrderAudit = (orderId: string): Promise<OrderAuditEvent[]> =>
  answerOrCopy(
    cache,
    orderId,
    async () => (await apiFetch<OrderAudit>(`/v1/orders/${encodeURIComponent(orderId)}/audit`)).events,
  );
