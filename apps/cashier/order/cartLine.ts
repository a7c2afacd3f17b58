import type { OrderedLine } from '@meradin/domain/promo/bill/promotionsOfBill';
import type { KitchenState } from '@meradin/wire/bills/bills';
import type { Names } from '@meradin/wire/catalog/items';
import type { ServiceLine } from './serviceLine';

export interface PercentRule {
  kind: 'percent';
  value: string;
  max_discount_minor?: number | null;
}

/** Ordered now, to be fetched on another day. */
export interface PreorderMark {
  /** "2026-01-05", by the calendar of the outlet. */
  readyDate: string;
  payTiming: 'full' | 'deposit' | 'pickup';
}

/** A line of a till's cart. The builders fill it; the cart gives it its `id` when it is added. */
export interface CartLine extends OrderedLine, ServiceLine {
  name: string;
  nameLocalized?: Names;
  itemVariantId?: string;
  variantLabel?: string;
  /** `price` is this plus `optionsPerUnit`, or the quantity's tier price plus it. */
  basePrice?: number;
  optionsPerUnit?: number;

  /** Labels as shown; ids and quantities say what they stand for. */
  modifiers?: string[];
  modifierIds?: string[];
  modifierQuantities?: Record<string, number>;
  note?: string;
  allergy?: boolean;

  qtyStep?: number;
  /** A line that is weighed and counted in pieces too. */
  pieceLabel?: string;
  pieces?: number;
  serialNos?: string[];
  imageThumbUrl?: string;
  preorderMark?: PreorderMark;

  /** Of something measured that no catalog has: how much of it, and what a kilogram or a metre costs. */
  openUnit?: 'g' | 'cm';
  openAmount?: number;
  openRate?: number;
  openCategoryId?: string;

  lineDiscountReason?: string;
  /** Of a percentage: `lineDiscount` is what it comes to now. */
  lineDiscountRule?: PercentRule;

  /** Names the line inside the cart, so that parts of a package find it. */
  localId?: string;
  bundleSlotId?: string;

  /** Of a line that stands on an open bill. */
  serverLineId?: string;
  kitchenState?: KitchenState;
  kitchenStarted?: boolean;
  /** The kitchen round that it went with. */
  batchId?: string;
  batchSentAt?: string;
  courseNo?: number;
  serverCourseNo?: number;
  /** Guests share one unit in so many parts: this is one of them. */
  cutParts?: number;

  rentalSessionId?: string;
  rentalStopReverted?: boolean;
  rentalDetail?: Record<string, unknown>;
  rentalDiscountApprovedBy?: string;
  rentalDiscountPresetId?: string;
  rentalDiscountPromoId?: string;
  kuotaMemberId?: string;
}

export type NewCartLine = Omit<CartLine, 'id'>;
