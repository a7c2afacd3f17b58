import type { NewPairingCode, PairingCode } from '@meradin/wire/device/devices';
import { apiFetch } from '../http/client';
import { JSON_HEADERS } from '../http/request';

/** Whoever types this code on a device within minutes makes it the outlet's kitchen display. */
export function issueKitchenCode(outlet_id: string): Promise<PairingCode> {
  const body: NewPairingCode = { outlet_id, device_kind: 'kds' };
  return apiFetch<PairingCode>('/v1/devices/pairing-codes', {
    method: 'POST',
    headers: JSON_HEADERS,
    body: JSON.stringify(body),
  });
}

export const removeDevice = (id: string): Promise<void> =>
  apiFetch<void>(`/v1/devices/${encodeURIComponent(id)}`, { method: 'DELETE' });
