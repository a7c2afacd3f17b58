import type { OutboxEntry, OutboxEntryKind } from './entry';

interface KindRules {
  /** Moves money: watched for being stuck, and a shift isn't closed before it was sent. */
  money?: true;
  /** A promise to a customer, or cash that was counted: waits in the quarantine until a person decides. */
  kept?: true;
  /** The till writes it by itself beside what a person does: nobody counts it or waits for it. */
  silent?: true;
}

/** A new kind is one line here; without it nothing compiles. */
const kinds: Record<OutboxEntryKind, KindRules> = {
  sale: { money: true, kept: true },
  openTab: {},
  addLines: {},
  fireCourse: {},
  closeAndPay: { money: true, kept: true },
  createCustomer: {},
  setTabGuestCount: {},
  attachTabCustomer: {},
  createDebt: { money: true },
  kitchenState: {},
  cancelSentLine: {},
  splitCancel: {},
  voidOrder: { money: true },
  refundOrder: { money: true },
  moveTable: {},
  orderAbsorb: {},
  partialPayment: { money: true },
  addOrderNote: {},
  redeemVoucher: {},
  openShift: { money: true },
  closeShift: { money: true, kept: true },
  tillMovement: { money: true },
  expense: { money: true },
  receiptPhoto: {},
  itemTempOut: {},
  setAvailabilitySchedule: {},
  createAvailabilityPeriod: {},
  deleteAvailabilityPeriod: {},
  createBundleSlot: {},
  patchBundleSlot: {},
  deleteBundleSlot: {},
  createBundleSlotOption: {},
  patchBundleSlotOption: {},
  deleteBundleSlotOption: {},
  receiptLink: { silent: true },
  feedback: {},
  createStaff: {},
  changeOwnPin: {},
  resetStaffPin: {},
  serviceStaffPut: {},
  serviceStaffArchive: {},
  serviceStaffRestore: {},
  serviceStaffDay: {},
  serviceStaffDayClear: {},
  attendancePunch: { kept: true },
  titipanStatus: {},
  titipanCollect: { money: true },
  titipanLinesReady: {},
  titipanPickup: {},
  serviceBookingCreate: {},
  serviceBookingStatus: {},
  memberCheckin: { kept: true },
  kelasEnrolment: { kept: true },
  kelasEnrolmentCancel: { kept: true },
  kelasAttendance: { kept: true },
  queueWrite: {},
  waitlistCall: {},
  cartCleared: { silent: true },
  rentalStart: { money: true },
  rentalEvent: { money: true },
  rentalStop: { money: true },
  rentalTicket: { money: true },
  rentalOpenTableClose: { money: true },
  bookingArrive: {},
  bookingUnseat: {},
};

// Optional, since a newer version may have stored kinds that this one doesn't know.
const rulesOf = (kind: OutboxEntryKind): KindRules | undefined => kinds[kind];

export const movesMoney = ({ kind }: Pick<OutboxEntry, 'kind'>) => rulesOf(kind)?.money === true;

export const isSilent = ({ kind }: Pick<OutboxEntry, 'kind'>) => rulesOf(kind)?.silent === true;

export const isDeviceRevokedEntry = ({ lastError }: Pick<OutboxEntry, 'lastError'>) =>
  lastError?.includes('device_revoked') ?? false;

export const isBookingRecord = (entry: OutboxEntry) =>
  entry.kind === 'serviceBookingCreate' ||
  entry.kind === 'serviceBookingStatus' ||
  (entry.kind === 'openTab' && Boolean(entry.body.booking));

/** Whether a refused write may be forgotten after a while. */
export function agesOutOfQuarantine(entry: OutboxEntry): boolean {
  const rules = rulesOf(entry.kind);
  if (!rules || rules.kept || entry.notaNumber) return false;
  if (isBookingRecord(entry) || isDeviceRevokedEntry(entry)) return false;
  if (entry.kind === 'openTab') return !entry.body.titipan;
  return !(entry.kind === 'addLines' && entry.lines.some((line) => line.paket_use));
}
