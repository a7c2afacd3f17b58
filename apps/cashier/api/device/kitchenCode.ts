import type { NewPairingCode, PairingCode } from '@meradin/wire/device/devices';
import { apiSend } from '../http/client';

/** Whoever types this code on a device within minutes makes it the outlet's kitchen display. */
export function issueKitchenCode(outlet_id: string): Promise<PairingCode> {
  const body: NewPairingCode = { outlet_id, device_kind: 'kds' };
  return apiSend<PairingCode>('POST', '/v1/devices/pairing-codes', body);
}

export const removeDevice = (id: string): Promise<void> =>
  apiSend<void>('DELETE', `/v1/devices/${encodeURIComponent(id)}`);
