/*
 * Asks the API for paired devices in two ways: those of one outlet, in the order of the answer, or
 * those of no named outlet, cut down to cashier tills and sorted by last use. Another function
 * picks the text key for a device's kind.
 */
import type { DeviceList, ListedDevice } from '@meradin/wire/device/devices';
import { apiFetch } from '../http/client';
import type { ApiRequest } from '../http/request';

export async function listOutletDevices(outletId: string, options?: ApiRequest): Promise<ListedDevice[]> {
  const path = `/v1/devices?outlet_id=${encodeURIComponent(outletId)}`;
  // An answer without `devices` counts as an empty list.
  return (await apiFetch<Partial<DeviceList>>(path, options)).devices ?? [];
}

/** What people call it. */
export const tillKind = ({ form_factor, platform }: ListedDevice) =>
  platform === 'web' ? 'tills.browser' : form_factor === 'phone' ? 'tills.phone' : 'tills.tablet';

/** Of all outlets, the one in use last first. */
export async function listTills(): Promise<ListedDevice[]> {
  const { devices } = await apiFetch<DeviceList>('/v1/devices', { revalidateBootReuse: true });
  // A till that was never seen counts from its pairing.
  const lastUse = ({ last_seen_at, paired_at }: ListedDevice) => Date.parse(last_seen_at ?? paired_at);
  return devices
    .filter(({ device_kind }) => device_kind === 'cashier')
    .toSorted((a, b) => lastUse(b) - lastUse(a));
}
