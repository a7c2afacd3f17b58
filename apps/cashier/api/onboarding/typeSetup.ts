import type { TypeSetupAnswer, TypeSetupRequest } from '@meradin/wire/onboarding/onboarding';
import { apiSend } from '../http/client';
import { refreshOutletsCache } from '../outlet/outlets';

/** Says what an outlet is; the server switches on what such places need. */
export async function applyTypeSetup(outletId: string, request: TypeSetupRequest): Promise<void> {
  const path = `/v1/outlets/${encodeURIComponent(outletId)}/type-setup`;
  await apiSend<TypeSetupAnswer>('POST', path, request);
  await refreshOutletsCache();
}
