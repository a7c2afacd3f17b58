import type { OutboxEntryKind } from './queue/entry';
import { rulesOf } from './queue/kinds';
import type { DrainStep, DrainSteps, SentByDrain } from './step';
import { drainAddLines } from './steps/addLines';
import { billChangeSteps } from './steps/billChanges';
import { catalogSteps } from './steps/catalog';
import { drainCloseAndPay } from './steps/closeAndPay';
import { drainCloseShift } from './steps/closeShift';
import { drainCreateCustomer, drainRedeemVoucher } from './steps/customers';
import { lineCancelSteps } from './steps/lineCancels';
import { drainMemberCheckin } from './steps/memberCheckin';
import { drainOpenShift } from './steps/openShift';
import { drainOpenTab } from './steps/openTab';
import { drainPartialPayment } from './steps/partialPayment';
import { noteSteps } from './steps/passingNotes';
import { drainReceiptLink } from './steps/receiptLink';
import { rentalSteps } from './steps/rentalSession';
import { rentalStartSteps } from './steps/rentalStart';
import { reversalSteps } from './steps/reversals';
import { drainSale } from './steps/sale';
import { serviceBookingSteps } from './steps/serviceBookings';
import { drainQueueWrite } from './steps/serviceQueue';
import { serviceStaffSteps } from './steps/serviceStaff';
import { settled } from './steps/settled';
import { staffSteps } from './steps/staff';
import { drainTitipanCollect } from './steps/titipan';

/** The kinds whose answer says more than that it is done or refused. */
const steps: DrainSteps = {
  sale: drainSale,
  openTab: drainOpenTab,
  addLines: drainAddLines,
  closeAndPay: drainCloseAndPay,
  partialPayment: drainPartialPayment,
  openShift: drainOpenShift,
  closeShift: drainCloseShift,
  createCustomer: drainCreateCustomer,
  redeemVoucher: drainRedeemVoucher,
  memberCheckin: drainMemberCheckin,
  titipanCollect: drainTitipanCollect,
  receiptLink: drainReceiptLink,
  queueWrite: drainQueueWrite,
  ...billChangeSteps,
  ...catalogSteps,
  ...lineCancelSteps,
  ...noteSteps,
  ...rentalStartSteps,
  ...rentalSteps,
  ...reversalSteps,
  ...serviceBookingSteps,
  ...serviceStaffSteps,
  ...staffSteps,
};

const plain: DrainStep<SentByDrain> = (entry) => settled(entry);

/** Undefined for a kind that this version doesn't know: a newer one may have queued it. */
export const stepOf = (kind: OutboxEntryKind) =>
  rulesOf(kind) && ((steps[kind as SentByDrain] ?? plain) as DrainStep<SentByDrain>);
