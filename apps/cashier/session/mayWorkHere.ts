import type { WorkplaceList } from '@meradin/wire/session/me';
import { getPairing } from '../api/device/pairing';
import { apiUrl } from '../api/http/serverAddress';
import { fetchWithTimeout, QUICK_FETCH_TIMEOUT_MS } from '../api/http/timeLimits';

/**
 * Whether an account works at the outlet of this till, or anywhere in another place's business. Asked with its own
 * bearer, which is not in use yet.
 */
export async function mayWorkHere(
  token: string,
  at: { tenantId: string; outletId?: string } | null = getPairing(),
): Promise<boolean> {
  if (!at) return false;
  try {
    const headers = { Authorization: `Bearer ${token}` };
    const answer = await fetchWithTimeout(
      `${apiUrl()}/v1/me/workplaces`,
      { headers },
      QUICK_FETCH_TIMEOUT_MS,
    );
    const { workplaces }: WorkplaceList = await answer.json();
    const here = workplaces.find((place) => place.tenant_id === at.tenantId);
    const isThere = ({ id }: { id: string }) => !at.outletId || id === at.outletId;
    return here !== undefined && !here.suspended && here.outlets.some(isThere);
  } catch {
    return false;
  }
}
