import type { BillLine } from '@meradin/wire/bills/bills';
import { isOrderNotOpenMessage } from '../orderNotOpen';
import type { EntryFields, EntryOf, NewOutboxEntry, OutboxEntry, OutboxEntryKind } from './entry';

interface KindRules<Field extends string = string> {
  /** Moves money: watched for being stuck, and a shift isn't closed before it was sent. */
  money?: true;
  /** A promise to a customer, or cash that was counted: waits in the quarantine until a person decides. */
  kept?: true;
  /** The till writes it by itself beside what a person does: nobody counts it or waits for it. */
  silent?: true;
  /** Which field names the record that it changes. A later write about the same one never overtakes it. */
  about?: Field;
  /** Its request's body stands in the entry: without that, nothing can be made of it. */
  body?: true;
}

/** A new kind is one line here; without it nothing compiles. */
const kinds: {
  [Kind in OutboxEntryKind]: KindRules<keyof EntryFields[Kind] & string> &
    (EntryFields[Kind] extends { body: object } ? { body: true } : { body?: never });
} = {
  sale: { money: true, kept: true, body: true },
  openTab: { body: true },
  addLines: {},
  fireCourse: {},
  closeAndPay: { money: true, kept: true, body: true },
  createCustomer: { body: true },
  setTabGuestCount: {},
  setTabReductions: { body: true },
  attachTabCustomer: {},
  createDebt: { money: true },
  topUp: { money: true, kept: true, body: true },
  kitchenState: {},
  cancelSentLine: {},
  splitCancel: {},
  voidOrder: { money: true },
  refundOrder: { money: true },
  moveTable: {},
  orderAbsorb: {},
  partialPayment: { money: true },
  addOrderNote: {},
  areaOrder: { about: 'outletId' },
  redeemVoucher: {},
  openShift: { money: true, body: true },
  closeShift: { money: true, kept: true },
  tillMovement: { money: true },
  expense: { money: true },
  receiptPhoto: {},
  itemTempOut: { about: 'itemId' },
  setAvailabilitySchedule: { about: 'itemId' },
  createAvailabilityPeriod: { about: 'itemId', body: true },
  deleteAvailabilityPeriod: { about: 'periodId' },
  createBundleSlot: { about: 'itemId', body: true },
  patchBundleSlot: { about: 'slotId', body: true },
  deleteBundleSlot: { about: 'slotId' },
  createBundleSlotOption: { about: 'slotId', body: true },
  patchBundleSlotOption: { about: 'optionId', body: true },
  deleteBundleSlotOption: { about: 'optionId' },
  receiptLink: { silent: true },
  feedback: {},
  createStaff: { body: true },
  changeOwnPin: {},
  resetStaffPin: {},
  serviceStaffPut: { about: 'staffId', body: true },
  serviceStaffArchive: { about: 'staffId' },
  serviceStaffRestore: { about: 'staffId' },
  serviceStaffDay: { about: 'staffId' },
  serviceStaffDayClear: { about: 'staffId' },
  attendancePunch: { kept: true },
  titipanStatus: { about: 'orderId' },
  titipanCollect: { money: true, kept: true, about: 'orderId', body: true },
  titipanLinesReady: { about: 'orderId' },
  titipanPickup: { about: 'orderId' },
  serviceBookingCreate: { kept: true, body: true },
  serviceBookingStatus: { about: 'bookingId' },
  serviceBookingPay: { money: true, kept: true, about: 'bookingId' },
  memberCheckin: { kept: true },
  kelasEnrolment: { kept: true, body: true },
  kelasEnrolmentCancel: { kept: true },
  kelasAttendance: { kept: true },
  staffPayout: { money: true, kept: true },
  queueWrite: { about: 'entryId', body: true },
  reservationSeat: {},
  waitlistSeat: {},
  waitlistCall: {},
  cartCleared: { silent: true },
  rentalStart: { money: true, body: true },
  rentalEvent: { money: true, body: true },
  rentalStop: { money: true, body: true },
  rentalTicket: { money: true },
  rentalOvertime: { money: true },
  rentalOpenTableClose: { money: true, body: true },
  bookingArrive: { body: true },
  bookingUnseat: {},
};

// Optional, since a newer version may have stored kinds that this one doesn't know.
const rulesOf = (kind: OutboxEntryKind): KindRules | undefined => kinds[kind];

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
