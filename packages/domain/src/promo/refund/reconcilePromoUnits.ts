/*
 * Rebuilds the discount records of one promotion for a new net total, within what other promotions
 * left of each line. A tally per line is shared by all steps: other promotions are entered first,
 * and each placement then adds to it, so later limits see what earlier pieces used. The net is
 * settled before the tax, because pieces round their gross one by one and only the full set shows
 * how far they are off together.
 */
import type { MoneyMinor } from '../../money/amounts.ts';
import { largestRemainder } from '../../money/largestRemainder.ts';
import { mulDivHalfUp } from '../../money/mulDiv.ts';
import { wholeNumber } from '../engine/storedFields.ts';
import type { PromoEngineLine, PromoUnit } from '../engine/types.ts';

type Line = Pick<PromoEngineLine, 'id' | 'itemId' | 'qty' | 'lineNet' | 'lineGross' | 'fixed'>;

/** How much of a line is discounted so far, by all promotions together. */
interface LineUse {
  line: Line;
  net: MoneyMinor;
  gross: MoneyMinor;
  /** Units that other promotions gave away, and units that this one discounts. */
  freeElsewhere: number;
  covered: number;
}

/**
 * A record in the making. It keeps its line's tally at hand, so that a later change to the gross
 * can be made in both.
 */
interface Placed {
  use: LineUse;
  units: number;
  net: MoneyMinor;
  gross: MoneyMinor;
  free: boolean;
}

/**
 * Spreads one promotion's discount anew so that its net total is `targetNet`: first where it already was,
 * then on lines that still have room. What finds no room is dropped.
 */
export function reconcilePromoUnits(
  units: readonly PromoUnit[],
  promotionId: string,
  targetNet: MoneyMinor,
  lines: readonly Line[],
): PromoUnit[] {
  const own = units.filter((unit) => unit.promotionId === promotionId);
  const ownNet = own.reduce((sum, unit) => sum + unit.discountNet, 0);
  // Comes before the check for zero, so records that add up to nothing are kept when the target is
  // zero too.
  if (ownNet === targetNet) return own.map((unit) => ({ ...unit }));
  if (targetNet <= 0) return [];

  const uses = usesOf(
    lines,
    units.filter((unit) => unit.promotionId !== promotionId),
  );
  // Records without any net give no proportions to share by, so the whole target goes to the
  // passes.
  const placed: Placed[] = ownNet > 0 ? placeOnOwn(own, targetNet, uses) : [];
  let missing = targetNet - placed.reduce((sum, piece) => sum + piece.net, 0);
  for (const mayTake of PASSES) {
    if (missing <= 0) break;
    // Filtered anew in each pass, since placements change which lines are covered and which have
    // units left.
    const more = placeOnFree([...uses.values()].filter(mayTake), missing);
    missing -= more.reduce((sum, piece) => sum + piece.net, 0);
    placed.push(...more);
  }
  correctGross(placed);
  return placed.map(({ use, units: covered, net, gross, free }) => ({
    lineId: use.line.id,
    promotionId,
    units: covered,
    discountNet: net,
    discountGross: gross,
    free,
  }));
}

/** Catalogue items that the promotion doesn't touch yet come first, lines without an item last. */
const PASSES: readonly ((use: LineUse) => boolean)[] = [
  (use) => use.line.itemId !== '' && use.covered === 0 && uncovered(use) > 0,
  (use) => use.line.itemId !== '' && use.covered > 0 && uncovered(use) > 0,
  (use) => use.line.itemId === '' && uncovered(use) > 0,
];

function usesOf(lines: readonly Line[], others: readonly PromoUnit[]): Map<string, LineUse> {
  const uses = new Map<string, LineUse>();
  for (const line of lines) {
    // The first line with an id counts; a repeated one would replace its tally.
    if (uses.has(line.id)) continue;
    const whole = { ...line, qty: wholeNumber(line.qty) };
    uses.set(line.id, { line: whole, net: 0, gross: 0, freeElsewhere: 0, covered: 0 });
  }
  for (const unit of others) {
    const use = uses.get(unit.lineId);
    if (!use) continue;
    use.net += unit.discountNet;
    use.gross += unit.discountGross;
    // A partial discount uses up money but no units, so this promotion may still lie on the same
    // units.
    if (unit.free) use.freeElsewhere += unit.units;
  }
  return uses;
}

function placeOnOwn(own: readonly PromoUnit[], target: MoneyMinor, uses: Map<string, LineUse>): Placed[] {
  // A target of 2.000 over records of 1.000 and 3.000 gives 500 and 1.500.
  const shares = largestRemainder(
    target,
    own.map((unit) => unit.discountNet),
  );
  return own.flatMap((unit, index) => {
    const use = uses.get(unit.lineId);
    // The room is read after the records before it were placed, so two records on one line can't
    // exceed its net together.
    const net = use ? Math.min(shares[index]!, room(use), partOf(use.line, 'lineNet', unit.units)) : 0;
    if (!use || net <= 0) return [];
    // Keeps the record's own proportion of tax: 1.110 on 1.000 becomes 555 on 500. Without usable
    // amounts the line's proportion stands in.
    const grossCap =
      unit.discountNet > 0 && unit.discountGross > 0
        ? mulDivHalfUp(unit.discountGross, net, unit.discountNet)
        : withTax(use.line, net);
    return place(use, unit.units, net, grossCap, unit.free && net >= unit.discountNet);
  });
}

function placeOnFree(uses: readonly LineUse[], missing: MoneyMinor): Placed[] {
  // The net is a divisor when tax is added, so lines without one must be gone by here.
  const open = uses.filter(({ line }) => !line.fixed && line.lineNet > 0 && line.lineGross > 0);
  const caps = open.map((use) => Math.min(room(use), partOf(use.line, 'lineNet', uncovered(use))));
  // With the amount held to the sum of the caps and shared by them, no share passes its cap:
  // 20.000 over caps of 10.000 and 30.000 gives 5.000 and 15.000.
  const amount = Math.min(
    missing,
    caps.reduce((sum, cap) => sum + cap, 0),
  );
  const shares = largestRemainder(amount, caps);
  return open.flatMap((use, index) => {
    const net = shares[index]!;
    return net > 0 ? place(use, uncovered(use), net, withTax(use.line, net), false) : [];
  });
}

function place(use: LineUse, units: number, net: MoneyMinor, grossCap: MoneyMinor, free: boolean): Placed {
  const { line } = use;
  // Besides the given cap, the gross stays within the price of its units and what is left of the
  // line.
  const gross = taxIsOnTop(line)
    ? net
    : Math.min(grossCap, partOf(line, 'lineGross', units), Math.max(0, line.lineGross - use.gross));
  use.net += net;
  use.gross += gross;
  use.covered += units;
  return { use, units, net, gross, free };
}

/** Moves single rupiah until the discount holds as much tax as the lines it lies on, or no piece can move. */
function correctGross(placed: readonly Placed[]): void {
  const lines = [...new Set(placed.map((piece) => piece.use.line))];
  const sum = (amounts: readonly number[]) => amounts.reduce((total, amount) => total + amount, 0);
  const lineNet = sum(lines.map((line) => line.lineNet));
  if (lineNet <= 0) return;
  const net = sum(placed.map((piece) => piece.net));
  // A net of 1.000 on lines of 10.000 net and 11.100 gross should hold 1.110 gross.
  const target = mulDivHalfUp(net, sum(lines.map((line) => line.lineGross)), lineNet);
  let missing = target - sum(placed.map((piece) => piece.gross));

  // Each round moves at most one rupiah per piece, which spreads the correction. A round without a
  // move ends the loop, or it would run forever once all pieces are at their limits.
  for (let moved = true; moved && missing !== 0; ) {
    moved = false;
    for (const piece of placed) {
      if (missing === 0) break;
      const step = Math.sign(missing);
      // A gross may fall only to its net, and pieces on lines without tax keep the two equal.
      if (taxIsOnTop(piece.use.line) || !(step > 0 ? canRise(piece) : piece.gross > piece.net)) continue;
      piece.gross += step;
      // The tally must move along, because other pieces on the same line check it before they
      // rise.
      piece.use.gross += step;
      missing -= step;
      moved = true;
    }
  }
}

function canRise({ use, units, gross }: Placed): boolean {
  return gross < partOf(use.line, 'lineGross', units) && use.gross < use.line.lineGross;
}

function taxIsOnTop(line: Line): boolean {
  return line.lineGross === line.lineNet;
}

function room({ line, net }: LineUse): MoneyMinor {
  return Math.max(0, line.lineNet - net);
}

/**
 * May drop below zero when records name more units than the line has, so callers test for more
 * than zero.
 */
function uncovered({ line, freeElsewhere, covered }: LineUse): number {
  return line.qty - freeElsewhere - covered;
}

/** What some units of the line cost. */
function partOf(line: Line, key: 'lineNet' | 'lineGross', units: number): MoneyMinor {
  // The whole line returns its exact amount, which also avoids dividing by a quantity of zero. Two
  // of three units at 20.000 in all cost 13.333.
  return units >= line.qty ? line[key] : mulDivHalfUp(line[key], units, line.qty);
}

function withTax(line: Line, net: MoneyMinor): MoneyMinor {
  return mulDivHalfUp(net, line.lineGross, line.lineNet);
}
