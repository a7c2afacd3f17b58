import { type CapabilityKey, effectiveCan, type RoleKey, roleCanWithPin } from '@meradin/domain';
import type { RolePermissions } from '@meradin/wire/rolePermissions';
import type { Translate } from '../i18n/translate';
import { CAN_ORDER } from './teamRoles';

export type CapabilityRow = Pick<RolePermissions['rows'][number], 'key' | 'roles'> & { pin_roles?: string[] };

export interface RoleCapabilities {
  held: CapabilityKey[];
  /** With a manager's PIN. */
  pin: CapabilityKey[];
}

/** What a role may do, as the business decided it or else by default. */
export function canCaps(role: string, rows: readonly CapabilityRow[] | null): RoleCapabilities {
  const decided = new Map((rows ?? []).map((row) => [row.key, row]));
  const held: CapabilityKey[] = [];
  const pin: CapabilityKey[] = [];
  for (const key of CAN_ORDER) {
    const row = decided.get(key);
    const holds = row ? row.roles[role] === true : effectiveCan(role as RoleKey, key);
    const asks = row ? row.pin_roles?.includes(role) : roleCanWithPin(role as RoleKey, key);
    if (holds) held.push(key);
    else if (asks) pin.push(key);
  }
  return { held, pin };
}

/** The same in one line. */
export function canLine(role: string, rows: readonly CapabilityRow[] | null, t: Translate, max = 5): string {
  if (role === 'owner' || role === 'admin' || role === 'kitchen') return t(`team.can.${role}`);
  const { held, pin } = canCaps(role, rows);
  const names = (keys: CapabilityKey[]) => keys.map((key) => t(`team.can.${key}`)).join(', ');
  const more = held.length > max ? ` ${t('team.can.moreTpl', { count: held.length - max })}` : '';
  const parts = [
    held.length > 0 && names(held.slice(0, max)) + more,
    pin.length > 0 && t('team.can.pinTpl', { caps: names(pin.slice(0, 2)) }),
  ].filter(Boolean);
  return parts.join(' · ') || t('team.can.none');
}
