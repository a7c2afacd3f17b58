import { formatIDR } from '@meradin/domain/money/formatIDR';
import { lineGrossMinor } from '@meradin/domain/money/lineTotals';
import { formatLooseAmount } from '@meradin/domain/money/looseAmount';
import type { Vertical } from '@meradin/domain/outlet/vertical';
import type { CartLine, NewCartLine } from './cartLine';

/** Measured goods are typed in grams or centimetres, and priced by the kilogram or the metre. */
export type OpenUnit = 'pcs' | 'g' | 'cm';

export const OPEN_NAME_MAX = 120;
export const OPEN_PRICE_CAP = 999_999_999;
export const OPEN_AMOUNT_CAP = 100_000;

const PRICED_BY = { g: { size: 1_000, label: 'kg' }, cm: { size: 100, label: 'm' } };

/** Something that no catalog has, as a cashier types it. */
export interface OpenItem {
  name: string;
  unit: OpenUnit;
  /** Of one piece, one kilogram or one metre. */
  price: number;
  /** Grams or centimetres; of no meaning for pieces. */
  amount: number;
  qty: number;
  categoryId?: string;
  applyPpn: boolean;
  applyPb1: boolean;
  taxInclusive: boolean;
  /** Where people earn on what they do and sell. */
  cls?: 'service' | 'goods';
}

export const unitsForVertical = (vertical: Vertical | undefined, isPerKg = false): readonly OpenUnit[] => {
  if (vertical === 'service') return isPerKg ? ['pcs', 'g'] : ['pcs'];
  return vertical === 'retail' ? ['pcs', 'g', 'cm'] : ['pcs', 'g'];
};

/** What it comes to, before taxes that aren't in its price. */
export const openItemTotal = ({ unit, price, amount, qty }: OpenItem): number =>
  unit === 'pcs' ? price * qty : lineGrossMinor(price, amount / PRICED_BY[unit].size);

export function isOpenItemComplete(item: OpenItem): boolean {
  const name = item.name.trim();
  return name !== '' && name.length <= OPEN_NAME_MAX && openItemTotal(item) > 0;
}

export function formatMeasure(unit: OpenUnit, amount: number): string {
  const { big, unitLabel } = formatLooseAmount(amount, unit);
  return `${big} ${unitLabel}`;
}

const measureNote = ({ unit, amount, price }: OpenItem): string =>
  unit === 'pcs' ? '' : `${formatMeasure(unit, amount)} · ${formatIDR(price)}/${PRICED_BY[unit].label}`;

/** A measured line is one thing with its price; its note tells the guest and the kitchen how much it is. */
export function openLineFromDraft(item: OpenItem, note = ''): NewCartLine {
  const { unit, amount, price, applyPpn, applyPb1 } = item;
  return {
    name: item.name.trim(),
    qty: item.qty,
    price,
    isOpenItem: true,
    openTaxable: applyPpn || applyPb1,
    openApplyPpn: applyPpn,
    openApplyPb1: applyPb1,
    openTaxInclusive: item.taxInclusive,
    openCategoryId: item.categoryId,
    ...(item.cls && { cls: item.cls }),
    openUnit: undefined,
    openAmount: undefined,
    openRate: undefined,
    ...(unit !== 'pcs' && {
      qty: 1,
      price: openItemTotal(item),
      openUnit: unit,
      openAmount: amount,
      openRate: price,
    }),
    note: [note, measureNote(item)].filter(Boolean).join(' · ') || undefined,
  };
}

/** As it was typed. */
export const draftFromOpenLine = (line: CartLine): OpenItem => ({
  name: line.name,
  unit: line.openUnit ?? 'pcs',
  price: line.openRate ?? line.price,
  amount: line.openAmount ?? 0,
  qty: line.qty,
  categoryId: line.openCategoryId,
  applyPpn: line.openApplyPpn ?? line.openTaxable ?? false,
  applyPb1: line.openApplyPb1 ?? line.openTaxable ?? false,
  taxInclusive: line.openTaxInclusive === true,
  ...(line.cls && { cls: line.cls === 'goods' ? 'goods' : 'service' }),
});

/** Typed again; what else the line says stays. */
export function retypedLine(line: CartLine, item: OpenItem): CartLine {
  const measure = measureNote(draftFromOpenLine(line));
  const note = line.note ?? '';
  const own = measure && note.endsWith(measure) ? note.slice(0, -measure.length).replace(/ · $/, '') : note;
  return { ...line, ...openLineFromDraft(item, own) };
}

export interface Measure {
  unit: 'g' | 'cm';
  /** As its price goes by it: kilograms or metres. */
  label: string;
  size: number;
  rate: number;
  text: string;
}

const MEASURED = /([\d.,]+) (kg|g|m|cm) · Rp ([\d.]+)\/(kg|m)$/;

/** How much of it there is, as the note of a measured line says it; the order knows only its price. */
export function measureOfNote(note: string | undefined): Measure | null {
  const [text, amount = '', said, rate = '', label = ''] = MEASURED.exec(note ?? '') ?? [];
  if (!text) return null;
  const typed = Number(amount.replaceAll('.', '').replace(',', '.'));
  const size = said === label ? typed : typed / (label === 'kg' ? 1_000 : 100);
  return { unit: label === 'kg' ? 'g' : 'cm', label, size, rate: Number(rate.replaceAll('.', '')), text };
}

/** The same measured anew. */
export function withMeasure(note: string, { unit, rate, text }: Measure, size: number) {
  const amount = Math.round(size * PRICED_BY[unit].size);
  const item = { name: '', unit, price: rate, amount, qty: 1, ...NO_CHARGES };
  return { price: openItemTotal(item), note: note.replace(text, measureNote(item)) };
}
const NO_CHARGES = { applyPpn: false, applyPb1: false, taxInclusive: false };
