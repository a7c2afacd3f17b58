import { Tenant, TenantChange } from '@meradin/wire/tenant';
import { tenants } from './core/identity.ts';
import { resource } from './core/resource.ts';

export const tenantRoutes = resource('tenant', (route) => {
  route.get('/v1/tenant', { answer: Tenant }, ({ db, tenantId }) => db.get(tenants, tenantId));

  route.patch(
    '/v1/tenant',
    { body: TenantChange, answer: Tenant, needs: 'settings.receipt.edit' },
    ({ db, tenantId, body }) => {
      const { receipt_config } = db.get(tenants, tenantId);
      return db.update(tenants, tenantId, { receipt_config: { ...receipt_config, ...body.receipt_config } });
    },
  );
});
