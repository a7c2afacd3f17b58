/**
 * For which business a write was first tried. The outbox stamps its copy with it,
 * also when the till has been switched to another business before the try failed.
 */
const tenants = new Map<string, string>();
const KEPT = 256;

export function eventIdOf(body: string): string | null {
  if (!body.includes('client_event_id')) return null;
  try {
    const id = JSON.parse(body)?.client_event_id;
    return typeof id === 'string' && id ? id : null;
  } catch {
    return null;
  }
}

export function noteRequestTenant(body: string, tenantId: string | null | undefined): void {
  const id = tenantId ? eventIdOf(body) : null;
  if (!id || !tenantId) return;
  tenants.delete(id);
  tenants.set(id, tenantId);
  if (tenants.size > KEPT) tenants.delete(tenants.keys().next().value!);
}

export const requestTenantFor = (eventId: string): string | null => tenants.get(eventId) ?? null;
