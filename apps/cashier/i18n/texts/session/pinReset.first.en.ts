/*
 * English texts for making a new PIN with a code sent by WhatsApp, falling back on the account
 * password when no code can come.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './pinReset.first.id';

/**
 * phoneUnproven is in double quotes because it contains straight apostrophes. The curly ones
 * elsewhere don't end a single-quoted string.
 */
export const texts: SameKeys<typeof id> = {
  'pinReset.title': 'Make a new PIN',
  'pinReset.save': 'Save new PIN',
  'pinReset.usePassword': 'Use the account password',
  'pinReset.err.noPhone': 'This account has no WhatsApp number yet. Use the account password.',
  'pinReset.err.phoneUnproven':
    "This account's WhatsApp number isn't verified yet. Use the account password.",
  'pinReset.err.waUnavailable': 'No code can go by WhatsApp right now. Use the account password.',
  'pinReset.err.rateLimited': 'Too many codes were asked for. Wait a moment, then try again.',
  'pinReset.err.invalidCode': 'That code is wrong or no longer valid.',
  'pinReset.err.onlineOnly': 'The PIN hasn’t changed yet. Check the connection and try again.',
  'changePin.forgot.noSession': 'Sign in with your account again first; then you can change the PIN.',
  'otp.reverse.alreadyUsed': 'This message was used already. Ask for a new one.',
};
