import { randomBytes, randomInt } from 'node:crypto';
import { contactLocale } from '@meradin/domain/contact/contactLocale';
import { waMeLink } from '@meradin/domain/contact/waMeLink';
import { Time } from '@meradin/wire/fields';
import type { CodeProof, CodeWishes, OtpChallenge, OtpStatus } from '@meradin/wire/session/otp';
import Type from 'typebox';
import type { AttemptLimit } from '../core/attempts.ts';
import type { Call, OpenCall } from '../core/call.ts';
import { Refusal, refuse } from '../core/refusal.ts';
import type { Sender } from '../core/sender.ts';
import type { Store } from '../core/store/store.ts';
import { type RowOf, serverTable } from '../core/store/table.ts';
import { type Contact, channelOf, masked, type Proven } from './contacts.ts';
import { phoneOf } from './phone.ts';

const MINUTES = 10;
const MAX_WRONG_TRIES = 5;
const PER_CONTACT: AttemptLimit = { burst: 5, burstSeconds: 600, daily: 20 };
/** Of all codes and links: whoever asks for more uses up what a mailbox may send in a day. */
export const PER_ADDRESS: AttemptLimit = { burst: 50, burstSeconds: 600, daily: 100 };
/** Without letters and digits that look alike. */
const WORD_LETTERS = 'ABCDEFGHJKMNPQRSTUVWXYZ23456789';

/** Codes on their way, each for one purpose and one number or address. */
const codes = serverTable(
  'codes',
  Type.Object({
    /** The hash of the token. */
    id: Type.String(),
    purpose: Type.String(),
    /** The number or address that it proves. */
    contact: Type.String(),
    /** Of the digits that were sent, or of the word that has to come back from the number. */
    code_hash: Type.String(),
    /** 'word': the person writes to us. 'key': something proven earlier, or a link that only they have. */
    kind: Type.Enum(['digits', 'word', 'key']),
    secret_hash: Type.Union([Type.String(), Type.Null()]),
    status: Type.Enum(['pending', 'verified', 'consumed', 'wrong_sender']),
    wrong_tries: Type.Integer(),
    expires_at: Time,
    /** It went to the contact itself. Else somebody may have read it in the inbox. */
    was_sent: Type.Optional(Type.Boolean()),
  }),
  { indexes: [['purpose', 'contact'], ['code_hash']] },
);
type Code = RowOf<typeof codes>;

export interface Purpose {
  /** A code proves nothing for any other purpose. */
  purpose: string;
  contact: Contact;
}

export interface CodeOrder extends Purpose {
  wishes: CodeWishes;
  /** Where it goes, if not to the contact itself; null sends nothing and doesn't let it show. */
  deliverTo?: Contact | null;
  /** Where else it could go, for whoever has shown the password and may know. */
  receivers?: Contact[];
}

const TEXTS = {
  id: (code: string) =>
    `Kode Meradin Anda ${code}. Berlaku ${MINUTES} menit. Jangan berikan kepada siapa pun.`,
  en: (code: string) =>
    `Your Meradin code is ${code}. It works for ${MINUTES} minutes. Share it with nobody.`,
  zh: (code: string) => `您的 Meradin 验证码是 ${code}，${MINUTES} 分钟内有效。请勿告诉任何人。`,
};
const WORD_TEXTS = {
  id: (word: string) => `Halo Meradin, ini nomor saya. Kode: ${word}`,
  en: (word: string) => `Hello Meradin, this is my number. Code: ${word}`,
  zh: (word: string) => `你好 Meradin，这是我的号码。代码：${word}`,
};

/** Starts the proof of a number or an address. Call it in `prepare`. */
export async function issueCode(call: Call & { store: Store }, order: CodeOrder): Promise<OtpChallenge> {
  const { store, sender, hasher, settings, now } = call;
  const { purpose, contact, wishes, deliverTo = contact, receivers } = order;
  const channel = deliverTo ? channelOf(deliverTo) : 'email';
  if (channel === 'whatsapp' && sender.whatsApp === 'down') {
    refuse(422, 'wa_unavailable', { password_login: true });
  }
  // Never taken back: each code is a message that someone gets, and five more tries at a guess.
  call.countAttempt(`codes for ${call.address}`, PER_ADDRESS);
  call.countAttempt(`codes to ${contact.value}`, PER_CONTACT);
  for (const old of store.server.list(codes)) if (old.expires_at <= now) store.server.remove(codes, old.id);

  const isReverse = channel === 'whatsapp' && sender.whatsApp === 'reverse';
  const token = newKey();
  const secret = isReverse && wishes.holds_secret ? newKey() : undefined;
  const code = isReverse ? newWord() : `${randomInt(1_000_000)}`.padStart(6, '0');
  if (!isReverse) {
    const earlier = store.server.list(codes, { purpose, contact: contact.value, kind: 'digits' });
    for (const { id, status } of earlier) if (status === 'pending') store.server.remove(codes, id);
  }
  const { expires_at } = store.server.insert(codes, {
    id: hasher.findable(token),
    purpose,
    contact: contact.value,
    kind: isReverse ? 'word' : 'digits',
    code_hash: isReverse ? hasher.findable(code) : digitsHash(call, purpose, contact, code),
    secret_hash: secret && hasher.findable(secret),
    status: 'pending',
    wrong_tries: 0,
    expires_at: minutesAfter(now, MINUTES),
    was_sent: !sender.keeps,
  });

  const locale = contactLocale(wishes.locale ?? null);
  // The address of an account is nobody's business who only knows its number.
  const mayKnow = deliverTo && (deliverTo === contact || receivers);
  const challenge = {
    channel,
    masked: mayKnow ? masked(deliverTo) : '',
    expires_at,
    ...(receivers && { channels: receivers.map(channelOf) }),
  };
  if (isReverse) {
    const wa_url = waMeLink(sender.number, WORD_TEXTS[locale](code))!;
    return { ...challenge, mode: 'reverse', token, wa_url, ...(secret && { holder_secret: secret }) };
  }
  const sending = deliverTo && delivers(sender, deliverTo, TEXTS[locale](code));
  // How long it takes, and whether it arrives, would tell who has an account.
  const hasFailed = mayKnow && !(await sending);
  return {
    ...challenge,
    mode: 'send',
    ...(hasFailed && { delivery_failed: true }),
    ...(sender.keeps && { is_kept: true }),
    ...(settings.showCodes && deliverTo && { dev_code: code }),
  };
}

/** Sends a text; false when it couldn't be delivered. */
export async function delivers(
  sender: Sender,
  contact: Contact,
  text: string,
  timeoutMs?: number,
): Promise<boolean> {
  try {
    await sender.send({ channel: channelOf(contact), to: contact.value, text, timeoutMs });
    return true;
  } catch {
    return false;
  }
}

/** Something looked at and found right, which `useProof` still has to take. */
export interface Proof extends Proven {
  codeId: string;
}

/** A long secret that proves a contact by itself, for links and for steps that come later. */
export function issueKey(
  { store, hasher, now }: OpenCall,
  { purpose, contact, wasSent }: Purpose & Proven,
  minutes: number,
): string {
  const key = newKey();
  store.server.insert(codes, {
    id: hasher.findable(key),
    purpose,
    contact: contact.value,
    kind: 'key',
    code_hash: '',
    status: 'verified',
    wrong_tries: 0,
    expires_at: minutesAfter(now, minutes),
    was_sent: wasSent,
  });
  return key;
}

/** Undefined for a key that doesn't count, or no longer. */
export function proofOfKey(
  { store, hasher, now }: OpenCall,
  purpose: string,
  key: string,
): Proof | undefined {
  const code = store.server.find(codes, hasher.findable(key));
  if (code?.kind !== 'key' || code.purpose !== purpose) return undefined;
  if (code.status !== 'verified' || code.expires_at <= now) return undefined;
  const kind = code.contact.startsWith('+') ? 'phone' : 'email';
  return { codeId: code.id, contact: { kind, value: code.contact }, wasSent: code.was_sent === true };
}

/**
 * Looks at a typed code or at the token of a message that came in, and refuses what doesn't prove the contact.
 * Call it in `prepare`, where wrong tries count, and `useProof` in the handler, so that a refusal wastes no code.
 */
export function checkCode(
  call: Call & { store: Store },
  { purpose, contact }: Purpose,
  { otp_code, otp_token }: CodeProof,
): Proof {
  const { store, hasher, now } = call;
  if (otp_token) {
    const [token = '', secret] = otp_token.split('.');
    const code = store.server.find(codes, hasher.findable(token));
    const isTheirs =
      code?.kind === 'word' &&
      code.purpose === purpose &&
      code.contact === contact.value &&
      (code.secret_hash === null || code.secret_hash === hasher.findable(secret ?? ''));
    if (!isTheirs) refuse(401, 'invalid_otp');
    return { contact, codeId: usable(code, now), wasSent: code.was_sent === true };
  }
  const code = store.server.first(
    codes,
    { purpose, contact: contact.value, kind: 'digits' },
    { order: '-expires_at' },
  );
  if (!otp_code || !code || code.wrong_tries >= MAX_WRONG_TRIES) refuse(401, 'invalid_otp');
  if (code.code_hash !== digitsHash(call, purpose, contact, otp_code.trim())) {
    store.server.update(codes, code.id, { wrong_tries: code.wrong_tries + 1 });
    refuse(401, 'invalid_otp');
  }
  // Typed digits are the proof themselves; nothing else has to come in.
  const status = code.status === 'pending' ? 'verified' : code.status;
  return { contact, codeId: usable({ ...code, status }, now), wasSent: code.was_sent === true };
}

function usable({ id, status, expires_at }: Code, now: string): string {
  if (status === 'consumed') refuse(401, 'otp_consumed');
  if (expires_at <= now) refuse(401, 'otp_expired');
  if (status !== 'verified') refuse(401, 'not_verified');
  return id;
}

/** The same where nobody is signed in, and nobody needs to know why a code doesn't count. */
export function checkCodeOfStranger(...about: Parameters<typeof checkCode>): Proof {
  try {
    return checkCode(...about);
  } catch (error) {
    throw error instanceof Refusal ? new Refusal(401, 'invalid_otp') : error;
  }
}

/** A code counts once. */
export function useProof({ store }: { store: Store }, { codeId }: Proof): void {
  const code = store.server.find(codes, codeId);
  if (!code || code.status === 'consumed') refuse(401, 'otp_consumed');
  store.server.update(codes, codeId, { status: 'consumed' });
}

/** A message came in. Finds out whose number it proves. */
export function receiveMessage(
  { store, hasher, now }: OpenCall,
  { from, text }: { from: string; text: string },
): 'verified' | 'wrong_sender' | 'unknown' {
  for (const word of text.match(/[A-Z0-9]{8}/g) ?? []) {
    const code = store.server.first(codes, { code_hash: hasher.findable(word), kind: 'word' });
    if (!code || code.expires_at <= now || !['pending', 'wrong_sender'].includes(code.status)) continue;
    const status = phoneOf(from) === code.contact ? 'verified' : 'wrong_sender';
    store.server.update(codes, code.id, { status });
    return status;
  }
  return 'unknown';
}

/** How far a token is. Whoever doesn't hold its secret learns nothing. */
export function statusOf({ store, hasher, now }: OpenCall, token: string, secret = ''): OtpStatus['status'] {
  const code = store.server.find(codes, hasher.findable(token));
  if (!code || (code.secret_hash !== null && code.secret_hash !== hasher.findable(secret))) return 'expired';
  return code.expires_at <= now && code.status !== 'consumed' ? 'expired' : code.status;
}

/** Long enough that nobody guesses it. */
export const newKey = (): string => randomBytes(24).toString('base64url');

export const minutesAfter = (time: string, minutes: number): string =>
  new Date(Date.parse(time) + minutes * 60_000).toISOString();

const newWord = () => Array.from({ length: 8 }, () => WORD_LETTERS[randomInt(WORD_LETTERS.length)]).join('');

// With what it is for, so that equal digits never look alike in the data file.
const digitsHash = ({ hasher }: Call, purpose: string, { value }: Contact, code: string) =>
  hasher.findable(`${purpose} ${value} ${code}`);
