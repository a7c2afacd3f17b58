import type { WorkplaceList } from '@meradin/wire/session/me';
import { getPairing } from '../api/device/pairing';
import { apiUrl } from '../api/http/serverAddress';
import { fetchWithTimeout, QUICK_FETCH_TIMEOUT_MS } from '../api/http/timeLimits';

/** Whether an account works at the outlet of this till. Asked with its own bearer, which is not in use yet. */
export async function mayWorkHere(token: string): Promise<boolean> {
  const pairing = getPairing();
  if (!pairing) return false;
  try {
    const headers = { Authorization: `Bearer ${token}` };
    const answer = await fetchWithTimeout(
      `${apiUrl()}/v1/me/workplaces`,
      { headers },
      QUICK_FETCH_TIMEOUT_MS,
    );
    const { workplaces }: WorkplaceList = await answer.json();
    const here = workplaces.find((place) => place.tenant_id === pairing.tenantId);
    return here !== undefined && !here.suspended && here.outlets.some(({ id }) => id === pairing.outletId);
  } catch {
    return false;
  }
}
