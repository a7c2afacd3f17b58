import type { DrainOutcome } from './outcome';
import type { DrainSteps } from './step';
import { drainAddLines } from './steps/addLines';
import { drainCloseAndPay } from './steps/closeAndPay';
import { drainFireCourse } from './steps/fireCourse';
import { drainOpenTab } from './steps/openTab';
import { drainSale } from './steps/sale';

/** For kinds whose step is still missing: they wait in the queue. */
const notSentYet = async (): Promise<DrainOutcome> => ({ outcome: 'transient', error: 'not sent yet' });

/** How each kind of write is sent. A new kind is one line here; without it nothing compiles. */
export const drainSteps: DrainSteps = {
  // Sales and open bills
  sale: drainSale,
  openTab: drainOpenTab,
  addLines: drainAddLines,
  fireCourse: drainFireCourse,
  closeAndPay: drainCloseAndPay,

  // Changes of orders, customers and debts
  createCustomer: notSentYet,
  setTabGuestCount: notSentYet,
  attachTabCustomer: notSentYet,
  createDebt: notSentYet,
  kitchenState: notSentYet,
  cancelSentLine: notSentYet,
  splitCancel: notSentYet,
  voidOrder: notSentYet,
  refundOrder: notSentYet,
  moveTable: notSentYet,
  orderAbsorb: notSentYet,
  partialPayment: notSentYet,
  addOrderNote: notSentYet,
  redeemVoucher: notSentYet,

  // Shifts, money in and out of the drawer
  openShift: notSentYet,
  closeShift: notSentYet,
  tillMovement: notSentYet,
  expense: notSentYet,

  // Availability and bundles
  itemTempOut: notSentYet,
  setAvailabilitySchedule: notSentYet,
  createAvailabilityPeriod: notSentYet,
  deleteAvailabilityPeriod: notSentYet,
  createBundleSlot: notSentYet,
  patchBundleSlot: notSentYet,
  deleteBundleSlot: notSentYet,
  createBundleSlotOption: notSentYet,
  patchBundleSlotOption: notSentYet,
  deleteBundleSlotOption: notSentYet,

  // Links, feedback, people
  receiptLink: notSentYet,
  feedback: notSentYet,
  createStaff: notSentYet,
  changeOwnPin: notSentYet,
  resetStaffPin: notSentYet,
  serviceStaffPut: notSentYet,
  serviceStaffArchive: notSentYet,
  serviceStaffRestore: notSentYet,
  serviceStaffDay: notSentYet,
  serviceStaffDayClear: notSentYet,

  // Promises to customers
  titipanStatus: notSentYet,
  titipanCollect: notSentYet,
  titipanLinesReady: notSentYet,
  titipanPickup: notSentYet,
  serviceBookingCreate: notSentYet,
  serviceBookingStatus: notSentYet,
  memberCheckin: notSentYet,
  kelasEnrolment: notSentYet,
  kelasEnrolmentCancel: notSentYet,
  kelasAttendance: notSentYet,
  queueWrite: notSentYet,
  waitlistCall: notSentYet,
  cartCleared: notSentYet,

  // Rentals and reservations
  rentalStart: notSentYet,
  rentalEvent: notSentYet,
  rentalStop: notSentYet,
  rentalTicket: notSentYet,
  rentalOpenTableClose: notSentYet,
  bookingArrive: notSentYet,
  bookingUnseat: notSentYet,
};

/** Runs before each drain. */
export const repairParkedReceiptLinks = async () => {};
