/** A quantity in millionths: 7 pieces of a dozen are no number that a computer can write down. */
const MICROS = 1_000_000n;

/** Of an order's line, in the unit that the stock is kept in. */
export interface OrderedLine {
  quantity_ordered: string;
  quantity_received: string;
  alt_unit_factor?: number | undefined;
  alt_unit_label?: string | undefined;
}

/** 0 for whatever isn't a plain decimal; what stands behind the sixth decimal is dropped. */
export function qtyMicros(text: string): bigint {
  const [, whole = '', decimals = ''] = /^(\d*)\.?(\d*)$/.exec(text.trim()) ?? [];
  return BigInt(whole || 0) * MICROS + BigInt(decimals.slice(0, 6).padEnd(6, '0'));
}

export function microsText(micros: bigint): string {
  const decimals = String(micros % MICROS)
    .padStart(6, '0')
    .replace(/0+$/, '');
  return String(micros / MICROS) + (decimals && `.${decimals}`);
}

/** How many there are in one of the packs that the line was ordered in. */
export const lineFactor = ({ alt_unit_factor = 1 }: Pick<OrderedLine, 'alt_unit_factor'>): number =>
  alt_unit_factor >= 2 ? alt_unit_factor : 1;

const owedMicros = (line: OrderedLine): bigint => {
  const owed = qtyMicros(line.quantity_ordered) - qtyMicros(line.quantity_received);
  return owed > 0n ? owed : 0n;
};

/** What is still to come, in the unit of the line; "0" when nothing is. */
export const remainingText = (line: OrderedLine): string =>
  microsText(owedMicros(line) / BigInt(lineFactor(line)));

/**
 * What came, in the unit that the stock is kept in; null for more than is owed. Six decimals of a dozen are a piece or
 * none: 0.583333 dozens mean 7 pieces, and not a hair less.
 */
export function receivedQuantity(line: OrderedLine, quantity: string): string | null {
  const owed = owedMicros(line);
  const factor = BigInt(lineFactor(line));
  const micros = qtyMicros(quantity) * factor;
  const whole = ((micros + MICROS / 2n) / MICROS) * MICROS;
  const isRounded = factor > 1n && micros - whole <= factor && whole - micros <= factor;
  const came = isRounded ? whole : quantity === remainingText(line) ? owed : micros;
  return came > owed ? null : microsText(came);
}

export interface OrderedPrice {
  quantity_ordered: string;
  alt_unit_factor?: number | undefined;
  unit_cost?: number | undefined;
  unit_cost_micros?: number | undefined;
  line_subtotal?: number | undefined;
}

/** Nobody has agreed on a price, so the goods may be free. Without `unit_cost` the price is only hidden. */
export const poLineNoPrice = ({
  unit_cost,
  unit_cost_micros = 0,
  line_subtotal = 0,
}: OrderedPrice): boolean => unit_cost === 0 && line_subtotal === 0 && unit_cost_micros <= 0;

/** Of one in the unit of the line, by what the whole line costs: the price of a single piece is rounded. */
export function poLineEntryPrice(line: OrderedPrice): number | undefined {
  const { unit_cost, line_subtotal = 0 } = line;
  if (unit_cost === undefined) return undefined;
  const factor = lineFactor(line);
  const ordered = qtyMicros(line.quantity_ordered);
  if (factor === 1 || line_subtotal === 0 || ordered === 0n) return unit_cost * factor;
  const value = BigInt(line_subtotal) * BigInt(factor) * MICROS;
  return Number((value * 2n + ordered) / (ordered * 2n));
}

/** Begun ones first, then by the day on which they should come, then the oldest. */
export function receivableOrder<
  Order extends { status: string; expected_at?: string | undefined; created_at: string },
>(orders: readonly Order[]): Order[] {
  const key = ({ status, expected_at, created_at }: Order) =>
    `${status === 'partially_received' ? 0 : 1}${expected_at?.slice(0, 10) || '9999'}${created_at}`;
  return [...orders].sort((a, b) => (key(a) < key(b) ? -1 : key(a) > key(b) ? 1 : 0));
}
