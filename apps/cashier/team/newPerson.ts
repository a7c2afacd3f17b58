import { PIN_LENGTH } from '@meradin/domain/access/pinLength';
import { ownerOnlyForActor } from '@meradin/domain/access/roles';
import type { Role } from '@meradin/wire/team/users';
import { secureRandomString } from '../platform/random';
import { emailValid, readPhone } from '../session/signin/readPhone';
import { contactRequired, isBusinessRole, STAFF_ROLE_ORDER } from './teamRoles';
import type { TeamView, TeamViewer } from './teamView';

/** What is typed about someone before they belong to the team. */
export interface NewPerson {
  name: string;
  role: Role;
  /** A phone number or an email address. */
  contact: string;
  outletIds: readonly string[];
  pin: string;
  /** Whether they are whoever has this name in the team already; null until somebody says so. */
  isNamesake: boolean | null;
}

/** Who works here already and may be the one who is invited: they would be two people from then on. */
export function namesakeOf({ name, role }: NewPerson, { people }: Pick<TeamView, 'people'>) {
  const typed = name.trim().toLowerCase();
  return isBusinessRole(role)
    ? people.find((one) => one.kind === 'staff' && one.name.trim().toLowerCase() === typed)
    : undefined;
}

/** With a PIN already, so that the fastest way needs no invention. */
export const blankPerson = (outletIds: readonly string[]): NewPerson => ({
  name: '',
  role: 'cashier',
  contact: '',
  outletIds,
  pin: randomPin(),
  isNamesake: null,
});

export const randomPin = () => secureRandomString(PIN_LENGTH, '0123456789');

/** The roles that someone may give to others. */
export function rolesToGive(viewer: TeamViewer): Role[] {
  const staff = STAFF_ROLE_ORDER.filter((role) => !ownerOnlyForActor(viewer.businessRole !== '', role));
  return [
    ...staff,
    ...(viewer.canInviteAdmin ? (['admin'] as const) : []),
    ...(viewer.canInviteOwner ? (['owner'] as const) : []),
  ];
}

/** How the server takes a contact; null for what is neither a number nor an address. */
export function readContact(typed: string): { email?: string; phoneE164?: string } | null {
  if (typed.trim() === '') return {};
  if (typed.includes('@')) return emailValid(typed) ? { email: typed.trim().toLowerCase() } : null;
  const phone = readPhone(typed);
  return phone?.valid ? { phoneE164: phone.e164 } : null;
}

/** Only asked for where the role needs it: what was typed before another role was chosen doesn't count. */
export const contactOf = ({ role, contact }: NewPerson) =>
  contactRequired(role) ? readContact(contact) : {};

/** Whether all is there but the PIN, which people of the business account choose themselves. */
export function isDescribed(person: NewPerson, outletCount: number): boolean {
  const { name, role, outletIds } = person;
  const contact = contactOf(person);
  const isReachable = contact !== null && (!contactRequired(role) || Object.keys(contact).length > 0);
  const hasPlace = isBusinessRole(role) || outletCount < 2 || outletIds.length > 0;
  return name.trim() !== '' && isReachable && hasPlace;
}
