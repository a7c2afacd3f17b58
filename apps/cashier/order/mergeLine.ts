import type { CartLine, NewCartLine, PreorderMark } from './cartLine';
import { isSamePeople } from './linePeople';
import { isSameWash, withBags } from './weighedWork';

export interface MergeProbe {
  name: string;
  variantId: string | null;
  modifierIds: readonly string[];
  modifierQuantities?: Record<string, number>;
  note?: string;
  lineAddOn?: number;
}

const quantityKey = (quantities: Record<string, number> = {}) =>
  Object.keys(quantities)
    .sort()
    .map((id) => `${id}=${quantities[id]}`)
    .join(',');

/** The draft that one more of the same joins. Lines before `from` are at the kitchen already. */
export function findMergeableDraftLine(
  lines: readonly CartLine[],
  from: number,
  probe: MergeProbe,
  excluded?: ReadonlySet<string>,
): CartLine | undefined {
  if (probe.note?.trim() || probe.lineAddOn) return undefined;
  const options = probe.modifierIds.join(',');
  const quantities = quantityKey(probe.modifierQuantities);
  return lines
    .slice(from)
    .find(
      (line) =>
        line.name === probe.name &&
        (line.itemVariantId ?? '') === (probe.variantId ?? '') &&
        (line.modifierIds ?? []).join(',') === options &&
        quantityKey(line.modifierQuantities) === quantities &&
        !line.note?.trim() &&
        !excluded?.has(line.id),
    );
}

/** Something about it is its own: a discount, a serial number, who does it, a part in a package. */
export const standsAlone = (line: NewCartLine): boolean =>
  Boolean(
    line.serialNos?.length ||
      !line.itemId ||
      line.isOpenItem ||
      line.lineKind ||
      line.localId ||
      line.parentLocalId ||
      line.bundleSlotId ||
      line.kuotaMemberId ||
      line.member ||
      line.kursus?.enrolmentId ||
      line.kelas ||
      line.paketCharge ||
      line.paketUse ||
      line.rentalFine ||
      line.allergy ||
      line.cls === 'service' ||
      line.cls === 'member' ||
      line.minPrice !== undefined ||
      line.weighed ||
      (line.lineDiscount ?? 0) > 0,
  );

/** Puts a new line into the cart: onto a like draft, else behind everything. */
export function mergeOrAppendLine(
  order: readonly CartLine[],
  baseline: number,
  line: NewCartLine,
  id: string,
  excluded: ReadonlySet<string> = new Set(),
): { order: CartLine[]; lineId: string } {
  const into = lineToJoin(order, baseline, line, excluded);
  if (!into) return { order: [...order, { ...line, id }], lineId: id };
  const joined = line.weighed ? withBags(into, line.weighed) : { ...into, qty: into.qty + line.qty };
  return { order: order.map((each) => (each === into ? joined : each)), lineId: into.id };
}

function lineToJoin(
  order: readonly CartLine[],
  baseline: number,
  line: NewCartLine,
  excluded: ReadonlySet<string>,
): CartLine | undefined {
  if (line.weighed) {
    return order
      .slice(baseline)
      .find(
        (each) => isSameWash(each, line) && isSamePeople(each.people, line.people) && !excluded.has(each.id),
      );
  }
  if (standsAlone(line) || line.pieceLabel) return undefined;
  const others = order.filter(
    (each) =>
      standsAlone(each) ||
      each.itemId !== line.itemId ||
      // Its price has changed since: both are on the bill as they were said.
      each.basePrice !== line.basePrice ||
      !isSamePromise(each.preorderMark, line.preorderMark) ||
      !isSamePeople(each.people, line.people),
  );
  const found = findMergeableDraftLine(
    order,
    baseline,
    {
      name: line.name,
      variantId: line.itemVariantId ?? null,
      modifierIds: line.modifierIds ?? [],
      modifierQuantities: line.modifierQuantities,
      note: line.note,
      lineAddOn: line.lineAddOn,
    },
    new Set([...excluded, ...others.map((each) => each.id)]),
  );
  return found && !((found.lineAddOn ?? 0) > 0) ? found : undefined;
}

/** What is ordered for later is no part of what goes home now, nor of what comes on another day. */
const isSamePromise = (a: PreorderMark | undefined, b: PreorderMark | undefined): boolean =>
  a?.readyDate === b?.readyDate && a?.payTiming === b?.payTiming;
