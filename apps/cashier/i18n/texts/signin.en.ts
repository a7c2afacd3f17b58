/*
 * English wording for the sign-in screen: the password form, the ways to get a code by WhatsApp or
 * email, and the messages for a failed attempt. The table is typed from the Indonesian one, which
 * is imported as a type and so adds nothing at run time.
 */
import type { SameKeys } from '../dictionaries';
import type { texts as id } from './signin.id';

/**
 * Waiting time has three wordings because rateLimited has a fixed plural: 5 gives "in 5 minutes",
 * while 1 needs rateLimitedOne, and rateLimitedSoon names no number. invalidCreds does not say
 * which entry was wrong.
 */
export const texts: SameKeys<typeof id> = {
  'login.title': 'Sign in to Meradin',
  'login.lead': 'Use your business account.',
  'login.identifier': 'Phone number or email',
  'login.password': 'Password',
  'login.forgot': 'Forgot your password?',
  'login.submit': 'Sign in',
  'login.or': 'or',
  'login.codeByWhatsApp': 'Send a code to WhatsApp',
  'login.codeByEmail': 'Send a code by email',
  'login.noAccount': 'No account yet?',
  'login.register': 'Sign up',
  'signup.password.showA11y': 'Show password',
  'signup.password.hideA11y': 'Hide password',

  'login.error.identifier': 'Enter the phone number or email of your account first.',
  'login.error.password': 'Enter your password, or sign in with a code.',
  'login.error.invalidCreds': 'Wrong phone number, email or password.',
  'login.error.serviceAdminBlocked': 'This account is blocked. Please contact Meradin support.',
  'login.error.network': 'The server can’t be reached. Check the internet and try again.',
  'login.error.apiUnset': 'This app doesn’t know its server’s address yet.',
  'login.error.gateExpired': 'Time ran out. Please sign in once more.',
  'login.error.unknown': 'That didn’t work. Try again in a moment.',
  'login.error.rateLimitedSoon': 'Too many tries. Try again in a moment.',
  'login.error.rateLimitedOne': 'Too many tries. Try again in 1 minute.',
  'login.error.rateLimited': 'Too many tries. Try again in {n} minutes.',
};
