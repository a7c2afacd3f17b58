import type { CapabilityKey } from '@meradin/domain/access/matrix';
import { Tenant, TenantChange } from '@meradin/wire/outlet/tenant';
import { tenants } from '../core/identity.ts';
import { refuseRight } from '../core/mayCall.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import { followTaxRule, keepPricesOfItems } from './keepPricesOfItems.ts';

const RIGHTS: Record<keyof TenantChange, CapabilityKey> = {
  display_name: 'settings.receipt.edit',
  receipt_config: 'settings.receipt.edit',
  default_halal_status: 'settings.receipt.edit',
  halal_certificate_body: 'settings.receipt.edit',
  member_debt_ceiling_minor: 'settings.permissions.manage',
  manual_discount_limit_pct: 'settings.permissions.manage',
  manual_discount_limit_all: 'settings.permissions.manage',
  manual_discount_includes_presets: 'settings.permissions.manage',
  discount_owner_code: 'settings.permissions.manage',
  is_pkp: 'settings.tax.edit',
  item_tax_inclusive_default: 'settings.tax.edit',
  keeps_items: 'settings.tax.edit',
};

export const tenantRoutes = resource('tenant', (route) => {
  route.get('/v1/tenant', { who: { everybody: 'Receipts show it.' }, answer: Tenant }, ({ db, tenantId }) =>
    db.get(tenants, tenantId),
  );

  route.patch(
    '/v1/tenant',
    {
      body: TenantChange,
      answer: Tenant,
      who: { asks: [...new Set(Object.values(RIGHTS))] },
      tells: 'settings_changed',
    },
    (call) => {
      const { db, tenantId, can, publish } = call;
      const { receipt_config, display_name: name, keeps_items, ...others } = call.body;
      const asked = Object.keys(call.body).map((field) => RIGHTS[field as keyof TenantChange]);
      for (const right of asked.length > 0 ? asked : [RIGHTS.receipt_config]) {
        if (!can(right)) refuseRight(right);
      }
      const display_name = name?.trim();
      if (display_name === '') refuse(422, 'tenant_name_required');
      const before = db.get(tenants, tenantId);
      const isInclusive = others.item_tax_inclusive_default;
      if (isInclusive !== undefined) {
        if (keeps_items) keepPricesOfItems(db, before, isInclusive);
        else if (keeps_items === false) followTaxRule(db);
        // Tills read with each item whether its price holds the taxes.
        publish(null, { kind: 'catalog_changed' });
      }
      return db.update(tenants, tenantId, {
        ...others,
        display_name,
        receipt_config: { ...before.receipt_config, ...receipt_config },
      });
    },
  );
});
