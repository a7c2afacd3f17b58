import type { OtpChallenge } from '@meradin/wire/session/otp';
import type { Translate } from '../../i18n/translate';

/** Where the code has gone, or what to do with the message. */
export function codeLead(challenge: OtpChallenge | null, asking: boolean, t: Translate): string | undefined {
  if (!challenge) return asking ? t('otp.sending') : undefined;
  if (challenge.mode === 'reverse') return t('otp.reverse.lead');
  // Whoever only knows a number doesn't learn the address that belongs to it.
  if (!challenge.masked) return t('otp.sentToAccountEmail');
  return t(challenge.channel === 'email' ? 'otp.sentByEmail' : 'otp.sentByWhatsApp', {
    to: challenge.masked,
  });
}
