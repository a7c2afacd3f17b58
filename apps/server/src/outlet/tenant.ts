import { Tenant, TenantChange } from '@meradin/wire/outlet/tenant';
import { tenants } from '../core/identity.ts';
import { refuseRight } from '../core/mayCall.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';

export const tenantRoutes = resource('tenant', (route) => {
  route.get('/v1/tenant', { who: { everybody: 'Receipts show it.' }, answer: Tenant }, ({ db, tenantId }) =>
    db.get(tenants, tenantId),
  );

  route.patch(
    '/v1/tenant',
    { body: TenantChange, answer: Tenant, who: { can: 'settings.receipt.edit' }, tells: 'settings_changed' },
    (call) => {
      const { db, tenantId, can } = call;
      const { receipt_config, display_name: name, ...others } = call.body;
      const { default_halal_status, halal_certificate_body, ...limit } = others;
      const display_name = name?.trim();
      if (display_name === '') refuse(422, 'tenant_name_required');
      if (Object.keys(limit).length > 0 && !can('settings.permissions.manage')) {
        refuseRight('settings.permissions.manage');
      }
      const before = db.get(tenants, tenantId).receipt_config;
      return db.update(tenants, tenantId, {
        ...others,
        display_name,
        receipt_config: { ...before, ...receipt_config },
      });
    },
  );
});
