import type { Device, DeviceList } from '@meradin/wire/device/devices';
import { apiFetch } from '../http/client';
import type { ApiRequest } from '../http/request';

export async function listOutletDevices(outletId: string, options?: ApiRequest): Promise<Device[]> {
  const path = `/v1/devices?outlet_id=${encodeURIComponent(outletId)}`;
  return (await apiFetch<Partial<DeviceList>>(path, options)).devices ?? [];
}
