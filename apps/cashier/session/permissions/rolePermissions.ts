import type { CapabilityKey } from '@meradin/domain/access/matrix';
import type { CapMode } from '@meradin/domain/access/permissions';
import type { Role } from '@meradin/domain/access/roles';
import type { RolePermissionChanges, RolePermissions } from '@meradin/wire/team/rolePermissions';
import { useSyncExternalStore } from 'react';
import { createFileCache } from '../../api/cache/fileCache';
import { apiFetch, apiSend } from '../../api/http/client';

/** Who holds what as things stand: the business's decisions, and the defaults for the rest. */
export type EffectiveMatrix = Partial<Record<Role, Partial<Record<CapabilityKey, boolean>>>>;

/** What the business has decided itself. */
export type ModalSettings = Partial<
  Record<CapabilityKey, { configured: boolean; modes: Partial<Record<Role, CapMode>> }>
>;

const PATH = '/v1/role-permissions';

const cache = createFileCache<RolePermissions>({
  name: 'role-permissions',
  field: 'permissions',
  isPayload: (value): value is RolePermissions => Array.isArray((value as RolePermissions | null)?.rows),
});

/** The device's copy at once, then the server's. Never fails: what is known stays. */
export async function hydrateRolePermissions(): Promise<void> {
  await cache.load();
  await cache.refresh(() => apiFetch<RolePermissions>(PATH));
}

export async function patchRolePermissions(changes: RolePermissionChanges['changes']): Promise<void> {
  const decided = await apiSend<RolePermissions>('PATCH', PATH, { changes });
  await cache.save(decided);
}

const getRolePermissions = (): RolePermissions | null => cache.peek() ?? null;
export const useRolePermissions = (): RolePermissions | null =>
  useSyncExternalStore(cache.subscribe, getRolePermissions);

/** One for each answer of the server: every control that is drawn asks it. */
const matrices = new WeakMap<RolePermissions, EffectiveMatrix>();

function matrixOf(permissions: RolePermissions | null): EffectiveMatrix | null {
  if (!permissions) return null;
  const known = matrices.get(permissions);
  if (known) return known;
  const matrix: Record<string, Record<string, boolean>> = {};
  for (const { key, roles } of permissions.rows) {
    for (const [role, holds] of Object.entries(roles)) {
      matrix[role] ??= {};
      matrix[role][key] = holds;
    }
  }
  matrices.set(permissions, matrix);
  return matrix;
}

export const getEffectiveMatrix = () => matrixOf(getRolePermissions());
export const useEffectiveMatrix = () => matrixOf(useRolePermissions());

export const getModalSettings = (): ModalSettings | null => getRolePermissions()?.modes ?? null;
export const useModalSettings = (): ModalSettings | null => useRolePermissions()?.modes ?? null;
