import { recordOf } from './storedFields.ts';

/** When and where a promotion holds. An empty list restricts nothing. */
export interface PromoConditions {
  /** 0 is Sunday. */
  days: readonly number[];
  /** In minutes of the day; a start later than the end runs across midnight. */
  window: { start: number; end: number } | null;
  outletIds: readonly string[];
  paymentMethods: readonly string[];
  orderTypes: readonly string[];
  memberOnly: boolean;
}

export function readConditions(value: unknown): PromoConditions {
  const stored = recordOf(value) ?? {};
  const days = stored['day_of_week'];
  return {
    days: Array.isArray(days) && days.every(Number.isInteger) ? days : [],
    window: windowOf(stored['hour_window']),
    outletIds: textsOf(stored['outlet_ids']),
    paymentMethods: textsOf(stored['payment_method']),
    orderTypes: textsOf(stored['order_types']),
    memberOnly: stored['member_only'] === true,
  };
}

/** The tills and the kitchen spell order types differently: "dinein" and "dine_in" are one. */
export function sameOrderType(a: string, b: string): boolean {
  return plainOrderType(a) === plainOrderType(b);
}

function plainOrderType(text: string): string {
  return text.toLowerCase().replaceAll('_', '');
}

/** Entries that are no texts stay as texts: dropping them could empty the list and lift the restriction. */
function textsOf(value: unknown): string[] {
  return Array.isArray(value) ? value.map(String) : [];
}

function windowOf(value: unknown): PromoConditions['window'] {
  const stored = recordOf(value);
  const start = minuteOfDay(stored?.['start']);
  const end = minuteOfDay(stored?.['end']);
  return start === null || end === null ? null : { start, end };
}

/** Up to 24:00, which closes a window at midnight. */
function minuteOfDay(value: unknown): number | null {
  const match = typeof value === 'string' ? /^(\d{1,2}):(\d\d)(?::\d\d)?$/.exec(value.trim()) : null;
  if (!match) return null;
  const minute = Number(match[1]) * 60 + Number(match[2]);
  return Number(match[2]) < 60 && minute <= 24 * 60 ? minute : null;
}
