import type { DrainSteps } from './step';
import { drainAddLines } from './steps/addLines';
import { drainAreaOrder } from './steps/areaOrder';
import {
  drainAddOrderNote,
  drainAttachTabCustomer,
  drainMoveTable,
  drainOrderAbsorb,
  drainSetTabGuestCount,
  drainSetTabReductions,
} from './steps/billChanges';
import {
  drainCreateBundleSlot,
  drainCreateBundleSlotOption,
  drainDeleteBundleSlot,
  drainDeleteBundleSlotOption,
  drainPatchBundleSlot,
  drainPatchBundleSlotOption,
} from './steps/bundleSlots';
import { drainKelasAttendance, drainKelasEnrolment, drainKelasEnrolmentCancel } from './steps/classes';
import { drainCloseAndPay } from './steps/closeAndPay';
import { drainCloseShift } from './steps/closeShift';
import { drainCreateCustomer, drainCreateDebt, drainTopUp } from './steps/customers';
import { drainExpense, drainTillMovement } from './steps/drawer';
import { drainFeedback } from './steps/feedback';
import { drainFireCourse } from './steps/fireCourse';
import {
  drainCreateAvailabilityPeriod,
  drainDeleteAvailabilityPeriod,
  drainItemTempOut,
  drainSetAvailabilitySchedule,
} from './steps/itemAvailability';
import { drainCancelSentLine, drainKitchenState, drainSplitCancel } from './steps/lineCancels';
import { drainMemberCheckin } from './steps/memberCheckin';
import { drainOpenShift } from './steps/openShift';
import { drainOpenTab } from './steps/openTab';
import { drainPartialPayment } from './steps/partialPayment';
import {
  drainCartCleared,
  drainReservationSeat,
  drainWaitlistCall,
  drainWaitlistSeat,
} from './steps/passingNotes';
import { drainReceiptLink } from './steps/receiptLink';
import { drainRedeemVoucher } from './steps/redeemVoucher';
import {
  drainRentalEvent,
  drainRentalOpenTableClose,
  drainRentalOvertime,
  drainRentalStop,
  drainRentalTicket,
} from './steps/rentalSession';
import { drainBookingArrive, drainBookingUnseat, drainRentalStart } from './steps/rentalStart';
import { drainRefundOrder, drainVoidOrder } from './steps/reversals';
import { drainSale } from './steps/sale';
import {
  drainServiceBookingCreate,
  drainServiceBookingPay,
  drainServiceBookingStatus,
} from './steps/serviceBookings';
import { drainQueueWrite } from './steps/serviceQueue';
import {
  drainServiceStaffArchive,
  drainServiceStaffDay,
  drainServiceStaffDayClear,
  drainServiceStaffPut,
  drainServiceStaffRestore,
} from './steps/serviceStaff';
import { drainChangeOwnPin, drainCreateStaff, drainResetStaffPin } from './steps/staff';
import { drainStaffPayout } from './steps/staffPayout';
import {
  drainTitipanCollect,
  drainTitipanLinesReady,
  drainTitipanPickup,
  drainTitipanStatus,
} from './steps/titipan';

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
  setTabReductions: drainSetTabReductions,
  attachTabCustomer: drainAttachTabCustomer,
  createDebt: drainCreateDebt,
  topUp: drainTopUp,
  kitchenState: drainKitchenState,
  cancelSentLine: drainCancelSentLine,
  splitCancel: drainSplitCancel,
  voidOrder: drainVoidOrder,
  refundOrder: drainRefundOrder,
  moveTable: drainMoveTable,
  orderAbsorb: drainOrderAbsorb,
  partialPayment: drainPartialPayment,
  addOrderNote: drainAddOrderNote,
  areaOrder: drainAreaOrder,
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
  receiptLink: drainReceiptLink,
  feedback: drainFeedback,
  createStaff: drainCreateStaff,
  changeOwnPin: drainChangeOwnPin,
  resetStaffPin: drainResetStaffPin,
  serviceStaffPut: drainServiceStaffPut,
  serviceStaffArchive: drainServiceStaffArchive,
  serviceStaffRestore: drainServiceStaffRestore,
  serviceStaffDay: drainServiceStaffDay,
  serviceStaffDayClear: drainServiceStaffDayClear,

  // Promises to customers
  titipanStatus: drainTitipanStatus,
  titipanCollect: drainTitipanCollect,
  titipanLinesReady: drainTitipanLinesReady,
  titipanPickup: drainTitipanPickup,
  serviceBookingCreate: drainServiceBookingCreate,
  serviceBookingStatus: drainServiceBookingStatus,
  serviceBookingPay: drainServiceBookingPay,
  memberCheckin: drainMemberCheckin,
  kelasEnrolment: drainKelasEnrolment,
  kelasEnrolmentCancel: drainKelasEnrolmentCancel,
  kelasAttendance: drainKelasAttendance,
  queueWrite: drainQueueWrite,
  staffPayout: drainStaffPayout,
  reservationSeat: drainReservationSeat,
  waitlistSeat: drainWaitlistSeat,
  waitlistCall: drainWaitlistCall,
  cartCleared: drainCartCleared,

  // Rentals and reservations
  rentalStart: drainRentalStart,
  rentalEvent: drainRentalEvent,
  rentalStop: drainRentalStop,
  rentalTicket: drainRentalTicket,
  rentalOvertime: drainRentalOvertime,
  rentalOpenTableClose: drainRentalOpenTableClose,
  bookingArrive: drainBookingArrive,
  bookingUnseat: drainBookingUnseat,
};
