import type {
  ChangedVertical,
  VerticalChange,
  VerticalChangeCheck,
} from '@meradin/wire/onboarding/verticalChange';
import { apiFetch, apiSend } from '../http/client';
import { refreshOutletsCache } from '../outlet/outlets';

const pathOf = (outletId: string) => `/v1/outlets/${encodeURIComponent(outletId)}/vertical-change`;

/** Whether an outlet may become another kind of business, and what that would change. */
export const fetchVerticalChange = (outletId: string) => apiFetch<VerticalChangeCheck>(pathOf(outletId));

export async function changeVertical(outletId: string, change: VerticalChange): Promise<ChangedVertical> {
  const changed = await apiSend<ChangedVertical>('POST', pathOf(outletId), change);
  await refreshOutletsCache();
  return changed;
}
