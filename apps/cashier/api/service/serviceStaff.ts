import type { ServiceStaff, ServiceStaffList } from '@meradin/wire/service/serviceStaff';
import { apiFetch } from '../http/client';

export type { ServiceStaff };

/** Who serves customers at an outlet, with or without a sign-in. */
export const fetchServiceStaff = async (outletId: string): Promise<ServiceStaff[]> =>
  (await apiFetch<ServiceStaffList>(`/v1/service-staff?outlet_id=${encodeURIComponent(outletId)}`)).staff;
