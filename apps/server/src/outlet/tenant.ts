import { Tenant, TenantChange } from '@meradin/wire/outlet/tenant';
import { tenants } from '../core/identity.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import { requireRight } from '../session/approvals.ts';

export const tenantRoutes = resource('tenant', (route) => {
  route.get('/v1/tenant', { answer: Tenant }, ({ db, tenantId }) => db.get(tenants, tenantId));

  route.patch(
    '/v1/tenant',
    { body: TenantChange, answer: Tenant, needs: 'settings.receipt.edit' },
    (call) => {
      const { db, tenantId } = call;
      const { receipt_config, display_name: name, ...limit } = call.body;
      const display_name = name?.trim();
      if (display_name === '') refuse(422, 'tenant_name_required');
      if (Object.keys(limit).length > 0) requireRight(call, 'settings.permissions.manage');
      const before = db.get(tenants, tenantId).receipt_config;
      return db.update(tenants, tenantId, {
        ...limit,
        display_name,
        receipt_config: { ...before, ...receipt_config },
      });
    },
  );
});
