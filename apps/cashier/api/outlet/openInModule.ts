import type { OpenInModule } from '@meradin/wire/outlet/openInModule';
import type { OutletModuleKey } from '@meradin/wire/outlet/outletModules';
import { apiFetch } from '../http/client';

export const fetchOpenInModule = (outletId: string, module: OutletModuleKey): Promise<OpenInModule> =>
  apiFetch(`/v1/outlets/${encodeURIComponent(outletId)}/modules/${module}/open`);
