import type { IdentifierKind } from '@meradin/wire/session/identifiers';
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
