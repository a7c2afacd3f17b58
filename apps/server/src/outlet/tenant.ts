/*
 * Reads and changes the one row that describes a business. A patch checks the capability behind
 * each field sent, then the names, then moves the tax rules of existing prices, and updates the
 * row only after that, since keeping a price's rule needs the old default. The rows from before
 * and after the update feed the notes on settings. Both routes answer through tenantOf, which adds
 * what is not stored on the row.
 */
import type { CapabilityKey } from '@meradin/domain/access/matrix';
import { businessNameFault, isNpwp, legalNameFault, npwpDigits } from '@meradin/domain/outlet/businessName';
import { RENTAL_COURT_SPORTS } from '@meradin/domain/rental/setup/courtSports';
import { Tenant, TenantChange } from '@meradin/wire/outlet/tenant';
import type { BusinessCall } from '../core/call.ts';
import { tenants } from '../core/identity.ts';
import { refuseRight } from '../core/mayCall.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import { chooseType } from './chooseType.ts';
import { followTaxRule, keepPrices } from './keepPrices.ts';
import { noteSetting } from './noteSetting.ts';
import { outlets } from './outlets.ts';

/**
 * The Record type demands an entry for each field of TenantChange, so a new field does not compile
 * until it has a capability. The patch route takes both its list of capabilities and its check per
 * field from here.
 */
const RIGHTS: Record<keyof TenantChange, CapabilityKey> = {
  display_name: 'settings.receipt.edit',
  legal_name: 'settings.receipt.edit',
  npwp: 'settings.receipt.edit',
  receipt_config: 'settings.receipt.edit',
  default_halal_status: 'settings.receipt.edit',
  halal_certificate_body: 'settings.receipt.edit',
  halal_certificate_number: 'settings.receipt.edit',
  halal_certificate_expires_at: 'settings.receipt.edit',
  business_type: 'settings.outlet.vertical',
  court_sport: 'settings.outlet.vertical',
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
  route.get('/v1/tenant', { who: { everybody: 'Receipts show it.' }, answer: Tenant }, tenantOf);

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
      // These three must not be spread into the row: receipt_config is merged, keeps_items is an
      // instruction for this call, and business_type is read from the outlet.
      const { receipt_config, keeps_items, business_type, ...others } = call.body;
      const asked = Object.keys(call.body).map((field) => RIGHTS[field as keyof TenantChange]);
      // An empty body names no field and would pass the loop unchecked, so it is held to the right
      // for receipts.
      for (const right of asked.length > 0 ? asked : [RIGHTS.receipt_config]) {
        if (!can(right)) refuseRight(right);
      }
      const names = namesOf(call);
      const before = db.get(tenants, tenantId);
      const isInclusive = others.item_tax_inclusive_default;
      // Compared with undefined because false is a real choice. With the default sent, keeps_items
      // true pins existing prices to the old rule, false makes them follow the default, and
      // leaving it out touches neither.
      if (isInclusive !== undefined) {
        if (keeps_items) keepPrices(db, before, isInclusive);
        else if (keeps_items === false) followTaxRule(db);
        // Tills read with each item and each price of an hour whether it holds the taxes.
        publish(null, { kind: 'catalog_changed' });
        publish(null, { kind: 'rental_config_changed' });
      }
      if (others.court_sport && !RENTAL_COURT_SPORTS.includes(others.court_sport)) {
        refuse(422, 'court_sport_unknown');
      }
      if (business_type) chooseType(call, db.first(outlets, {})!, business_type);
      // The names come after the other fields so that the trimmed and digits-only forms replace
      // the raw ones from the body. In receipt_config the keys that were not sent survive: sending
      // only title_line leaves the others as they were.
      const after = db.update(tenants, tenantId, {
        ...others,
        ...names,
        receipt_config: { ...before.receipt_config, ...receipt_config },
      });
      noteSetting(call, 'business_renamed', {
        before,
        after,
        fields: ['display_name', 'legal_name', 'npwp'],
      });
      noteSetting(call, 'taxes_changed', { before, after, fields: ['is_pkp', 'item_tax_inclusive_default'] });
      noteSetting(call, 'limits_changed', { before, after, fields: LIMITS });
      return tenantOf(call);
    },
  );
});

/** With what its first outlet is, and where its logo and this server are found. */
export function tenantOf({
  db,
  tenantId,
  settings,
}: Pick<BusinessCall, 'db' | 'tenantId' | 'settings'>): Tenant {
  // The logo is stored without the server's address, which is put in front here; is_sample is kept
  // out of the answer.
  const { logo_url, is_sample, ...tenant } = db.get(tenants, tenantId);
  const business_type = db.first(outlets, {})?.business_type;
  return {
    ...tenant,
    ...(business_type && { business_type }),
    ...(logo_url && { logo_url: settings.url + logo_url }),
    server_url: settings.url,
  };
}

const LIMITS = [
  'member_debt_ceiling_minor',
  'manual_discount_limit_pct',
  'manual_discount_limit_all',
  'manual_discount_includes_presets',
  'discount_owner_code',
] as const;

/** What the business is called, as it is stored. Only its owner answers to the tax office. */
function namesOf({ body, user }: Pick<BusinessCall, 'user'> & { body: TenantChange }) {
  const { display_name, legal_name, npwp } = body;
  // Either field alone brings the check on the role, and an empty string counts as sent, because
  // ?? passes over null and undefined only.
  if ((legal_name ?? npwp) !== undefined && user.role !== 'owner') refuse(403, 'legal_name_owner_only');
  // Each part gives false or an error code, so the first fault in this order is the one reported.
  const fault =
    (display_name !== undefined && businessNameFault(display_name)) ||
    (legal_name !== undefined && legalNameFault(legal_name)) ||
    (npwp !== undefined && !isNpwp(npwp) && 'npwp_invalid');
  if (fault) refuse(422, fault);
  // A field that was not sent gets no key at all; a key holding undefined would overwrite the
  // body's other values when the patch spreads this.
  return {
    ...(display_name !== undefined && { display_name: display_name.trim() }),
    ...(legal_name !== undefined && { legal_name: legal_name.trim() }),
    ...(npwp !== undefined && { npwp: npwpDigits(npwp) }),
  };
}
