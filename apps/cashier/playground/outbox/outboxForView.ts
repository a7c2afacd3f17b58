/*
 * Makes a copy of an outbox entry in which personal and secret values are replaced, going by the
 * names of their keys. redact walks down through objects and lists; where isHidden says yes for a
 * key, blank takes over for all that lies below it. In a debug build the entry is shown as it is,
 * unless the caller says otherwise.
 */
import type { OutboxEntry } from '../../api/outbox/queue/entry';
import { isDebugBuild } from '../../shell/debugOffline';

export const REDACTED = '[redacted]';

const listed = (words: string) => new Set(words.split(' '));
const SECRET = listed('pin pins password passcode otp secret token tokens');
const PERSONAL = listed(
  'phone phones msisdn whatsapp email emails address alamat note notes catatan nik npwp ktp recipient plate nopol dob birthday',
);
/** "item_name" is nobody's. */
const THINGS = listed(
  'snapshot item items product variant modifier option slot bundle category station outlet table unit package paket service method period kelas class template tier plan group area course',
);
const PERSONAL_KEYS = listed('ref_label refLabel date_of_birth dateOfBirth');
/** Whatever people type, and codes that are worth money. */
const TYPED_KEYS = listed('body reason message text code');

/**
 * Splits camel case and snake case alike: "customerPhone" and "customer_phone" both give customer
 * and phone. Whole words are compared, so "pin" isn't found in "shipping".
 */
const wordsOf = (key: string) =>
  key
    .replace(/([a-z0-9])([A-Z])/g, '$1_$2')
    .toLowerCase()
    .split(/[^a-z0-9]+/)
    .filter(Boolean);

function isPersonal(key: string, words: string[]): boolean {
  if (PERSONAL_KEYS.has(key)) return true;
  // An ID names nobody by itself, so "customer_id" stays readable. Secrets are looked for before
  // this, which is why "token_id" is hidden all the same.
  if (/^ids?$/.test(words.at(-1) ?? '')) return false;
  if (words.some((word) => PERSONAL.has(word) || word.startsWith('birth'))) return true;
  // "customerName" is hidden; "item_name" stays, because item is among the things.
  return words.some((word) => /^names?$/.test(word)) && !words.some((word) => THINGS.has(word));
}

function isHidden(key: string, value: unknown): boolean {
  // That a PIN is missing, or that there is one, helps to find a fault and gives nothing away.
  if (value === null || value === undefined || typeof value === 'boolean') return false;
  // Only as text: a "body" that is an object is walked through field by field instead.
  if (typeof value === 'string' && TYPED_KEYS.has(key)) return true;
  const words = wordsOf(key);
  return words.some((word) => SECRET.has(word)) || isPersonal(key, words);
}

const isRecord = (value: unknown): value is object => typeof value === 'object' && value !== null;

function mapped(value: object, change: (key: string, value: unknown) => unknown): unknown {
  // Elements have no key of their own. The empty one matches no list, so objects in a list are
  // judged by their own keys.
  if (Array.isArray(value)) return value.map((each) => change('', each));
  return Object.fromEntries(Object.entries(value).map(([key, each]) => [key, change(key, each)]));
}

const redact = (value: unknown): unknown =>
  isRecord(value) ? mapped(value, (key, each) => (isHidden(key, each) ? blank(each) : redact(each))) : value;

/** Its form stays, nothing of what it says. */
function blank(value: unknown): unknown {
  if (value === null || value === undefined) return value;
  return isRecord(value) ? mapped(value, (_key, each) => blank(each)) : REDACTED;
}

/** What whoever helps a shop may read of a write that waits there. */
export const outboxForView = (entry: OutboxEntry, showsAll = isDebugBuild()): unknown =>
  showsAll ? entry : redact(entry);
