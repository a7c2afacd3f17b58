import type { DeviceSelf } from '@meradin/wire/device/devices';
import { cameFromApi } from '../http/answerOrigin';
import { apiUrl, isApiConfigured } from '../http/serverAddress';
import { fetchWithTimeout, QUICK_FETCH_TIMEOUT_MS } from '../http/timeLimits';

/** What the server knows about this device. Null when it refuses the token, or can't be asked. */
export async function fetchDeviceMe(
  token: string | null | undefined,
  { onUnreachable = () => {} }: { onUnreachable?: () => void } = {},
): Promise<DeviceSelf | null> {
  if (!isApiConfigured() || !token) return null;
  try {
    const headers = { Authorization: `Bearer ${token}` };
    const answer = await fetchWithTimeout(`${apiUrl()}/v1/devices/me`, { headers }, QUICK_FETCH_TIMEOUT_MS);
    const isBusy = answer.status >= 500 || answer.status === 408 || answer.status === 429;
    const body = isBusy ? undefined : await answer.json().catch(() => undefined);
    if (cameFromApi(answer, body)) {
      if (!answer.ok && !isBusy) return null;
      if (answer.ok && body) return body;
    }
  } catch {
    // No answer: the same as one that says nothing.
  }
  onUnreachable();
  return null;
}
