import { mulDivFloor } from '../../money/mulDiv.ts';
import { countedLines, dearestFirst, type PromoComboLine, type PromoTake } from './comboLines.ts';
import { FULL_DISCOUNT_BP, percentBpOf } from './percentBpOf.ts';
import { recordOf } from './storedFields.ts';

/** Buy some units, get others free or at a lower price. */
export interface BxgyRule {
  buyQty: number;
  getQty: number;
  getDiscountBp: number;
  /** Only the items of `itemIds` take part. */
  restricted: boolean;
  itemIds: string[];
  /** "cheapest", or a text of another system; then the order on the bill decides. */
  select: string;
}

export function parseBxgyRule(value: unknown): BxgyRule | null {
  const stored = recordOf(value);
  const buyQty = stored?.['buy_qty'];
  const getQty = stored?.['get_qty'];
  const itemIds = stored?.['applies_to_item_ids'] ?? null;
  if (!isCount(buyQty) || !isCount(getQty)) return null;
  // A restriction that can't be read must not turn into a gift on every item.
  if (itemIds !== null && !isTextList(itemIds)) return null;
  const select = stored?.['select'];
  return {
    buyQty,
    getQty,
    getDiscountBp: percentBpOf(value, 'get'),
    restricted: itemIds !== null,
    itemIds: itemIds ?? [],
    select: typeof select === 'string' && select !== '' ? select : 'cheapest',
  };
}

/** Each take's `value` is the discount on its units. */
export function computeBxgyTakes(rule: BxgyRule, lines: readonly PromoComboLine[]): { takes: PromoTake[] } {
  const listed = new Set(rule.itemIds);
  const sharing = countedLines(lines).filter((line) => !rule.restricted || listed.has(line.itemId));
  // With the dearest units grouped first, one more item on the bill never makes the discount smaller.
  const inOrder = rule.select === 'cheapest' ? dearestFirst(sharing) : sharing;

  const group = rule.buyQty + rule.getQty;
  const units = inOrder.reduce((sum, line) => sum + line.qty, 0);
  const grouped = units - (units % group);
  // Of the first n units, those that close a group.
  const givenOf = (n: number) => Math.floor(n / group) * rule.getQty + Math.max(0, (n % group) - rule.buyQty);

  const takes: PromoTake[] = [];
  let from = 0;
  for (const line of inOrder) {
    const to = Math.min(from + line.qty, grouped);
    const given = givenOf(to) - givenOf(from);
    if (given > 0) {
      // Rounded for each unit, so that equal units give the same on one line or on two.
      const unitOff = mulDivFloor(line.unitPrice, rule.getDiscountBp, FULL_DISCOUNT_BP);
      takes.push({ lineId: line.id, units: given, value: given * unitOff });
    }
    from = to;
  }
  return { takes };
}

function isCount(value: unknown): value is number {
  return Number.isSafeInteger(value) && (value as number) > 0;
}

function isTextList(value: unknown): value is string[] {
  return Array.isArray(value) && value.every((entry) => typeof entry === 'string');
}
