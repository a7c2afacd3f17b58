import type { PairedDevice, PairSelf } from '@meradin/wire/device/devices';
import { Platform } from 'react-native';
import { isPhoneNow } from '../../platform/isPhoneNow';
import { apiSend } from '../http/client';
import { apiErrorCode } from '../http/errors';

let lastError: string | null = null;

/** Why the till could not pair itself: the server's code, "http_" with the status, or "network". */
export const getLastPairSelfError = () => lastError;

/** Registers this device at an outlet of the signed-in account, also of another business than the active one. */
export async function pairDeviceSelf(
  outletId?: string,
  installId?: string,
  tenantId?: string,
): Promise<PairedDevice | null> {
  const body: PairSelf = {
    ...(outletId && { outlet_id: outletId }),
    ...(installId && { install_id: installId }),
    platform: Platform.OS,
    form_factor: isPhoneNow() ? 'phone' : 'tablet',
  };
  try {
    const answer = await apiSend<PairedDevice>('POST', '/v1/devices/pair-self', body, {
      headers: tenantId ? { 'X-Tenant-ID': tenantId } : {},
      sessionScoped: true,
    });
    lastError = null;
    return answer;
  } catch (error) {
    lastError = reasonOf(error);
    return null;
  }
}

function reasonOf(error: unknown): string {
  const { status } = error as { status?: number };
  if (status === undefined) return 'network';
  // A server in trouble names that trouble, too, but it refuses nobody.
  return (status < 500 && apiErrorCode(error)) || `http_${status}`;
}
