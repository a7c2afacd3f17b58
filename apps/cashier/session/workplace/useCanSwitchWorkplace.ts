/*
 * Decides whether the till offers a move to another outlet. useCanSwitchWorkplace collects the
 * facts from the account, the staff session and the fetched lists, and canOfferWorkplaceSwitch
 * judges them without any hook. A missing fact becomes null or 0, which can only hide the offer.
 */
import type { RoleKey } from '@meradin/domain/access/roles';
import type { AccountKind } from '@meradin/wire/session/auth';
import { useOutlets } from '../../api/outlet/useTillOutlet';
import { useMeAccess } from '../../api/session/me';
import { useFetched } from '../../kit/load/useFetched';
import { useOwnIdHere } from '../account/ownIdHere';
import { getSession } from '../merchantSession';
import { useStaffSession } from '../staffSession';
import { fetchWorkplaces } from './workplaces';

export interface SwitchFacts {
  kind: AccountKind | null;
  /** Of the person at the till. */
  roleKey: RoleKey | null;
  businesses: number;
  outlets: number;
  /** As the people of this business know the account. */
  accountUserId: string | null;
  staffUserId: string | null;
  /** Where a staff account itself may work. */
  staffOutlets: number;
}

/** Only whoever the account belongs to moves the device, and only where there is somewhere to go. */
export function canOfferWorkplaceSwitch(facts: SwitchFacts): boolean {
  if (!facts.kind) return false;
  if (facts.kind === 'tenant_user') {
    // Without the null check, an unknown account and an absent staff member would pass as the same
    // person.
    const isOwn = facts.accountUserId !== null && facts.accountUserId === facts.staffUserId;
    // Counted across businesses: one outlet in each of two is enough.
    return isOwn && facts.staffOutlets > 1;
  }
  // Two businesses will do, and so will two outlets in one.
  return facts.roleKey === 'owner' && (facts.businesses > 1 || facts.outlets > 1);
}

const useAccount = () => useFetched(getSession, [])?.user ?? null;

/**
 * Needs both: an account of the business side, and a person at the till whose role is owner.
 */
export function useIsMerchantOwnerSession(): boolean {
  const kind = useAccount()?.kind;
  const roleKey = useStaffSession()?.roleKey;
  return (kind === 'business_owner' || kind === 'business_admin') && roleKey === 'owner';
}

export function useCanSwitchWorkplace(): boolean {
  const user = useAccount();
  const accountUserId = useOwnIdHere(user);
  const staff = useStaffSession();
  const businesses = useMeAccess()?.tenants.length ?? 0;
  const outlets = useOutlets().length;
  const isStaffAccount = user?.kind === 'tenant_user';
  // Only a staff account is judged by this list, so other kinds don't ask for it. The dependency
  // starts the request once the kind is known.
  const workplaces = useFetched(() => isStaffAccount && fetchWorkplaces(), [isStaffAccount]) ?? [];
  // Outlets of a suspended business are no place to go, so they don't count.
  const open = workplaces.filter(({ suspended }) => !suspended);
  return canOfferWorkplaceSwitch({
    kind: user?.kind ?? null,
    roleKey: staff?.roleKey ?? null,
    businesses,
    outlets,
    accountUserId,
    staffUserId: staff?.staffId ?? null,
    staffOutlets: open.flatMap((workplace) => workplace.outlets).length,
  });
}
