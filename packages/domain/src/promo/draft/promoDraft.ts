/** Which rental units a promotion covers; `ids` are of that kind. */
export interface RentalTargets {
  kind: 'all' | 'category' | 'kelas' | 'unit';
  ids: string[];
}

/** A promotion while it is edited, one field for each input. Amounts and percentages stay as typed. */
export interface PromoDraft {
  kind: string;
  target: 'order' | 'rental_time';
  /** Only for rental time. */
  rentalTargets?: RentalTargets;
  name: string;
  /** The name was given by hand, so the automatic one stays away. */
  nameTouched: boolean;
  percent: string;
  amountRp: string;
  minSubtotalRp: string;
  maxOffRp: string;
  /** What a "threshold_spend" gives. */
  thresholdMode: 'percent' | 'amount';
  buyQty: number;
  getQty: number;
  /** The units given are cheaper rather than free. */
  partial: boolean;
  partialPercent: string;
  productScope: 'specific' | 'all';
  products: { itemId: string; qty: number }[];
  bundlePriceRp: string;
  /** Only for "play_pay". */
  playMin?: number;
  payMin?: number;
  repeat?: boolean;
  /** How a stored rule picks the units given, where that isn't "cheapest". The editor has no field for it. */
  select?: string;
  /** The stored limit of an amount, for which the editor has no field either. */
  storedMaxOffRp?: string;
}

/** The kinds whose rule names items. */
export const PROMO_PRODUCT_KINDS: readonly string[] = ['bxgy', 'bundle_price'];

/** The kinds that rental time can have. */
export const PROMO_RENTAL_KINDS: readonly string[] = ['percent_off', 'fixed_off', 'play_pay'];

export function isProductKind(kind: string): boolean {
  return PROMO_PRODUCT_KINDS.includes(kind);
}

export function emptyDraft(kind: string, target: PromoDraft['target'] = 'order'): PromoDraft {
  return {
    kind,
    target,
    ...(target === 'rental_time' && { rentalTargets: { kind: 'all', ids: [] } }),
    name: '',
    nameTouched: false,
    percent: '',
    amountRp: '',
    minSubtotalRp: '',
    maxOffRp: '',
    thresholdMode: 'percent',
    buyQty: 1,
    getQty: 1,
    partial: false,
    partialPercent: '',
    productScope: 'specific',
    products: [],
    bundlePriceRp: '',
    ...(kind === 'play_pay' && { playMin: 180, payMin: 120, repeat: false }),
  };
}

export function bundleUnits(draft: Pick<PromoDraft, 'products'>): number {
  return draft.products.reduce((sum, product) => sum + Math.max(0, product.qty), 0);
}
