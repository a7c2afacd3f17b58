import { shopName } from '@meradin/domain/contact/shopName';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { tenants } from '../core/identity.ts';
import { lineWithoutLinks } from '../core/plainLine.ts';
import type { Db } from '../core/store/store.ts';

/** As customers read it: both names were typed, and messages go out in ours. */
export const shopNameOf = (db: Db, outlet: Pick<Outlet, 'name'>): string => {
  const business = db.get(tenants, db.tenantId!).display_name;
  return shopName(lineWithoutLinks(business, 60), lineWithoutLinks(outlet.name, 60));
};
