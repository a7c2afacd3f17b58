/** The largest quantity ever published. */
export const MARKETPLACE_STOCK_CEILING = 999_999;

/** Stock figures are decimal texts such as "10.5"; a missing one counts as 0. */
interface StockFigures {
  level?: string;
  held_open_bills?: string;
  platform_held_other?: string;
  platform_held_own?: string;
}

export interface MarketplaceListing extends StockFigures {
  /** "push" publishes a computed quantity, "fixed" always the same, "off" nothing. */
  mode: string;
  /** Units kept back from the published quantity. */
  buffer?: number;
  /** Fewer units than this are published as none. */
  stop_below?: number;
  fixed_qty?: number;
  /** Stock units that one listed unit takes. */
  units_per_listing: number;
  percent_shown_bp: number;
  /** "total" when the platform's stock figure includes what its own orders hold. */
  stock_field?: string;
  /** The components of a bundle, each with its quantity in one bundle. */
  bundle?: (StockFigures & { qty?: string })[] | null;
}

export type MarketplacePushedQtyCode =
  'invalid_buffer' | 'invalid_mode' | 'invalid_units' | 'invalid_percent' | 'invalid_quantity';

export class MarketplacePushedQtyError extends Error {
  override name = 'MarketplacePushedQtyError';

  constructor(readonly code: MarketplacePushedQtyCode) {
    super(`marketplace pushed qty: ${code}`);
  }
}

/** The quantity to publish on a marketplace, and whether to publish at all. */
export function marketplacePushedQty(listing: MarketplaceListing): { qty: number; push: boolean } {
  const { mode, buffer = 0, stop_below = 0, fixed_qty = 0, units_per_listing, percent_shown_bp } = listing;
  check(
    [buffer, stop_below, fixed_qty].every((count) => isWhole(count, 0)),
    'invalid_buffer',
  );
  check(['push', 'fixed', 'off'].includes(mode), 'invalid_mode');
  check(isWhole(units_per_listing, 1), 'invalid_units');
  check(isWhole(percent_shown_bp, 1) && percent_shown_bp <= 10_000, 'invalid_percent');
  // Worked out in every mode, so that a wrong figure shows before the listing is switched on.
  const stock = stockMicros(listing);

  if (mode === 'off') return { qty: 0, push: false };
  if (mode === 'fixed') return { qty: Math.min(fixed_qty, MARKETPLACE_STOCK_CEILING), push: true };
  const share = (atLeastZero(stock) * BigInt(percent_shown_bp)) / (10_000n * BigInt(units_per_listing));
  const shown = Number(share / MICROS) - buffer;
  const enough = shown >= Math.max(1, stop_below);
  return { qty: enough ? Math.min(shown, MARKETPLACE_STOCK_CEILING) : 0, push: true };
}

const MICROS = 1_000_000n;

function stockMicros({ bundle, stock_field, ...item }: MarketplaceListing): bigint {
  if (!bundle?.length) return availableMicros(item, stock_field);
  const bundles = bundle.map((component) => {
    const perBundle = micros(component.qty);
    check(perBundle > 0n, 'invalid_quantity');
    return atLeastZero(availableMicros(component, stock_field)) / perBundle;
  });
  return bundles.reduce((least, count) => (count < least ? count : least)) * MICROS;
}

function availableMicros(figures: StockFigures, stockField: string | undefined): bigint {
  const held = [figures.held_open_bills, figures.platform_held_other, figures.platform_held_own].map(micros);
  check(
    held.every((amount) => amount >= 0n),
    'invalid_quantity',
  );
  const [openBills = 0n, otherPlatforms = 0n, ownOrders = 0n] = held;
  const free = micros(figures.level) - openBills - otherPlatforms;
  return stockField === 'total' ? free + ownOrders : free;
}

/** A decimal text in whole millionths: fourteen digits and six decimals are too many for a plain number. */
function micros(text: string | undefined): bigint {
  const [, sign, whole = '', fraction = ''] = /^(-?)(\d{1,14})(?:\.(\d{1,6}))?$/.exec(text || '0') ?? [];
  check(whole !== '', 'invalid_quantity');
  const amount = BigInt(whole + fraction.padEnd(6, '0'));
  return sign ? -amount : amount;
}

function atLeastZero(amount: bigint): bigint {
  return amount > 0n ? amount : 0n;
}

function isWhole(value: number, min: number): boolean {
  return Number.isInteger(value) && value >= min;
}

function check(holds: boolean, code: MarketplacePushedQtyCode): void {
  if (!holds) throw new MarketplacePushedQtyError(code);
}
