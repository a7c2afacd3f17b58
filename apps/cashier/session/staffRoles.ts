import { type RoleKey, roleFromServer } from '@meradin/domain/access/roles';
import type { Translate } from '../i18n/translate';

/** A role as sessions and receipts keep it. Screens show the text of `staffRoleLabelKey`. */
export type StaffRoleLabel =
  'Pemilik' | 'Manajer' | 'Kasir' | 'Pelayan' | 'Dapur' | 'Barista' | 'Akunting' | 'BelumDiatur';

const SERVER_ROLES = new Map<string, StaffRoleLabel>([
  ['owner', 'Pemilik'],
  // An administrator stands at the till as the owner.
  ['admin', 'Pemilik'],
  ['manager', 'Manajer'],
  ['cashier', 'Kasir'],
  ['waiter', 'Pelayan'],
  ['kitchen', 'Dapur'],
  ['barista', 'Barista'],
  ['accountant', 'Akunting'],
]);

/** How roles stand in records that older versions kept. */
const CACHED_LABELS = new Map<string, StaffRoleLabel>([
  ...SERVER_ROLES,
  ...[...SERVER_ROLES.values()].map((label): [string, StaffRoleLabel] => [label, label]),
  ['Pramusaji', 'Pelayan'],
  ['dapur', 'Dapur'],
  ['Akuntan', 'Akunting'],
]);

const SERVER_ROLE_OF = new Map(
  [...SERVER_ROLES].filter(([role]) => role !== 'admin').map(([role, label]) => [label, role]),
);

export const staffRoleFromServer = (role: string): StaffRoleLabel => SERVER_ROLES.get(role) ?? 'BelumDiatur';

/** The role key wins when it is known. */
export function staffRoleFromCached(label: string, roleKey?: string): StaffRoleLabel {
  const known = staffRoleFromServer(roleKey ?? '');
  return known === 'BelumDiatur' ? (CACHED_LABELS.get(label) ?? known) : known;
}

/** A label that is not known gives no rights. */
export const roleFromLabel = (label: string): RoleKey =>
  roleFromServer(SERVER_ROLE_OF.get(staffRoleFromCached(label)) ?? '');

/** The key of the text that a screen shows for it. */
export const staffRoleLabelKey = (label: StaffRoleLabel): string =>
  label === 'Akunting' ? 'role.akunting' : `staffRole.${label.charAt(0).toLowerCase()}${label.slice(1)}`;

/** What a screen calls the role of whoever works the till. */
export const sessionRoleLabel = (session: { role: string; roleKey: RoleKey }, t: Translate): string =>
  t(staffRoleLabelKey(staffRoleFromCached(session.role, session.roleKey)));
