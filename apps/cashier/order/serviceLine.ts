import type { ReceiptRow } from '@meradin/domain/bill/receiptRows';
import type { LineClass } from '@meradin/domain/service/lineClass';

/** Who serves a line. */
export interface LinePerson {
  staffId: string;
  name: string;
  /** The second one helps, or shares the work as another "utama". */
  kind: 'utama' | 'asisten';
}

/** Somebody agreed to what the cashier alone may not do. */
export interface LineApproval {
  /** By which the server knows it. Missing where only this device has seen the PIN. */
  id?: string;
  approverId: string;
}

/** Work that costs by the kilogram. */
export interface WeighedWork {
  measuredGrams: number;
  /** At least the minimum charge. */
  chargedGrams: number;
  minChargeGrams: number;
  pricePerKg: number;
  /** Whether the minimum counts once for all bags of an order, or for each. */
  minScope?: 'nota' | 'bag';
  /** Of several bags: the grams of each. */
  bags?: readonly number[];
}

/** The line is paid with a session that its customer has bought ahead. */
export interface PackageUse {
  /** Whose sessions it takes; null while the package is sold on the same bill, by `packageLineRef`. */
  lotId: string | null;
  packageLineRef: string | null;
  contentItemId: string;
  clientEventId: string;
  usedAt: string;
  expiredApproval?: LineApproval;
  /** As the cashier reads it: the session's number, of how many, and what it is worth. */
  shown?: { n: number; of: number; normalPrice: number; value: number };
}

interface NamedCustomer {
  id: string;
  name: string;
}

export interface SoldMembership {
  /** Null: whoever buys it. */
  beneficiary: NamedCustomer | null;
  claim: { startsOn: string; endsOn: string; renewal: boolean } | null;
  memberNo: string | null;
  /** Somebody has chosen it; otherwise the plan says when it begins. */
  begins?: 'today' | 'after';
}

export interface CourseFee {
  line: 'spp' | 'late_fee';
  enrolmentId: string | null;
  billingMonth: string | null;
  /** How many months one fee pays for, where that isn't what the course says by now. */
  months?: number;
  participant: NamedCustomer | null;
  daysLate?: number;
  /** Its questions were answered. */
  asked?: true;
}

export interface ClassVisit {
  sessionId: string;
  enrolmentId: string;
  label?: string;
}

/** What lines of service businesses have beside the rest. */
export interface ServiceLine {
  cls?: LineClass;
  /** At most two, the main one first. */
  people?: readonly LinePerson[];
  /** Of an item that costs "from" a price: nobody sells it for less alone. */
  minPrice?: number;
  minPriceApproval?: LineApproval;
  weighed?: WeighedWork;
  bookingLineId?: string;
  paketUse?: PackageUse;
  /** The customer keeps the session for another day. */
  paketDeclined?: true;
  /** It charges a session that was used beyond a package: what the counter had to decide. */
  paketCharge?: string;
  member?: SoldMembership;
  kursus?: CourseFee;
  kelas?: ClassVisit;
  /** What its receipt says below it, as it was when it was paid. */
  receiptRows?: readonly ReceiptRow[];
}

/** It was agreed on, weighed or paid ahead: neither quantity nor way of serving changes it. */
export const hasOwnPrice = ({ minPrice, weighed, paketUse, bookingLineId }: ServiceLine): boolean =>
  minPrice !== undefined || Boolean(weighed || paketUse || bookingLineId);
