import { recordOf } from '../engine/storedFields.ts';
import type { PromotionValue } from '../engine/types.ts';

/** Every field that some rule reads, under its present and its older names. */
const RULE_FIELDS: ReadonlySet<string> = new Set([
  'percent',
  'percent_bp',
  'amount_minor',
  'amount',
  'discount_amount',
  'min_subtotal',
  'max_off_minor',
  'buy_qty',
  'get_qty',
  'get_discount_bp',
  'get_discount_percent',
  'applies_to_item_ids',
  'select',
  'item_ids',
  'bundled_price',
  'play_minutes',
  'pay_minutes',
  'repeat',
]);

/**
 * Keeps what other systems noted in the stored value. Nothing that a rule reads is kept: an old `percent_bp`
 * would overrule the percentage just typed, and a limit just removed would come back.
 */
export function withStoredExtras(
  stored: unknown,
  storedKind: string,
  built: PromotionValue,
  kind: string,
): PromotionValue {
  if (storedKind !== kind) return built;
  const extras = Object.entries(recordOf(stored) ?? {}).filter(
    ([name]) => !RULE_FIELDS.has(name.toLowerCase()),
  );
  return { ...Object.fromEntries(extras), ...built };
}
