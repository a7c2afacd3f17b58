import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { UserRow } from '../core/identity.ts';
import type { Db } from '../core/store/store.ts';

export interface SampleShop {
  db: Db;
  outlet: Outlet;
  owner: UserRow;
  /** The time of the first start. */
  now: Date;
}
