import type { MoneyMinor } from '../money/amounts.ts';
import { formatQtyID } from '../money/formatQtyID.ts';
import { ratePerKg } from '../titipan/ratePerKg.ts';

/** Stands below a line of a receipt. Pages that anyone may open leave the name out. */
export interface ReceiptRow {
  name?: string;
  text?: string;
}

interface SoldWork {
  measured_grams?: number | null;
  /** At least the minimum of that day. */
  charged_grams?: number | null;
  bag_grams?: readonly number[] | null;
  /** What the till has told its customer. */
  receipt_rows?: readonly ReceiptRow[];
}

interface PaperWork {
  quantity?: string;
  weight_unit_label?: string;
  unit_price?: MoneyMinor;
  rows?: ReceiptRow[];
}

/**
 * What every receipt says of a line beside its name, amount and options. A wash is one in the books, while its customer
 * pays for kilograms. `amount` is that of the whole line.
 */
export function receiptWork(line: SoldWork, amount: MoneyMinor): PaperWork {
  const { measured_grams: grams, charged_grams: charged, bag_grams: bags, receipt_rows: told = [] } = line;
  const rows = [...(grams ? weightRows(grams, charged, bags) : []), ...told];
  return {
    ...(grams && {
      quantity: String(grams / 1_000),
      weight_unit_label: 'kg',
      unit_price: ratePerKg(amount, charged || grams),
    }),
    ...(rows.length > 0 && { rows }),
  };
}

/** In figures that read the same in every language. */
function weightRows(grams: number, charged: SoldWork['charged_grams'], bags: SoldWork['bag_grams']) {
  const kilograms = (weight: number) => formatQtyID(weight / 1_000);
  return [
    ...(bags && bags.length > 1 ? [{ text: `${bags.map(kilograms).join(' + ')} kg` }] : []),
    ...(charged && charged > grams ? [{ text: `min. ${kilograms(charged)} kg` }] : []),
  ];
}

export const receiptRowText = ({ name, text }: ReceiptRow): string =>
  [name, text].filter(Boolean).join(' - ');
