import type { StaffMember } from '../../api/team/staff';
import type { AccountMe } from '../types';

type Roster = readonly Pick<StaffMember, 'id' | 'archivedAt'>[];

/** What is known as the till starts under an owner's account. */
export interface OwnerBootInput {
  /** Null when it is not known. */
  roster: Roster | null | undefined;
  ownerUserId: string;
  locked?: boolean;
  /** Undefined when it can't be told. */
  pinSet?: boolean;
  askPinOnce?: boolean;
  offline?: boolean;
  ownerPinCached?: boolean;
  idleExpired?: boolean;
}

export const storedSessionBoot = ({ hasSession, locked }: { hasSession: boolean; locked: boolean }) =>
  hasSession && !locked ? 'in' : 'pin';

export const hasOtherOperators = (roster: Roster | null | undefined, ownerUserId: string): boolean =>
  roster?.some(({ id, archivedAt }) => !archivedAt && id !== ownerUserId) ?? false;

/** Only an owner who works alone comes in without a PIN, and only while nobody else could be holding the device. */
export function decideOwnerBoot(input: OwnerBootInput): 'picker' | 'createPin' | 'direct' {
  const { roster, ownerUserId, pinSet, offline, ownerPinCached } = input;
  if (hasOtherOperators(roster, ownerUserId) || input.locked) return 'picker';
  if (pinSet === false) return 'createPin';
  if (roster === null || pinSet !== true) return 'picker';
  if (input.askPinOnce === true && !offline && !ownerPinCached) return 'picker';
  // Without a connection and without a known PIN, asking for one would keep the owner out.
  const canAsk = !offline || ownerPinCached;
  return input.idleExpired && canAsk ? 'picker' : 'direct';
}

/** Whether nothing but the one question after an account's sign-in stands before the till. */
export const pinAskIsSkippable = (input: OwnerBootInput): boolean =>
  input.askPinOnce === true &&
  decideOwnerBoot(input) === 'picker' &&
  decideOwnerBoot({ ...input, askPinOnce: false }) === 'direct';

/** A colleague on the known list settles the matter without the server. */
export const ownerBootRosterSource = (
  cached: Roster | null | undefined,
  ownerUserId: string,
  mayUseNetwork: boolean,
): 'cached' | 'network' => (mayUseNetwork && !hasOtherOperators(cached, ownerUserId) ? 'network' : 'cached');

/** An owner who came in without a PIN hands over when the business has got colleagues meanwhile. */
export const decideOnShiftOpen = (shift: {
  ownerDirect?: boolean;
  roster: Roster | null;
  ownerUserId: string;
}): 'picker' | 'proceed' =>
  shift.ownerDirect && hasOtherOperators(shift.roster, shift.ownerUserId) ? 'picker' : 'proceed';

export function roleKeyFromMe({
  resolved_role: role,
}: Pick<AccountMe, 'resolved_role'>): 'owner' | 'manager' | null {
  if (role === 'business_owner' || role === 'admin') return 'owner';
  return role === 'manager' ? 'manager' : null;
}
