import type { MoneyMinor } from '../../money/amounts.ts';
import { mulDivFloor } from '../../money/mulDiv.ts';
import { FULL_DISCOUNT_BP, promoPercentToBp } from './percentBpOf.ts';
import { recordOf } from './storedFields.ts';

type OrderPromoField =
  'percent' | 'min_subtotal' | 'amount_minor' | 'amount' | 'discount_amount' | 'max_off_minor';

/** Holds every field of its kind, 0 where the stored value has none. */
export type OrderPromoValue = Partial<Record<OrderPromoField, number>>;

const FIELDS: ReadonlyMap<string, readonly OrderPromoField[]> = new Map([
  ['percent_off', ['percent', 'amount_minor', 'max_off_minor']],
  ['fixed_off', ['amount_minor', 'amount']],
  [
    'threshold_spend',
    ['min_subtotal', 'amount_minor', 'amount', 'discount_amount', 'percent', 'max_off_minor'],
  ],
]);

/** Null for another kind and for a value with a field of the wrong type, which is refused as a whole. */
export function decodeOrderPromoValue(kind: string, value: unknown): OrderPromoValue | null {
  const fields = FIELDS.get(kind);
  if (!fields) return null;
  const decoded: OrderPromoValue = Object.fromEntries(fields.map((field) => [field, 0]));
  if (value == null) return decoded;
  const stored = recordOf(value);
  if (!stored) return null;
  for (const [name, content] of Object.entries(stored)) {
    const field =
      fields.find((known) => known === name) ?? fields.find((known) => known === name.toLowerCase());
    if (!field || content === null) continue;
    if (!(field === 'percent' ? Number.isFinite(content) : isInt64(content))) return null;
    decoded[field] = content as number;
  }
  return decoded;
}

/** What a value takes off one subtotal, without looking at lines or conditions. */
export function computeOrderPromoValueDiscount(
  kind: string,
  value: unknown,
  subtotal: MoneyMinor,
): MoneyMinor {
  const decoded = decodeOrderPromoValue(kind, value);
  if (!decoded || !(subtotal > 0) || subtotal < (decoded.min_subtotal ?? 0)) return 0;
  const cap = decoded.max_off_minor && decoded.max_off_minor > 0 ? decoded.max_off_minor : subtotal;
  if (decoded.percent && decoded.percent > 0) {
    return Math.min(mulDivFloor(subtotal, promoPercentToBp(decoded.percent), FULL_DISCOUNT_BP), cap);
  }
  return kind === 'percent_off' ? 0 : Math.max(0, Math.min(amountOff(decoded), subtotal, cap));
}

/** The amount has moved from field to field over time; the newest that holds one counts. */
export function amountOff({ amount_minor, amount, discount_amount }: OrderPromoValue): MoneyMinor {
  return amount_minor || amount || discount_amount || 0;
}

function isInt64(value: unknown): boolean {
  return Number.isInteger(value) && (value as number) >= -(2 ** 63) && (value as number) < 2 ** 63;
}
