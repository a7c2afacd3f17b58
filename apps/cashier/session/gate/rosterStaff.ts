/*
 * Turns a staff record from the server or from the PIN cache into the same RosterStaff, so the
 * gate can show either. Both ways go through face, which derives the initials from the name and
 * the tone from a seed.
 */
import type { StaffMember } from '../../api/team/staff';
import type { CachedStaff } from '../pinCache';
import { type StaffRoleLabel, staffRoleFromCached, staffRoleFromServer } from '../staffRoles';

/**
 * toneOf picks by place, so reordering or adding tones changes people's colours.
 */
export const ROSTER_TONES = ['merah', 'navy', 'gold', 'success'] as const;
export type RosterTone = (typeof ROSTER_TONES)[number];

/** Someone who can be chosen at the gate. */
export interface RosterStaff {
  id: string;
  userId: string;
  name: string;
  role: StaffRoleLabel;
  initials: string;
  tone: RosterTone;
}

export function projectServerStaff(member: StaffMember): RosterStaff {
  const { id, email = '' } = member;
  // An empty display name gives way to the email, and a missing email to an empty name.
  const name = member.displayName || email;
  return { ...face(id, name, id || email), role: staffRoleFromServer(member.role) };
}

export const projectCachedStaff = (known: CachedStaff): RosterStaff => ({
  ...face(known.staffId, known.staffName || known.staffId, known.staffId),
  role: staffRoleFromCached(known.staffRole, known.staffRoleKey),
});

const face = (id: string, name: string, seed: string) => ({
  id,
  userId: id,
  name,
  initials: staffInitials(name),
  tone: toneOf(seed),
});

/**
 * "Kasir Satu Pagi" gives "KS", the third word being ignored, and "Pelayan" gives "PE".
 */
export function staffInitials(name: string): string {
  const [first = '', second] = name.trim().split(/\s+/);
  const letters = second ? [...first].slice(0, 1).concat([...second].slice(0, 1)) : [...name].slice(0, 2);
  return letters.join('').toUpperCase();
}

/**
 * The same seed gives the same tone on every device: "ab" sums to 97 + 98 = 195, and 195 % 4 = 3
 * picks 'success'.
 */
function toneOf(seed: string): RosterTone {
  let sum = 0;
  for (let i = 0; i < seed.length; i++) sum += seed.charCodeAt(i);
  return ROSTER_TONES[sum % ROSTER_TONES.length]!;
}
