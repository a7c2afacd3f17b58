import type { OtpChallenge } from '@meradin/wire/session/otp';
import type { Translate } from '../../i18n/translate';
import { formatWaNumber } from './waHandle';

/**
 * Where the code has gone, or what to do with the message. Whoever typed the number or the address sees it in full, to
 * find a wrong digit.
 */
export function codeLead(
  challenge: OtpChallenge | null,
  asking: boolean,
  t: Translate,
  typed: { phone?: string; email?: string } = {},
): string | undefined {
  if (!challenge) return asking ? t('otp.sending') : undefined;
  const from = typed.phone && unbroken(formatWaNumber(typed.phone));
  if (challenge.mode === 'reverse') return from ? t('otp.reverse.leadFrom', { from }) : t('otp.reverse.lead');
  const byEmail = challenge.channel === 'email';
  const to = (byEmail ? challenge.masked && typed.email : from) || challenge.masked;
  if (challenge.is_kept) return [to && t('otp.codeFor', { to }), t('otp.kept')].filter(Boolean).join(' ');
  // Whoever only knows a number doesn't learn the address that belongs to it.
  if (!to) return t('otp.sentToAccountEmail');
  // What went wrong stands below.
  if (challenge.delivery_failed) return t('otp.codeFor', { to });
  return t(byEmail ? 'otp.sentByEmail' : 'otp.sentByWhatsApp', { to });
}

/** No line ends within it: numbers are compared at a glance. */
const unbroken = (text: string) => text.replaceAll(' ', '\u00a0').replaceAll('-', '\u2011');
