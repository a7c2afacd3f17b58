/*
 * Checks, for three sets of sending channels, that the buttons, the hint and the reminder for an
 * unproven phone agree with one another.
 */
import type { Channel } from '@meradin/wire/session/otp';
import { expect, test } from 'vitest';
import { identifierRowActions, unprovenHintKey, verifyLaterRows } from './identifierActions';

/**
 * An empty time means unproven, so only the phone is left to verify.
 */
const account = {
  email: 'sri@kedai.test',
  phone: '+628123456789',
  email_verified_at: 'then',
  phone_verified_at: '',
  has_password: true,
};

// An empty list still allows codes; only a list without WhatsApp, such as ['email'], rules the
// phone out.
test.each<[Channel[], boolean, string]>([
  [[], true, 'account.ids.later.phone'],
  [['email'], false, 'account.ids.noWhatsApp'],
  [['whatsapp', 'email'], true, 'account.ids.later.phone'],
])('a server that sends by %j has an owner prove their number: %s', (sendsBy, isAsked, hint) => {
  expect(identifierRowActions(account, 'phone', sendsBy)).toEqual({ verify: isAsked, change: isAsked });
  expect(unprovenHintKey(account, 'phone', sendsBy)).toBe(hint);
  expect(verifyLaterRows(account, sendsBy)).toHaveLength(isAsked ? 1 : 0);
  expect(identifierRowActions(account, 'email', sendsBy)).toEqual({ verify: false, change: true });
});
