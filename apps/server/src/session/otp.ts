/*
 * Hands out one-time codes, trades a right email code for a longer-lived proof, and tells what
 * became of a code. Work on codes happens in prepare, whose result reaches the handler as `ready`.
 * orderOf decides which contact a code is for and where it goes; issuing, checking and using up
 * are left to the shared code functions.
 */
import {
  EmailProof,
  OtpChallenge,
  OtpRequest,
  OtpStatus,
  OtpStatusQuery,
  OtpVerify,
} from '@meradin/wire/session/otp';
import type { OpenCall } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import { contactIn, holderOf, opensWith } from './accounts.ts';
import { type CodeOrder, checkCode, issueCode, issueKey, statusOf, useProof } from './codes.ts';
import { contactOf } from './contacts.ts';
import { codeForGate } from './signInGate.ts';

/** Long enough to fill in the rest of the sign-up. */
const EMAIL_PROOF_MINUTES = 60;

const SIGNING_IN = { anyone: 'Codes are how people sign in or up.' };

export const otpRoutes = resource('otp', (route) => {
  route.open.post(
    '/v1/auth/otp/request',
    {
      who: SIGNING_IN,
      body: OtpRequest,
      answer: OtpChallenge,
      prepare: async (call) => issueCode(call, orderOf(call)),
    },
    ({ ready }) => ready,
  );

  route.open.post(
    '/v1/auth/otp/verify',
    {
      who: SIGNING_IN,
      body: OtpVerify,
      answer: EmailProof,
      prepare: async (call) => {
        const { email, purpose, code } = call.body;
        return checkCode(call, { purpose, contact: contactOf('email', email) }, { otp_code: code });
      },
    },
    (call) => {
      const { body, ready: proof } = call;
      // Used up before the key is made, so a code that was spent in the meantime yields no key.
      useProof(call, proof);
      // The proof is spread last, so what was really proven wins over fields of the same name in
      // the body.
      return { email_proof: issueKey(call, { ...body, ...proof }, EMAIL_PROOF_MINUTES) };
    },
  );

  route.open.get(
    '/v1/auth/otp/status',
    { who: SIGNING_IN, query: OtpStatusQuery, answer: OtpStatus },
    (call) => ({
      status: statusOf(call, call.query.token, call.header('x-otp-holder-secret')),
    }),
  );
});

function orderOf(call: OpenCall & { body: OtpRequest }): CodeOrder {
  const { store, body } = call;
  const { purpose, phone, email, channel, gate_token, ...wishes } = body;
  // A gate token decides everything by itself, so a phone or email sent along with it isn't read
  // here.
  if (gate_token) return codeForGate(call, body);
  // Must come before the next line, which would otherwise accept an email address for a reset.
  if (purpose === 'reset' && !phone) refuse(422, 'phone_required');
  if (!phone) return { purpose, contact: contactOf('email', email ?? refuse(422, 'phone_required')), wishes };

  const contact = contactOf('phone', phone);
  if (purpose !== 'login' || channel !== 'email') return { purpose, contact, wishes };
  const account = holderOf(store, contact);
  // Null when nobody holds the number or their email may not open the account. The order is placed
  // all the same, so the answer doesn't tell whether the number is known.
  const deliverTo = account && opensWith(account, 'email') ? contactIn(account, 'email') : null;
  // The contact stays the phone number, though the code goes to the address. The purpose of its
  // own keeps such a code apart from one sent to the phone.
  return { purpose: 'login_by_email', contact, deliverTo, wishes };
}
