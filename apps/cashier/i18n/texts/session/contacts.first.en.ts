/*
 * English reminders to verify a phone number or email before codes and news can go there.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './contacts.first.id';

/**
 * The phone and email titles share one bodyTpl, so its sentence has to read well with either in
 * {value}.
 */
export const texts: SameKeys<typeof id> = {
  'account.ids.later.phone': 'Verify it first, so that codes and news can go to this number.',
  'account.ids.later.email': 'Verify it first, so that codes and news can go to this address.',
  'account.ids.noWhatsApp': 'This server sends no WhatsApp messages, so numbers can’t be verified yet.',
  'account.ids.remind.phone': 'Verify your phone number',
  'account.ids.remind.email': 'Verify your email',
  'account.ids.remind.bodyTpl': 'So that {value} still lets you in when you forget your password.',
};
