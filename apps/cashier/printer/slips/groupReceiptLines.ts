import type { LinePromo } from '@meradin/wire/payment/receipts';
import type { ReceiptLine } from '../../payment/receiptSnapshot';

/** What was ordered in several rounds prints once. The given lines stay as they are: a reprint groups them again. */
export function groupReceiptLines(lines: readonly ReceiptLine[]): ReceiptLine[] {
  const printed: ReceiptLine[] = [];
  const places = new Map<string, number>();
  lines.forEach((line, at) => {
    const key = isAlone(line, lines[at + 1]) ? undefined : keyOf(line);
    const place = key === undefined ? undefined : places.get(key);
    if (place === undefined) {
      if (key !== undefined) places.set(key, printed.length);
      printed.push(line);
      return;
    }
    const first = printed[place]!;
    const lineDiscount = (first.lineDiscount ?? 0) + (line.lineDiscount ?? 0);
    printed[place] = {
      ...first,
      qty: first.qty + line.qty,
      lineTotal: first.lineTotal + line.lineTotal,
      ...(lineDiscount > 0 && { lineDiscount }),
      promos: together([...(first.promos ?? []), ...(line.promos ?? [])]),
      serialNos: [...(first.serialNos ?? []), ...(line.serialNos ?? [])],
    };
  });
  return printed;
}

/** An offer that gave one unit of each of two lines gave two. */
function together(promos: readonly LinePromo[]): LinePromo[] {
  const offers = new Map<string, LinePromo>();
  for (const promo of promos) {
    const key = JSON.stringify([promo.free, promo.name_localized]);
    const before = offers.get(key);
    offers.set(key, before ? { ...before, units: before.units + promo.units } : promo);
  }
  return [...offers.values()];
}

/** Packages stay together with their parts. */
const isAlone = (line: ReceiptLine, next: ReceiptLine | undefined): boolean =>
  Boolean(line.isBundleChild || next?.isBundleChild);

const keyOf = ({
  name,
  variant,
  unitPrice,
  note,
  allergy,
  played,
  people,
  modifiers = [],
}: ReceiptLine): string =>
  JSON.stringify([name, variant, unitPrice, note?.trim(), allergy, played, people, modifiers]);
