export interface PairingFailureCopy {
  title: string;
  body: string;
  /** The server's own word, for a refusal that has no text. */
  code?: string;
}

/** The program was built without its server's address. */
export const API_UNSET = 'api_unset';

const KNOWN: Partial<Record<string, string>> = {
  device_revoked: 'revoked',
  no_outlet: 'noOutlet',
  outlet_not_accessible: 'outletNotAccessible',
  // Somebody who has left the team, on their own phone, and an account that works nowhere any more.
  user_archived: 'outletNotAccessible',
  tenant_required: 'outletNotAccessible',
};

/** Keys of the texts that say why the till has no outlet yet. */
export function pairingFailureCopy(code: string | null): PairingFailureCopy {
  if (code === API_UNSET) return { title: 'login.error.apiUnset', body: 'pairing.apiUnset.body' };
  const outOfReach = code === null || code === 'network' || /^http_5\d\d$/.test(code);
  const reason = outOfReach ? 'offlineRequired' : KNOWN[code];
  if (reason) return { title: `pairing.${reason}.title`, body: `pairing.${reason}.body` };
  return { title: 'pairing.rejected.title', body: 'pairing.rejected.bodyTpl', code: code ?? '' };
}
