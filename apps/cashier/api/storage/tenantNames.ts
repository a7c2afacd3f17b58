import { getStringSync, setStringSync } from './fastStorage';
import { TENANT_NAMES_KEY } from './keys';

const MOST_NAMES = 32;
type TenantName = [id: string, name: string];

/** Lets the till name a business that it can't ask about, such as the owner of writes that wait. */
export function rememberTenantNames(tenants: readonly { id?: string; display_name?: string }[]) {
  const given = tenants.map(({ id, display_name }) => [id, display_name]).filter(isTenantName);
  if (given.length === 0) return;
  const ids = new Set(given.map(([id]) => id));
  const names = [...given, ...stored().filter(([id]) => !ids.has(id))].slice(0, MOST_NAMES);
  try {
    setStringSync(TENANT_NAMES_KEY, JSON.stringify(names));
  } catch {
    // The next sign-in brings them again.
  }
}

export function lastKnownTenantName(id: string | null | undefined): string {
  return stored().find(([known]) => known === id)?.[1] ?? '';
}

function stored(): TenantName[] {
  try {
    const names: unknown = JSON.parse(getStringSync(TENANT_NAMES_KEY) ?? '[]');
    return Array.isArray(names) ? names.filter(isTenantName) : [];
  } catch {
    return [];
  }
}

function isTenantName(pair: unknown): pair is TenantName {
  return Array.isArray(pair) && pair.length === 2 && pair.every((text) => typeof text === 'string' && text);
}
