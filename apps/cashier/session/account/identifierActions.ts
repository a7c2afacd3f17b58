import type { RoleKey } from '@meradin/domain/access/roles';
import type { AccountKind } from '@meradin/wire/session/auth';
import type { IdentifierKind } from '@meradin/wire/session/identifiers';
import type { IdentifierStatus } from '@meradin/wire/session/me';
import type { Channel } from '@meradin/wire/session/otp';
import type { AccountIdentifiers } from '../../api/session/accountIdentifiersCache';

export const identifierOf = (account: AccountIdentifiers, channel: IdentifierKind) => ({
  value: account[channel],
  isVerified: account[channel] !== '' && account[`${channel}_verified_at`] !== '',
});

/** A number can't, where only e-mails go out. Where nothing does, the codes lie in the server's inbox. */
const canGetCode = (sendsBy: readonly Channel[], channel: IdentifierKind): boolean =>
  channel === 'email' || sendsBy.length === 0 || sendsBy.includes('whatsapp');

/** A new one needs the password, or whoever holds the device could take the account over. */
export function identifierRowActions(
  account: AccountIdentifiers,
  channel: IdentifierKind,
  sendsBy: readonly Channel[],
) {
  const { value, isVerified } = identifierOf(account, channel);
  const isPossible = canGetCode(sendsBy, channel);
  return { verify: isPossible && value !== '' && !isVerified, change: isPossible && account.has_password };
}

/** The one to verify next; null when nothing waits for it. */
export const identifierPrimaryVerify = (
  account: AccountIdentifiers,
  sendsBy: readonly Channel[],
): IdentifierKind | null =>
  (['email', 'phone'] as const).find((channel) => identifierRowActions(account, channel, sendsBy).verify) ??
  null;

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
export const verifyLaterRows = (
  account: AccountIdentifiers | null,
  sendsBy: readonly Channel[],
): VerifyLaterRow[] =>
  (['phone', 'email'] as const).flatMap((channel) => {
    const status =
      account && canGetCode(sendsBy, channel) ? identifierStatusOf(account, channel) : 'verified';
    return status === 'verified' ? [] : [{ channel, action: status === 'none' ? 'add' : 'verify' }];
  });

/** Only whoever owns the business and works at the till as its owner. */
export const canShowVerifyLater = (kind: AccountKind | undefined, roleKey: RoleKey | null): boolean =>
  (kind === 'business_owner' || kind === 'business_admin') && roleKey === 'owner';

/** Why somebody should verify it, or why nobody can. */
export function unprovenHintKey(
  account: AccountIdentifiers,
  channel: IdentifierKind,
  sendsBy: readonly Channel[],
): string | undefined {
  if (identifierStatusOf(account, channel) === 'verified') return undefined;
  if (!canGetCode(sendsBy, channel)) return 'account.ids.noWhatsApp';
  return identifierOf(account, channel).value ? `account.ids.later.${channel}` : undefined;
}
