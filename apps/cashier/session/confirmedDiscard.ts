/** The business whose unsent work the person who is signing in has agreed to drop. Counts for that sign-in only. */
let confirmed: string | null = null;

export function setConfirmedDiscard(tenantId: string | null): void {
  confirmed = tenantId;
}

export function takeConfirmedDiscard(): string | null {
  const taken = confirmed;
  confirmed = null;
  return taken;
}
