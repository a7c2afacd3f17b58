/*
 * Posts a pairing code to the server and reports failure as a value instead of throwing.
 * `redeemPairingCode` tells the reasons apart; `pairDevice` sends the same request through it and
 * drops the reason. Neither stores the pairing, which is left to the caller.
 */
import type { PairedDevice, PairWithCode } from '@meradin/wire/device/devices';
import { writeRequest } from '../http/request';
import { apiUrl, isApiConfigured } from '../http/serverAddress';
import { BOOTSTRAP_FETCH_TIMEOUT_MS, fetchWithTimeout } from '../http/timeLimits';

export type RedeemedCode =
  { ok: true; res: PairedDevice } | { ok: false; reason: 'network' | 'not_found' | 'rate_limited' };

const failed = (reason: 'network' | 'not_found' | 'rate_limited'): RedeemedCode => ({ ok: false, reason });

/** Makes a kitchen or customer display of this device, by the code that the outlet's owner sees. */
export async function redeemPairingCode(
  code: string,
  { printCapable }: { printCapable?: boolean } = {},
): Promise<RedeemedCode> {
  if (!isApiConfigured()) return failed('network');
  const body: PairWithCode = { pairing_code: code, ...(printCapable && { print_capable: true }) };
  try {
    const answer = await fetchWithTimeout(
      `${apiUrl()}/v1/devices/pair`,
      writeRequest('POST', body),
      BOOTSTRAP_FETCH_TIMEOUT_MS,
    );
    if (answer.status === 401 || answer.status === 400) return failed('not_found');
    if (answer.status === 429) return failed('rate_limited');
    // The `await` has to stay inside the `try`: a successful status with a body that is not JSON
    // then becomes "network" instead of a rejection.
    return answer.ok ? { ok: true, res: await answer.json() } : failed('network');
  } catch {
    return failed('network');
  }
}

export async function pairDevice(
  code: string,
  options?: { printCapable?: boolean },
): Promise<PairedDevice | null> {
  const redeemed = await redeemPairingCode(code, options);
  return redeemed.ok ? redeemed.res : null;
}
