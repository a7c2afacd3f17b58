/*
 * Checks the pure functions that read and write phone numbers, addresses and links around signing
 * in and up. Each table pairs what somebody types or opens with the exact result, without a server
 * or a rendered screen. The last table runs `codeLead` through the real translations, so changing
 * those texts can fail it too.
 */
import type { OtpChallenge } from '@meradin/wire/session/otp';
import { expect, test } from 'vitest';
import { translate } from '../../i18n/translate';
import { codeLead } from './codeLead';
import { loginIdentifierOf } from './loginIdentifier';
import { searchWithoutSignupLink, signupLinkFromSearch } from './signupLink';
import { signupPhoneE164, signupPhoneProblem } from './signupPhone';
import { formatWaNumber, parseWaHandle } from './waHandle';

test.each([
  [' 0812-3456-7890 ', { kind: 'phone', phone: '+6281234567890' }],
  ['6281234567890', { kind: 'phone', phone: '+6281234567890' }],
  ['0065 9123 4567', { kind: 'phone', phone: '+6591234567' }],
  ['81234567890', { kind: 'phone', phone: '+6281234567890' }],
  ['0812@kedai.test', { kind: 'email', email: '0812@kedai.test' }],
  ['  ', null],
])('signs in with "%s"', (typed, identifier) => {
  expect(loginIdentifierOf(typed)).toEqual(identifier);
});

// Number and problem exclude each other: a refused number comes back as an empty string. A zero
// typed after +62 is dropped as well.
test.each([
  ['0812 3456 78', '+62812345678', null],
  ['+62 0812345678', '+62812345678', null],
  ['+65 9123 4567', '+6591234567', null],
  ['0712345678', '', 'invalid_phone'],
  ['08123456', '', 'invalid_phone'],
  ['91234567', '', 'phone_needs_country'],
  ['81234', '', 'invalid_phone'],
  ['---', '', 'phone_required'],
])('signs up with "%s"', (typed, phone, problem) => {
  expect([signupPhoneE164(typed), signupPhoneProblem(typed)]).toEqual([phone, problem]);
});

// An unknown language gives null but keeps the contact. A `lang` alone makes no link, yet it is
// still taken out of the query.
test.each([
  ['?daftar=%2B62812345678&lang=ZH&x=1', { contact: '+62812345678', lang: '中' }, '?x=1'],
  ['?daftar=a%40kedai.test&lang=de', { contact: 'a@kedai.test', lang: null }, ''],
  ['?lang=en', null, ''],
])('reads the link %s', (query, link, rest) => {
  expect([signupLinkFromSearch(query), searchWithoutSignupLink(query)]).toEqual([link, rest]);
});

// The lone "%" of "100%" has to survive, though `decodeURIComponent` would throw on it. The last
// host merely begins like the real one and must not be read.
test.each([
  [
    'https://wa.me/6281234567890?text=Halo%20Meradin%2C%20kode%3A%20AB',
    '+62 812-3456-7890',
    'Halo Meradin, kode: AB',
  ],
  ['https://api.whatsapp.com/send?phone=%2B6591234567&text=Halo+100%', '+6591234567', 'Halo 100%'],
  ['https://wa.me.kedai.test/6281234567890?text=Halo', undefined, undefined],
])('reads the message in %s', (link, number, text) => {
  const message = parseWaHandle(link);
  expect([message && formatWaNumber(message.number), message?.text]).toEqual([number ?? null, text]);
});

const sent: OtpChallenge = { mode: 'send', channel: 'email', masked: 'a•••@kedai.test', expires_at: '' };
const typed = { email: 'ani@kedai.test' };

// With an empty `masked`, the text must not name any address, and says only that the code went to
// the account's email.
test.each([
  [sent, typed, 'Kode 6 angka dikirim ke ani@kedai.test.'],
  [
    { ...sent, masked: '' },
    { phone: '+62812345678' },
    'Kode 6 angka dikirim ke email akun dengan nomor ini.',
  ],
  [{ ...sent, delivery_failed: true }, typed, 'Kode 6 angka untuk ani@kedai.test.'],
  [{ ...sent, is_kept: true }, typed, /^Kode 6 angka untuk ani@kedai.test. Server ini belum mengirim pesan/],
  [{ ...sent, masked: '', is_kept: true }, { phone: '+62812345678' }, /^Server ini belum mengirim pesan/],
])('says where the code %o is', (challenge, order, text) => {
  // `toMatch` finds a string anywhere in the text, so only the patterns with "^" prove how it
  // begins.
  expect(codeLead(challenge, false, (key, values) => translate(key, 'ID', values), order)).toMatch(text);
});
