import type { NewOutlet } from '@meradin/wire/onboarding/newOutlet';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { apiSend } from '../http/client';
import { refreshOutletsCache } from './outlets';

/** Opens another outlet. Sent again with the same id, it opens no third one. */
export async function openOutlet(outlet: NewOutlet): Promise<Outlet> {
  const opened = await apiSend<Outlet>('POST', '/v1/outlets', outlet);
  await refreshOutletsCache();
  return opened;
}
