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
    };
  });
  return printed;
}

/** An offer that gave one unit of each of two lines gave two. */
const together = (promos: readonly LinePromo[]): LinePromo[] =>
  promos.reduce<LinePromo[]>((all, promo) => {
    const same = all.find(
      ({ name_localized, free }) =>
        free === promo.free && JSON.stringify(name_localized) === JSON.stringify(promo.name_localized),
    );
    return same
      ? all.map((each) => (each === same ? { ...same, units: same.units + promo.units } : each))
      : [...all, promo];
  }, []);

/** Packages stay together with their parts. */
const isAlone = (line: ReceiptLine, next: ReceiptLine | undefined): boolean =>
  Boolean(line.isBundleChild || next?.isBundleChild);

const keyOf = ({ name, variant, unitPrice, note, allergy, modifiers = [] }: ReceiptLine): string =>
  JSON.stringify([name, variant, unitPrice, note?.trim(), allergy, modifiers]);
