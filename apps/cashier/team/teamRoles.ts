import type { CapabilityKey } from '@meradin/domain/access/matrix';
import { isElevatedStaffRole } from '@meradin/domain/access/roles';
import type { Translate } from '../i18n/translate';
import { staffRoleFromServer, staffRoleLabelKey } from '../session/staffRoles';

/** Belong to the business account itself, and come in by an invitation. */
export const BUSINESS_ROLES = ['owner', 'admin'] as const;
export const COUNTER_ROLES = ['cashier', 'waiter', 'kitchen'] as const;
export const OFFICE_ROLES = ['manager', 'accountant'] as const;
export const STAFF_ROLE_ORDER = [...COUNTER_ROLES, ...OFFICE_ROLES] as const;

export const isBusinessRole = (role: string) => BUSINESS_ROLES.some((known) => known === role);

/** Who sees more than the till does has to be reachable. */
export const contactRequired = (role: string) => isBusinessRole(role) || isElevatedStaffRole(role);

/** What tells the roles apart, in the order in which it is named. */
export const CAN_ORDER: readonly CapabilityKey[] = [
  'sales.order.create',
  'sales.payment.take',
  'sales.discount.manual',
  'sales.void.open',
  'sale.refund',
  'shift.close',
  'menu.item.edit',
  'inventory.adjust',
  'staff.manage',
  'report.sales.view',
  'report.accounting.view',
  'tax.efaktur.manage',
];

/** At the till an administrator counts as the owner; among the team the two differ. */
export const roleName = (role: string, t: Translate): string =>
  role === 'admin' ? t('team.role.admin') : t(staffRoleLabelKey(staffRoleFromServer(role)));
