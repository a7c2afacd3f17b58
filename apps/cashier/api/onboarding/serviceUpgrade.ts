import type {
  ServiceUpgrade,
  ServiceUpgradeAnswer,
  ServiceUpgradeCheck,
} from '@meradin/wire/onboarding/serviceUpgrade';
import { apiFetch, apiSend } from '../http/client';
import { refreshOutletsCache } from '../outlet/outlets';

const pathOf = (outletId: string) => `/v1/outlets/${encodeURIComponent(outletId)}/service-upgrade`;

/** What an outlet that has sold already would be as a service of this type. */
export const fetchServiceUpgrade = (outletId: string, type: string) =>
  apiFetch<ServiceUpgradeCheck>(`${pathOf(outletId)}?business_type=${encodeURIComponent(type)}`);

export async function postServiceUpgrade(
  outletId: string,
  change: ServiceUpgrade,
): Promise<ServiceUpgradeAnswer> {
  const answer = await apiSend<ServiceUpgradeAnswer>('POST', pathOf(outletId), change);
  await refreshOutletsCache();
  return answer;
}
