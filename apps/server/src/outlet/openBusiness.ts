/*
 * Opens a business in one transaction: the tenant, its first outlet, the owner's account and the
 * owner as its user. The outlet's type supplies its day end and its modules, unless the caller
 * gives values of its own. The order matters, since modules can only be offered to an outlet that
 * is stored, and the user takes its id from the account.
 */
import { randomUUID } from 'node:crypto';
import { zoneOffsetMin } from '@meradin/domain/outlet/timeZone';
import { isShopVertical } from '@meradin/domain/outlet/vertical';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { accounts, tenants, type UserRow, users } from '../core/identity.ts';
import type { Db, Store } from '../core/store/store.ts';
import { dayEndOfType } from './firstDayEnd.ts';
import { offerModules } from './offerModules.ts';
import { outlets } from './outlets.ts';

export interface NewBusiness {
  name: string;
  legalName?: string;
  /**
   * What is given here beyond the name and vertical takes the place of the defaults below.
   */
  outlet: Pick<Outlet, 'name' | 'vertical'> & Partial<Outlet>;
  owner: { name: string; email?: string | null; phone?: string | null };
  isSample?: boolean;
}

export interface OpenedBusiness {
  tenantId: string;
  db: Db;
  outlet: Outlet;
  owner: UserRow;
}

/** A new business with its first outlet, its owner and the owner's account, which has no password yet. */
export function openBusiness(
  store: Store,
  { name, legalName = '', outlet, owner, isSample = false }: NewBusiness,
): OpenedBusiness {
  return store.transaction(() => {
    const tenantId = randomUUID();
    const db = store.business(tenantId);
    db.insert(tenants, {
      id: tenantId,
      display_name: name,
      legal_name: legalName,
      npwp: '',
      cash_rounding_step: 0,
      cash_rounding_direction: 'nearest',
      item_tax_inclusive_default: true,
      wa_receipts_enabled: true,
      is_sample: isSample,
    });
    const contact = { display_name: owner.name, email: owner.email, phone_e164: owner.phone };
    // Later spreads win: a `day_end_cutoff_time` or `modules` in `outlet` replaces that of the
    // type or vertical. The offset comes last, so it agrees with the time zone whenever one is
    // given.
    const made = db.insert(outlets, {
      ...startingModules(outlet),
      day_end_cutoff_time: dayEndOfType(outlet.business_type),
      ...(outlet.business_type && { type_setup_at: new Date().toISOString() }),
      ...outlet,
      ...(outlet.timezone && { utc_offset_min: zoneOffsetMin(outlet.timezone) }),
    });
    offerModules(db, made, { isNew: true });
    // Accounts are kept in the server's store and not in that of the business; the shared id ties
    // the two rows together.
    const account = store.server.insert(accounts, { ...contact, session_version: 1 });
    return {
      tenantId,
      db,
      outlet: db.get(outlets, made.id),
      owner: db.insert(users, {
        ...contact,
        id: account.id,
        account_id: account.id,
        role: 'owner',
        outlet_ids: [],
      }),
    };
  });
}

/** Nobody has counted anything yet, and a wrong count must not stop the first sales. In cafés it never does. */
export const startingModules = ({
  vertical,
}: Pick<Outlet, 'vertical'>): Required<Pick<Outlet, 'modules'>> => ({
  modules: isShopVertical(vertical) ? ['jual_melebihi_stok'] : [],
});
