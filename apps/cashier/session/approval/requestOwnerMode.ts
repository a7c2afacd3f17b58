/** Whether the owner can be asked from afar, and if not, why. */
export function requestOwnerMode(ask: {
  approvalKind?: string | null;
  online: boolean;
  busy: boolean;
}): 'hidden' | 'offline' | 'busy' | 'ready' {
  if (!ask.approvalKind) return 'hidden';
  if (!ask.online) return 'offline';
  return ask.busy ? 'busy' : 'ready';
}
