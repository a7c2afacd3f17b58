import { Tenant } from '@meradin/wire/tenant';
import { tenants } from './core/identity.ts';
import { resource } from './core/resource.ts';

export const tenantRoutes = resource('tenant', (route) => {
  route.get('/v1/tenant', { answer: Tenant }, ({ db, tenantId }) => db.get(tenants, tenantId));
});
