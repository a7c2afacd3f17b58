import type { CapabilityKey } from '@meradin/domain/access/matrix';
import { effectiveCan, roleCanWithPin } from '@meradin/domain/access/permissions';
import type { RoleKey } from '@meradin/domain/access/roles';
import type { RolePermissions } from '@meradin/wire/team/rolePermissions';
import type { Translate } from '../i18n/translate';
import { CAN_ORDER, isBusinessRole } from './teamRoles';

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

/** The same in words: what they do alone, then what they do with a manager's PIN. */
export function canText(role: string, rows: readonly CapabilityRow[] | null, t: Translate): string {
  const known = role === 'barista' ? 'kitchen' : role;
  if (isBusinessRole(known) || known === 'kitchen') return t(`team.can.${known}`);
  const { held, pin } = canCaps(known, rows);
  const names = (keys: CapabilityKey[]) => keys.map((key) => t(`team.can.${key}`)).join(', ');
  const parts = [
    held.length > 0 && t('team.can.heldTpl', { caps: names(held) }),
    pin.length > 0 && t('team.can.pinTpl', { caps: names(pin) }),
  ].filter(Boolean);
  return parts.join('\n') || t('team.can.none');
}
