import type { BillLine } from '@meradin/wire/bills/bills';
import { billWrites } from '../../bills/writes';
import { bookingWrites } from '../../booking/writes';
import { catalogWrites } from '../../catalog/writes';
import { classWrites } from '../../classes/writes';
import { customerWrites } from '../../customers/writes';
import { deviceWrites } from '../../device/writes';
import { hrWrites } from '../../hr/writes';
import type { WriteMethod } from '../../http/request';
import { kitchenWrites } from '../../kitchen/writes';
import { membershipWrites } from '../../membership/writes';
import { paymentWrites } from '../../payment/writes';
import { rentalWrites } from '../../rental/writes';
import { serviceWrites } from '../../service/writes';
import { shiftWrites } from '../../shift/writes';
import { tableWrites } from '../../tables/writes';
import { teamWrites } from '../../team/writes';
import { titipanWrites } from '../../titipan/writes';
import { transactionWrites } from '../../transactions/writes';
import { isOrderNotOpenMessage } from '../orderNotOpen';
import type { EntryFields, EntryOf, NewOutboxEntry, OutboxEntry, OutboxEntryKind } from './entry';
import type { KindRules, WriteKinds, WriteRequest } from './kind';

/** Each kind of write that can wait, as its subject has it. */
export const kinds: WriteKinds<EntryFields> = {
  ...billWrites,
  ...bookingWrites,
  ...catalogWrites,
  ...classWrites,
  ...customerWrites,
  ...deviceWrites,
  ...hrWrites,
  ...kitchenWrites,
  ...membershipWrites,
  ...paymentWrites,
  ...rentalWrites,
  ...serviceWrites,
  ...shiftWrites,
  ...tableWrites,
  ...teamWrites,
  ...titipanWrites,
  ...transactionWrites,
};

/** What any kind may say of itself. */
type AnyKind = KindRules & {
  body?: true;
  request: ((entry: NewOutboxEntry) => WriteRequest) | null;
  needs?: (entry: NewOutboxEntry) => Record<string, string | null | undefined>;
};

// Optional, since a newer version may have stored kinds that this one doesn't know.
export const rulesOf = (kind: OutboxEntryKind) => kinds[kind] as AnyKind | undefined;

/** By which the server gets a write, now or out of the queue. */
export function requestOf(entry: NewOutboxEntry): WriteRequest & { method: WriteMethod } {
  const request = rulesOf(entry.kind)?.request;
  if (!request) throw new Error(`outbox: ${entry.kind} has no request`);
  return { method: 'POST', ...request(entry) };
}

export const movesMoney = (entry: Pick<OutboxEntry, 'kind'>) =>
  rulesOf(entry.kind)?.money === true || isPaidBooking(entry);

/** Most appointments are written down without a down payment; one that has it is money in the drawer. */
const isPaidBooking = (entry: Pick<OutboxEntry, 'kind'>) =>
  entry.kind === 'serviceBookingCreate' && Boolean((entry as EntryOf<'serviceBookingCreate'>).body?.payment);

export const isSilent = ({ kind }: Pick<OutboxEntry, 'kind'>) => rulesOf(kind)?.silent === true;

/** Whether a stored entry still has what its kind can't be read without. */
export const isWhole = (entry: OutboxEntry): boolean =>
  !rulesOf(entry.kind)?.body || typeof (entry as { body?: unknown }).body === 'object';

/** The id of the record that an entry is about, for kinds whose order matters. */
export function subjectOf(entry: NewOutboxEntry): string | null {
  if (entry.kind === 'serviceBookingCreate') return entry.body.id;
  // Without the appointment, the server would ask for what was paid ahead once more.
  if (entry.kind === 'sale') return entry.body.booking_id ?? null;
  const about = rulesOf(entry.kind)?.about;
  return about ? (entry as unknown as Record<string, string>)[about]! : null;
}

export const isDeviceRevokedEntry = ({ lastError }: Pick<OutboxEntry, 'lastError'>) =>
  lastError?.includes('device_revoked') ?? false;

type Refused = Pick<OutboxEntry, 'kind' | 'lastError'>;

/** What older servers say about money for something that another till has been paid for, too, instead of booking it. */
const PAID_TWICE: Partial<Record<OutboxEntryKind, string>> = {
  closeAndPay: 'order_already_closed',
  titipanCollect: 'titipan_already_collected_paid',
};

/** The guest has paid here, and the same bill at another till as well. */
export function isPaidTwice({ kind, lastError = '' }: Refused): boolean {
  const code = PAID_TWICE[kind];
  return code !== undefined && lastError.includes(code);
}

/** Somebody has decided otherwise since, or the guests have. */
export const isOvertaken = ({ lastError = '' }: Pick<OutboxEntry, 'lastError'>) =>
  /\b(newer_word|bill_went_on)\b/.test(lastError);

/** It was for a bill or a shift that is over: no later try can change that. */
export function isTooLate(entry: Refused): boolean {
  const { kind, lastError = '' } = entry;
  if (isPaidTwice(entry) || isOvertaken(entry)) return true;
  // A voided or joined bill leaves the rest of its payment to a person.
  if (kind === 'closeAndPay') return false;
  if (kind === 'tillMovement') return lastError.includes('shift_already_closed');
  return isOrderNotOpenMessage(lastError);
}

/** The bill was finished without this money. */
export const isPaidTooLate = (entry: Refused) => entry.kind === 'partialPayment' && isTooLate(entry);

export const isBookingRecord = ({ kind }: Pick<OutboxEntry, 'kind'>) =>
  kind === 'serviceBookingCreate' || kind === 'serviceBookingStatus' || kind === 'serviceBookingPay';

/** A customer has had something that their package pays. An old entry may have lost its lines. */
const usesPackage = (lines: readonly Pick<BillLine, 'paket_use'>[] = []) =>
  lines.some((line) => line.paket_use);

/** Whether a refused write may be forgotten after a while. */
export function agesOutOfQuarantine(entry: OutboxEntry): boolean {
  const rules = rulesOf(entry.kind);
  if (!rules || rules.kept || entry.notaNumber) return false;
  if (isBookingRecord(entry) || isDeviceRevokedEntry(entry)) return false;
  // Somebody's goods lie on the shelf, and a paper says so.
  if (entry.kind === 'openTab') return !entry.body.titipan && !usesPackage(entry.body.lines);
  return !(entry.kind === 'addLines' && usesPackage(entry.lines));
}
