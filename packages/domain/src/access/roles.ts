/** The roles of a business, the most trusted first. */
export const ROLES = ['owner', 'admin', 'manager', 'accountant', 'cashier', 'waiter', 'kitchen'] as const;

export type Role = (typeof ROLES)[number];

/** A staff member's role as the permission rules know it; the empty text is no role and may do nothing. */
export type RoleKey = Role | '';

/**
 * The role key of a role the server names. An administrator stands at the till as the owner, and whoever makes the
 * drinks works with the kitchen.
 */
export function roleFromServer(role: string): RoleKey {
  if (role === 'admin') return 'owner';
  if (role === 'barista') return 'kitchen';
  return ROLES.find((known) => known === role) ?? '';
}

const ELEVATED: readonly string[] = ['manager', 'accountant'];

/** Among the staff, those who see or change more than the till does. */
export const isElevatedStaffRole = (role: string): boolean => ELEVATED.includes(role);

/** Whoever may not give a role changes nobody who has it. */
export const ownerOnlyForActor = (mayAssignRoles: boolean, role: string): boolean =>
  !mayAssignRoles && isElevatedStaffRole(role);
