import { cameFromApi } from '../http/answerOrigin';
import { apiUrl, isApiConfigured } from '../http/serverAddress';
import { fetchWithTimeout, QUICK_FETCH_TIMEOUT_MS } from '../http/timeLimits';

/** Asks the server for a sign of life. Needs no session and passes no gate. */
export async function serverAnswers(): Promise<boolean> {
  // Without a server there is nothing that could be out of reach.
  if (!isApiConfigured()) return true;
  try {
    return cameFromApi(await fetchWithTimeout(`${apiUrl()}/v1/health`, {}, QUICK_FETCH_TIMEOUT_MS));
  } catch {
    return false;
  }
}
