/*
 * English prompts for changing a PIN: show who you are, type the new PIN twice, then learn whether
 * it works now or waits for internet.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './account.first.id';

/**
 * doneQueued belongs with offlineNote. Until there is a connection the old PIN stays the valid
 * one, so the queued wording must not say that the new one works.
 */
export const texts: SameKeys<typeof id> = {
  'pinEntry.step': 'Step {n} of {total}',
  'pinEntry.current': 'Your current PIN',
  'pinEntry.currentHint': 'The 4 digits that open your till',
  'pinEntry.new': 'New PIN',
  'pinEntry.newHint': '4 digits. Avoid 1234 or a birthday',
  'pinEntry.confirm': 'New PIN again',
  'pinEntry.confirmHint': 'The same 4 digits once more',
  'pinEntry.confirmMismatch': 'They were not the same. Enter the new PIN again.',
  'pinEntry.sameAsCurrent': 'That is your current PIN. Choose another.',
  'changePin.password': 'Account password',
  'changePin.passwordHint': 'So we know it is you',
  'changePin.passwordLabel': 'Password',
  'changePin.done': 'Your new PIN works now',
  'changePin.doneQueued': 'Your new PIN is noted',
  'changePin.offlineNote': 'It works once there is internet. Until then use the old one.',
};
