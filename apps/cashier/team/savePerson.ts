import type { Role, UserChange } from '@meradin/wire/team/users';
import type { Leaving } from '../api/team/leavingWith';
import { archiveStaff, patchStaff } from '../api/team/staffWrites';
import { changeMemberRole, removeMember } from '../api/team/teamMembers';
import { clearPinCache } from '../session/pinCache';
import { readContact } from './newPerson';
import { contactRequired } from './teamRoles';
import type { TeamPerson } from './teamView';

/** What can be changed about someone, as it is typed. */
export interface PersonDraft {
  name: string;
  role: string;
  outletIds: readonly string[];
  contact: string;
}

export const draftOf = ({ name, role, outletIds, phoneE164, email }: TeamPerson): PersonDraft => ({
  name,
  role,
  outletIds,
  contact: phoneE164 || email,
});

/** Null while the draft can't be saved; empty when it changes nothing. */
export function changeIn(person: TeamPerson, draft: PersonDraft, outletCount: number): UserChange | null {
  const before = draftOf(person);
  const contact = readContact(draft.contact);
  const isUnreachable = person.kind === 'staff' && contactRequired(draft.role) && draft.contact.trim() === '';
  if (contact === null || (isUnreachable && draft.role !== before.role)) return null;
  const name = draft.name.trim();
  if (name === '') return null;
  const hasMoved = [...draft.outletIds].sort().join() !== [...before.outletIds].sort().join();
  if (hasMoved && outletCount > 1 && draft.outletIds.length === 0) return null;
  // The field holds one of the two, so only that one may change or go.
  const typed = contact.phoneE164 ?? contact.email ?? '';
  const emptied = person.phoneE164 ? { phone_e164: '' } : { email: '' };
  return {
    ...(name !== before.name && { display_name: name }),
    ...(draft.role !== before.role && { role: draft.role as Role }),
    ...(hasMoved && { outlet_ids: [...draft.outletIds] }),
    ...(typed !== before.contact && {
      ...(typed === '' && emptied),
      ...(contact.phoneE164 && { phone_e164: contact.phoneE164 }),
      ...(contact.email && { email: contact.email }),
    }),
  };
}

export async function savePerson(person: TeamPerson, businessId: string, change: UserChange): Promise<void> {
  if (person.kind === 'staff') return patchStaff(person.id, change);
  // Everyone may put their own name right.
  if (change.display_name) await patchStaff(person.id, { display_name: change.display_name });
  if (!change.role) return;
  await changeMemberRole(businessId, person.membershipId ?? '', change.role === 'owner' ? 'owner' : 'admin');
}

/** They leave the team, and no PIN that a device remembers lets them in again. */
export async function letPersonLeave(
  person: TeamPerson,
  businessId: string,
  leaving: Leaving,
): Promise<void> {
  if (person.kind === 'staff') await archiveStaff(person.id, leaving);
  else await removeMember(businessId, person.membershipId ?? '', leaving);
  await clearPinCache(person.id);
}
