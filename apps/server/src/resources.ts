import type { Resource } from './core/resource.ts';
import { outletRoutes } from './outlets.ts';

/** Everything that the server offers. A new resource is one file and one line here. */
export const resources: Resource[] = [outletRoutes];
