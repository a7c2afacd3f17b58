import type { RefusedCancel } from '../bills/lineCancelRefusal';
import type { BookedOrder } from './ids/memos';
import type { OutboxEntryKind } from './queue/entry';

export interface OrderIdRewrite {
  localOrderId: string;
  orderId: string;
  orderNumber: string;
}
export interface CustomerIdRewrite {
  localCustomerId: string;
  customerId: string;
  /** Their number was somebody else's already: all that was written for them is on that member. */
  sameNumber?: { name: string; known: string };
}
export interface StaffIdRewrite {
  localUserId: string;
  userId: string;
}
export interface ShiftIdRewrite {
  localShiftId: string;
  shiftId: string;
}
export interface CustomerQuarantined {
  localCustomerId: string;
  reason: string;
}
export interface VoucherQuarantined {
  code: string;
  orderId: string;
  reason: string;
  /** Of a sale that was booked without its value. */
  orderNumber?: string;
  missing?: number;
}
export interface MoveTableRejected {
  orderId: string;
  tableCode: string;
  reason: string;
}
export interface CloseShiftRejected {
  shiftId: string;
  kind: 'auto_closed' | 'needs_manager_pin' | 'tabs_refused' | 'refused';
  tabReason?: 'holds_payment' | 'rental_time' | 'no_choice';
  countedCash: number;
  /** The restored data of the server doesn't have the shift. */
  isLost?: true;
}
export interface RentalStateChanged {
  sessionId: string;
  byDeviceId: string | null;
  reason?: 'players_held_back' | 'undo_window_passed' | 'shorten_refused' | 'open_table_unpaid';
  count?: number;
}
/** Promotions that the server changed or dropped when it booked a queued sale. */
export interface PromoRejected {
  clientEventId: string;
  promotion: unknown;
}
/** Money of a sale that somebody has to look after. */
export interface MoneyOfSale {
  orderNumber: string;
  amount: number;
}
export interface LineCancelRefusal extends RefusedCancel {
  clientEventId: string;
  kind: OutboxEntryKind;
  orderItemId: string | null;
  orderId: string | null;
  cancelQty: number | null;
  reason: string | null;
  lineName: string | null;
  tenantId: string | null;
  at: number;
}

/** Notes that a step leaves for the engine, whatever the outcome. */
interface OutcomeNotes {
  idRewrite?: OrderIdRewrite;
  customerIdRewrite?: CustomerIdRewrite;
  staffIdRewrite?: StaffIdRewrite;
  shiftIdRewrite?: ShiftIdRewrite;
  /** The server's ids of further records that were made on the device, by their local ids. */
  otherIds?: Record<string, string>;
  customerQuarantined?: CustomerQuarantined;
  voucherQuarantined?: VoucherQuarantined;
  moveTableRejected?: MoveTableRejected;
  closeShiftRejected?: CloseShiftRejected;
  /** The numbers of bills that somebody gave up, and whose guests have gone on without this till knowing. */
  keptBills?: string[];
  /** Of a payment that another till was paid as well, for all of its bill or a part. */
  overpaid?: MoneyOfSale;
  /** What it was short of, since another till had changed what was to be paid, or given back what was paid ahead. */
  stillDue?: MoneyOfSale;
  /** The same of goods that another till had handed over. */
  goodsPaidTwice?: MoneyOfSale;
  /** Of goods that were handed over for less than they come to by now. */
  goodsDue?: MoneyOfSale;
  /** Two tills have taken back the same sale, and perhaps both have paid it out. */
  voidedTwice?: MoneyOfSale;
  rentalStateChanged?: RentalStateChanged[];
  promoRejected?: PromoRejected;
  /** Of a payment. */
  booked?: BookedOrder;
  /** What the next try of the entry has to know. */
  serverFailures?: number;
  resolvedOrderItemId?: string;
  deviceSeq?: number;
  closedOrder?: { orderId: string };
  customerDetached?: string;
  waitingOnParkedClose?: boolean;
  waitedOnShiftId?: string;
}

/** The error of a queued `openShift` while the device's previous shift is still being closed. */
export const WAITING_FOR_PREVIOUS_CLOSE = 'waiting_for_previous_shift_close';

/** How far the trouble reaches. With none of these the entry holds back only what belongs to it. */
interface HowFar {
  /** Every other entry would fare the same: no answer, nobody signed in, too many requests. */
  endsPass?: true;
  /** The server failed at this one, or the till itself; others may get through. */
  serverFault?: true;
  /** No shift is open: nothing that takes money gets through until one is. */
  needsShift?: true;
}

/** What became of one entry in one try. */
export type DrainOutcome =
  | ({ outcome: 'acked' } & OutcomeNotes)
  /** Not settled: stays queued, `error` becomes its `lastError`. */
  | ({ outcome: 'transient'; error: string } & HowFar & OutcomeNotes)
  /** Refused for good: set apart for a person to look at. */
  | ({ outcome: 'quarantine'; error: string } & OutcomeNotes)
  /** A line cancel that the kitchen refused: reported, never sent again. */
  | ({ outcome: 'refused'; error: string; lineCancelRefused: LineCancelRefusal } & OutcomeNotes);

/** What one drain did. */
export interface DrainResult {
  acked: number;
  quarantined: number;
  remaining: number;
  idRewrites: OrderIdRewrite[];
  customerIdRewrites: CustomerIdRewrite[];
  staffIdRewrites: StaffIdRewrite[];
  shiftIdRewrites: ShiftIdRewrite[];
  customerQuarantined: CustomerQuarantined[];
  voucherQuarantined: VoucherQuarantined[];
  moveTableRejected: MoveTableRejected[];
  promoRejected: PromoRejected[];
  closeShiftRejected: CloseShiftRejected[];
  rentalStateChanged: RentalStateChanged[];
  lineCancelRefused?: LineCancelRefusal[];
  keptBills?: string[];
  overpaid?: MoneyOfSale[];
  stillDue?: MoneyOfSale[];
  goodsPaidTwice?: MoneyOfSale[];
  goodsDue?: MoneyOfSale[];
  voidedTwice?: MoneyOfSale[];
}

/** Told to every subscriber after a change of the queue or the quarantine; read only what is present. */
export interface OutboxChange extends Partial<Omit<DrainResult, 'quarantined' | 'remaining'>> {
  count: number;
  quarantineCount?: number;
  attendanceQuarantined?: number;
}
