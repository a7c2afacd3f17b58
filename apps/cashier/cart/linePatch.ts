import { lineGross } from '@meradin/domain/bill/billLine';
import type { CartLine, NewCartLine } from '../order/cartLine';
import { type Cart, changeDraft, draftsOf } from './cart';
import { followLineDiscount } from './followDiscount';

/** What was taken off a line alone, and on what ground. */
export type LineDiscount = Pick<
  CartLine,
  'lineDiscount' | 'lineDiscountReason' | 'lineDiscountPresetId' | 'lineDiscountRule'
>;

export const NO_LINE_DISCOUNT = {
  lineDiscount: undefined,
  lineDiscountReason: undefined,
  lineDiscountPresetId: undefined,
  lineDiscountRule: undefined,
} satisfies Record<keyof LineDiscount, undefined>;

export const discountOfLine = (line: LineDiscount): LineDiscount =>
  line.lineDiscount
    ? {
        lineDiscount: line.lineDiscount,
        lineDiscountReason: line.lineDiscountReason,
        lineDiscountPresetId: line.lineDiscountPresetId,
        lineDiscountRule: line.lineDiscountRule,
      }
    : NO_LINE_DISCOUNT;

/** What the line sheet changes. */
export interface LinePatch
  extends Pick<CartLine, 'modifiers' | 'modifierIds' | 'modifierQuantities' | 'note' | 'allergy'>,
    LineDiscount {
  /** What the options cost now, less what they cost before; for one unit. */
  priceDelta: number;
  /** Missing while it stays the same. */
  size?: SizeOfLine | undefined;
  /** Who does it; missing where nobody is asked. */
  people?: CartLine['people'];
  /** Of something that costs “from” a price: what it costs this time, without options. */
  own?: { price: number; minPrice: number; minPriceApproval: CartLine['minPriceApproval'] } | undefined;
}

/** What a line says of its size. */
export type SizeOfLine = Pick<NewCartLine, 'name' | 'variantLabel' | 'itemVariantId' | 'basePrice'>;

/** Of a weighed line the options are paid once, whatever it weighs. */
const carriesAddOn = (line: CartLine) =>
  typeof line.lineAddOn === 'number' || Boolean(line.qtyUnitLabel && !line.modifierIds?.length);

export function applyLinePatch(line: CartLine, patch: LinePatch): CartLine {
  const { modifiers, modifierIds, modifierQuantities, note, allergy, size } = patch;
  const { price, optionsPerUnit = 0, basePrice = price - optionsPerUnit } = line;
  const priceDelta = patch.priceDelta + (size?.basePrice ?? basePrice) - basePrice;
  const next: CartLine = {
    ...line,
    ...size,
    modifiers,
    modifierIds: modifierIds?.length ? modifierIds : undefined,
    modifierQuantities:
      modifierQuantities && Object.keys(modifierQuantities).length ? modifierQuantities : undefined,
    note: note?.trim() || undefined,
    allergy: allergy || undefined,
    ...discountOfLine(patch),
    ...(patch.people && { people: patch.people }),
  };
  if (carriesAddOn(line)) return { ...next, lineAddOn: (line.lineAddOn ?? 0) + patch.priceDelta };
  const options = optionsPerUnit + patch.priceDelta;
  const { own } = patch;
  return {
    ...next,
    ...(own && { minPrice: own.minPrice, minPriceApproval: own.minPriceApproval }),
    price: Math.max(0, own ? own.price + options : price + priceDelta),
    optionsPerUnit: options || undefined,
  };
}

/** Weighed again, perhaps with other options: what was chosen before goes, whatever else belongs to the line stays. */
export const reweighLine = (line: CartLine, weighed: NewCartLine): CartLine => ({
  ...line,
  modifiers: undefined,
  modifierIds: undefined,
  modifierQuantities: undefined,
  optionsPerUnit: undefined,
  note: undefined,
  allergy: undefined,
  variantLabel: undefined,
  pieces: undefined,
  ...weighed,
});

/** The parts of a package stay with it. */
export const canSplitOne = (line: CartLine): boolean => line.qty > 1 && !carriesAddOn(line) && !line.localId;

/** It was a slip, or costs more so. */
export function joinAgain(cart: Cart, line: CartLine, splitId: string): Cart {
  const drafts = draftsOf(cart).filter(({ id }) => !cart.sending.includes(id));
  if (![line.id, splitId].every((id) => drafts.some((draft) => draft.id === id))) return cart;
  const order = cart.order.flatMap((each) => (each.id === splitId ? [] : each.id === line.id ? line : each));
  return { ...cart, order };
}

/** What one of a line costs without its options. */
const priceAlone = ({ price, optionsPerUnit = 0 }: CartLine): number => price - optionsPerUnit;

/** Some prices are for buying many on one line. Answers what one costs since its line was split, where that is more. */
export function dearerSince({ order }: Cart, line: CartLine, splitId: string): number | undefined {
  const parts = order.filter(({ id }) => id === line.id || id === splitId);
  const price = Math.max(...parts.map(priceAlone));
  return price > priceAlone(line) ? price : undefined;
}

/**
 * One unit becomes a line of its own, with what the patch says about it. A discount that was typed just now is for this
 * one; of an earlier one it takes its share.
 */
export function splitOne(cart: Cart, lineId: string, patch: LinePatch, newId: string): Cart {
  const line = cart.order.find((each, at) => at >= cart.baseline && each.id === lineId);
  if (!line || !canSplitOne(line)) return cart;
  const discount = line.lineDiscount ?? 0;
  const share = Math.floor(discount / line.qty);
  const left = discount - share;
  const isSame = JSON.stringify(discountOfLine(patch)) === JSON.stringify(discountOfLine(line));
  const typed = patch.lineDiscountRule ? patch : { ...patch, lineDiscount: (patch.lineDiscount ?? 0) - left };
  const own = isSame ? { ...line, lineDiscount: share } : (typed.lineDiscount ?? 0) > 0 ? typed : {};
  const whole = applyLinePatch({ ...line, id: newId, qty: 1 }, { ...patch, ...discountOfLine(own) });
  const full = followLineDiscount(whole);
  // What is more than one of them costs was meant for the others, too.
  const more = Math.max(0, (full.lineDiscount ?? 0) - lineGross(full));
  const one = more > 0 ? { ...full, lineDiscount: lineGross(full) } : full;
  const rest = changeDraft(cart, lineId, () => ({
    ...line,
    qty: line.qty - 1,
    ...discountOfLine({ ...(discount > 0 ? line : patch), lineDiscount: left + more }),
  }));
  return { ...rest, order: rest.order.flatMap((each) => (each.id === lineId ? [each, one] : [each])) };
}
