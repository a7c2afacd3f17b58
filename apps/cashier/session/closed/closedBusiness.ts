import { apiFetch } from '../../api/http/client';
import { apiErrorCode } from '../../api/http/errors';
import { onBusinessSuspended } from '../../api/http/sessionEvents';
import { syncNow } from '../../api/outbox/drain';
import { getActiveTenant } from '../../api/storage/activeTenant';
import { deleteItemAsync, getItemAsync, setItemAsync } from '../../api/storage/fastStorage';
import { CLOSED_BUSINESS_KEY } from '../../api/storage/keys';
import { createStore, useStore } from '../../platform/createStore';
import { tickClearInterval, tickSetInterval } from '../../platform/tickSource';

const LOOK_AGAIN_MS = 15_000;

/** The business that the server has refused as closed. Stored, or a restart without a connection would open it. */
const closed = createStore<string | null>(null, 'device');
export const useClosedBusiness = (): string | null => useStore(closed);

function keep(tenantId: string | null): void {
  if (closed.get() === tenantId) return;
  closed.set(tenantId);
  const stored = tenantId
    ? setItemAsync(CLOSED_BUSINESS_KEY, tenantId)
    : deleteItemAsync(CLOSED_BUSINESS_KEY);
  stored.catch((error) => console.warn('session: whether the business is closed was not stored', error));
}

export type ClosedAnswer = 'open' | 'closed' | 'unknown';

/** Asks the server whether the business is open again, and then sends what has waited for that. */
export async function askIfOpen(): Promise<ClosedAnswer> {
  const tenantId = getActiveTenant();
  try {
    await apiFetch('/v1/outlets');
  } catch (error) {
    return apiErrorCode(error) === 'business_suspended' ? 'closed' : 'unknown';
  }
  if (closed.get() !== tenantId) return 'open';
  keep(null);
  void syncNow();
  return 'open';
}

/** Follows whether the till's business is closed. Returns the function that ends it. */
export function followClosing(): () => void {
  void getItemAsync(CLOSED_BUSINESS_KEY).then(
    (stored) => stored && closed.get() === null && closed.set(stored),
    () => undefined,
  );
  const endRefusals = onBusinessSuspended(() => keep(getActiveTenant()));
  const looks = tickSetInterval(() => {
    if (closed.get() && closed.get() === getActiveTenant()) void askIfOpen();
  }, LOOK_AGAIN_MS);
  return () => {
    endRefusals();
    tickClearInterval(looks);
  };
}
