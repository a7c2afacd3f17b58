import type { RoleKey } from '@meradin/domain/access/roles';
import type { AccountKind } from '@meradin/wire/session/auth';
import type { IdentifierKind } from '@meradin/wire/session/identifiers';
import type { IdentifierStatus } from '@meradin/wire/session/me';
import type { AccountIdentifiers } from '../../api/session/accountIdentifiersCache';

export const identifierOf = (account: AccountIdentifiers, channel: IdentifierKind) => ({
  value: account[channel],
  isVerified: account[channel] !== '' && account[`${channel}_verified_at`] !== '',
});

/** A new one needs the password, or whoever holds the device could take the account over. */
export function identifierRowActions(account: AccountIdentifiers, channel: IdentifierKind) {
  const { value, isVerified } = identifierOf(account, channel);
  return { verify: value !== '' && !isVerified, change: account.has_password };
}

/** The one to verify next; null when nothing waits for it. */
export const identifierPrimaryVerify = (account: AccountIdentifiers): IdentifierKind | null =>
  (['email', 'phone'] as const).find((channel) => identifierRowActions(account, channel).verify) ?? null;

export const identifierStatusOf = (
  account: AccountIdentifiers,
  channel: IdentifierKind,
): IdentifierStatus => {
  const { value, isVerified } = identifierOf(account, channel);
  return !value ? 'none' : isVerified ? 'verified' : 'unverified';
};

export interface VerifyLaterRow {
  channel: IdentifierKind;
  action: 'verify' | 'add';
}

/** What an account has left for later, the number first. */
export const verifyLaterRows = (account: AccountIdentifiers | null): VerifyLaterRow[] =>
  (['phone', 'email'] as const).flatMap((channel) => {
    const status = account ? identifierStatusOf(account, channel) : 'verified';
    return status === 'verified' ? [] : [{ channel, action: status === 'none' ? 'add' : 'verify' }];
  });

/** Only whoever owns the business and works at the till as its owner. */
export const canShowVerifyLater = (kind: AccountKind | undefined, roleKey: RoleKey | null): boolean =>
  (kind === 'business_owner' || kind === 'business_admin') && roleKey === 'owner';

/**
 * What an unproven contact can't do yet. A number never signs anybody in before that; an address does, until the
 * number is proven: then the server sends nothing there any more.
 */
export function unprovenHintKey(account: AccountIdentifiers, channel: IdentifierKind): string | undefined {
  if (identifierStatusOf(account, channel) !== 'unverified') return undefined;
  if (channel === 'phone') return 'account.ids.later.phone';
  return identifierOf(account, 'phone').isVerified ? 'account.ids.later.email' : undefined;
}
