/*
 * Chooses the messages that name a promotion and explain its rule, as keys with parameters rather
 * than finished text. Both entry points go by the kind of the draft and parse the typed fields
 * themselves, so they also work while the draft is incomplete and then give null or a warning.
 * Summaries look up the chosen items for names and prices. Nothing here changes the draft.
 */
import { type ById, lookUp } from '../../money/lookUp.ts';
import { bundleUnits, type PromoDraft } from './promoDraft.ts';
import { eligibleProducts, type PromoItem } from './promoItem.ts';
import { parsePartialPercent, rp } from './typedFields.ts';

/**
 * "off" forms are for units that get cheaper rather than free, "all" forms for rules without an
 * item list, and "NoPick" forms for a stored way to pick other than the cheapest.
 */
type BxgySummary =
  'free' | 'off' | 'freeNoPick' | 'offNoPick' | 'all' | 'allOff' | 'allNoPick' | 'allOffNoPick';

/** Keys under "settings.promo.editor.". */
export type PromoMessageKey =
  | 'auto.bxgyFree'
  | 'auto.bxgyOff'
  | 'auto.bundle'
  | `sum.bundle.${'tooFew' | 'weighed' | 'okUnknown' | 'notCheaper' | 'ok'}`
  | `sum.bxgy.${BxgySummary | 'allExample' | 'mixFree' | 'mixOff' | 'mixAny' | 'repeatFree' | 'repeatOff'}`;

export interface PromoMessage {
  key: PromoMessageKey;
  params?: Record<string, string | number>;
}

/** The parameters to write as rupiah. */
export const MONEY_PARAMS: ReadonlySet<string> = new Set(['price', 'normal', 'save']);

/** The name of a promotion whose owner gave it none; null for a kind that needs one by hand. */
export function autoName(draft: PromoDraft): PromoMessage | null {
  const { buyQty: buy, getQty: get } = draft;
  if (draft.kind === 'bxgy') {
    if (!draft.partial) return { key: 'auto.bxgyFree', params: { buy, get } };
    const pct = parsePartialPercent(draft.partialPercent);
    // While the percentage is missing or invalid there is no name, rather than one with a gap in
    // it.
    return pct === null ? null : { key: 'auto.bxgyOff', params: { buy, get, pct } };
  }
  const price = rp(draft.bundlePriceRp);
  return draft.kind === 'bundle_price' && price >= 1 ? { key: 'auto.bundle', params: { price } } : null;
}

export interface RuleSummary {
  /**
   * "warn" also marks rules that are valid but may surprise, such as one that covers all products.
   */
  tone: 'ok' | 'warn';
  parts: PromoMessage[];
}

/** Says in plain words what a rule on items will do; null while there is nothing to say. */
export function ruleSummary(draft: PromoDraft, itemsById: ById<PromoItem>): RuleSummary | null {
  if (draft.kind === 'bundle_price') return bundleSummary(draft, itemsById);
  return draft.kind === 'bxgy' ? bxgySummary(draft, itemsById) : null;
}

function bundleSummary(draft: PromoDraft, itemsById: ById<PromoItem>): RuleSummary | null {
  // Comes before the price check, so that the warning shows even while no price is typed.
  if (bundleUnits(draft) < 2) return { tone: 'warn', parts: [{ key: 'sum.bundle.tooFew' }] };
  const price = rp(draft.bundlePriceRp);
  if (price < 1) return null;
  const products = draft.products.map(({ itemId, qty }) => ({ item: lookUp(itemsById, itemId), qty }));
  // Looked for before items that are gone, so a known weighed item still warns when another can't
  // be found.
  const weighed = products.find(({ item }) => item?.weighed)?.item;
  if (weighed)
    return { tone: 'warn', parts: [{ key: 'sum.bundle.weighed', params: { name: weighed.name } }] };
  // Without all the prices the normal total is unknown, so no saving is claimed.
  if (products.some(({ item }) => !item)) {
    return { tone: 'ok', parts: [{ key: 'sum.bundle.okUnknown', params: { price } }] };
  }
  const normal = products.reduce((sum, { item, qty }) => sum + (item?.price ?? 0) * qty, 0);
  // An equal price counts as not cheaper. Tea at 5_000 and cake at 8_000 come to 13_000, so a
  // bundle at 12_000 saves 1_000.
  return price >= normal
    ? { tone: 'warn', parts: [{ key: 'sum.bundle.notCheaper', params: { price, normal } }] }
    : { tone: 'ok', parts: [{ key: 'sum.bundle.ok', params: { price, save: normal - price } }] };
}

function bxgySummary(draft: PromoDraft, itemsById: ById<PromoItem>): RuleSummary | null {
  const { buyQty, getQty, partial, products } = draft;
  const pct = partial ? parsePartialPercent(draft.partialPercent) : 100;
  if (pct === null) return null;
  // Spread into the parameters below, so only messages on a partial discount carry a percentage.
  const off: Record<string, number> = partial ? { pct } : {};
  const group = buyQty + getQty;
  // A stored way to pick that isn't "cheapest" leaves open which units are given.
  const cheapestGoes = draft.select === undefined;
  // Only here is it clear which of two different items is given: one is bought, and the cheaper
  // one goes.
  const isPair = buyQty === 1 && getQty === 1 && cheapestGoes;
  const summaryOf = (free: BxgySummary, less: BxgySummary): PromoMessage => ({
    key: `sum.bxgy.${partial ? less : free}`,
    params: { group, get: getQty, ...off },
  });

  if (draft.productScope === 'all') {
    const what = cheapestGoes ? summaryOf('all', 'allOff') : summaryOf('allNoPick', 'allOffNoPick');
    // A warning even when all is filled in, with the extra example only for a free pair.
    return { tone: 'warn', parts: isPair && !partial ? [what, { key: 'sum.bxgy.allExample' }] : [what] };
  }
  if (products.length === 0) return null;

  const parts = [cheapestGoes ? summaryOf('free', 'off') : summaryOf('freeNoPick', 'offNoPick')];
  // Weighed, free and missing items are left out, so a and b may not be the first two chosen.
  const [a, b] = eligibleProducts(draft, itemsById);
  if (a && b && isPair) {
    // At equal prices the second one is named.
    const cheap = a.price < b.price ? a : b;
    const params = { a: a.name, b: b.name, cheap: cheap.name, ...off };
    parts.push({ key: partial ? 'sum.bxgy.mixOff' : 'sum.bxgy.mixFree', params });
  } else if (products.length >= 2) {
    // Also reached by a pair when fewer than two of the chosen items qualify, since the count is
    // of chosen ones.
    parts.push({ key: 'sum.bxgy.mixAny' });
  }
  // Shows the rule on two full groups: buy 2, get 1 makes 6 units of which 2 are discounted.
  parts.push({
    key: partial ? 'sum.bxgy.repeatOff' : 'sum.bxgy.repeatFree',
    params: { n: 2 * group, m: 2 * getQty, ...off },
  });
  return { tone: 'ok', parts };
}
