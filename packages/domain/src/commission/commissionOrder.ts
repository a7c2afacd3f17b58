import type { CommissionRate, CommissionSettingsRow } from './commissionRules.ts';

/** One unit of quantity in the `_micro` fields. */
export const UNIT_MICRO = 1_000_000;

export interface CommissionPerson {
  staff_id: string;
  /** "utama" performs the service or sells the goods, "asisten" helps. */
  kind: 'utama' | 'asisten';
}

/** A priced part of a unit; amounts are for its whole quantity, `remaining_micro` is what wasn't refunded. */
export interface CommissionPart {
  subtotal: number;
  own_discount: number;
  qty_micro: number;
  remaining_micro: number;
  cost_minor?: number;
  /** How much of `cost_minor` is only estimated. */
  cost_estimated_minor?: number;
}

/** Something sold that people may earn on. */
export interface CommissionUnit {
  id: string;
  item_id: string | null;
  class: 'service' | 'goods';
  earns: boolean;
  /** Only a rate for this very item pays on it, such as on a package of sessions: never what holds for all services. */
  named_only?: boolean;
  remaining_micro: number;
  /** Replaces the price as what commission is counted on. */
  value_override: number | null;
  /** What the customer had paid for it before. Its price is only what comes on top. */
  paid_ahead?: number | null;
  parts: readonly CommissionPart[];
  people: readonly CommissionPerson[];
}

export interface CommissionOrderInput {
  business_date: string;
  settings: readonly CommissionSettingsRow[];
  rates: readonly CommissionRate[];
  /** All discounts of the order, those of its parts included. */
  discount_total: number;
  units: readonly CommissionUnit[];
}
