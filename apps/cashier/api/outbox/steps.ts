import type { DrainOutcome } from './outcome';
import type { DrainSteps } from './step';
import { drainAddLines } from './steps/addLines';
import {
  drainAddOrderNote,
  drainAttachTabCustomer,
  drainMoveTable,
  drainOrderAbsorb,
  drainSetTabGuestCount,
} from './steps/billChanges';
import {
  drainCreateBundleSlot,
  drainCreateBundleSlotOption,
  drainDeleteBundleSlot,
  drainDeleteBundleSlotOption,
  drainPatchBundleSlot,
  drainPatchBundleSlotOption,
} from './steps/bundleSlots';
import { drainCloseAndPay } from './steps/closeAndPay';
import { drainCloseShift } from './steps/closeShift';
import { drainCreateCustomer, drainCreateDebt } from './steps/customers';
import { drainExpense, drainTillMovement } from './steps/drawer';
import { drainFireCourse } from './steps/fireCourse';
import {
  drainCreateAvailabilityPeriod,
  drainDeleteAvailabilityPeriod,
  drainItemTempOut,
  drainSetAvailabilitySchedule,
} from './steps/itemAvailability';
import { drainCancelSentLine, drainKitchenState, drainSplitCancel } from './steps/lineCancels';
import { drainOpenShift } from './steps/openShift';
import { drainOpenTab } from './steps/openTab';
import { drainPartialPayment } from './steps/partialPayment';
import { drainRedeemVoucher } from './steps/redeemVoucher';
import { drainRefundOrder, drainVoidOrder } from './steps/reversals';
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
  createCustomer: drainCreateCustomer,
  setTabGuestCount: drainSetTabGuestCount,
  attachTabCustomer: drainAttachTabCustomer,
  createDebt: drainCreateDebt,
  kitchenState: drainKitchenState,
  cancelSentLine: drainCancelSentLine,
  splitCancel: drainSplitCancel,
  voidOrder: drainVoidOrder,
  refundOrder: drainRefundOrder,
  moveTable: drainMoveTable,
  orderAbsorb: drainOrderAbsorb,
  partialPayment: drainPartialPayment,
  addOrderNote: drainAddOrderNote,
  redeemVoucher: drainRedeemVoucher,

  // Shifts, money in and out of the drawer
  openShift: drainOpenShift,
  closeShift: drainCloseShift,
  tillMovement: drainTillMovement,
  expense: drainExpense,

  // Availability and bundles
  itemTempOut: drainItemTempOut,
  setAvailabilitySchedule: drainSetAvailabilitySchedule,
  createAvailabilityPeriod: drainCreateAvailabilityPeriod,
  deleteAvailabilityPeriod: drainDeleteAvailabilityPeriod,
  createBundleSlot: drainCreateBundleSlot,
  patchBundleSlot: drainPatchBundleSlot,
  deleteBundleSlot: drainDeleteBundleSlot,
  createBundleSlotOption: drainCreateBundleSlotOption,
  patchBundleSlotOption: drainPatchBundleSlotOption,
  deleteBundleSlotOption: drainDeleteBundleSlotOption,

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
