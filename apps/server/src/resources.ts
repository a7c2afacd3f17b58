import { authRoutes } from './auth.ts';
import type { Resource } from './core/resource.ts';
import { deviceRoutes } from './devices.ts';
import { healthRoutes } from './health.ts';
import { meRoutes } from './me.ts';
import { outletRoutes } from './outlets.ts';
import { teamRoutes } from './team.ts';
import { tenantRoutes } from './tenant.ts';
import { userRoutes } from './users.ts';

/** Everything that the server offers. A new resource is one file and one line here. */
export const resources: Resource[] = [
  authRoutes,
  deviceRoutes,
  healthRoutes,
  meRoutes,
  outletRoutes,
  teamRoutes,
  tenantRoutes,
  userRoutes,
];
