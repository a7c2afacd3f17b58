import { roleFromServer } from '@meradin/domain/access/roles';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { UserRow } from '../../core/identity.ts';

const KNOW_THE_CASH = ['owner', 'manager', 'accountant'];

/** At which outlets this person counts the drawer without knowing what should be in it. */
export const countsBlind =
  ({ role }: Pick<UserRow, 'role'>) =>
  ({ cash_count_blind }: Outlet): boolean =>
    cash_count_blind !== false && !KNOW_THE_CASH.includes(roleFromServer(role));
