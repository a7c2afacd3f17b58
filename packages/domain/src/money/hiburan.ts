import type { MoneyMinor } from './amounts.ts';
import type { TaxCode } from './lineTotals.ts';
import { type ById, lookUp } from './lookUp.ts';

export interface HiburanCategory {
  /** Empty at the top. */
  parentId: string;
  archived: boolean;
}

/** `set` tells a category with a zero rate, which is still entertainment, from one without any rate. */
export interface HiburanRate {
  readonly bp: number;
  readonly set: boolean;
}

/** How many ancestors above a line's own category may hold its rate; also ends a circle of parents. */
export const HIBURAN_MAX_DEPTH = 8;

const NO_RATE: HiburanRate = { bp: 0, set: false };

export function resolveHiburan(
  categoryId: string,
  categories: ById<HiburanCategory>,
  rates: ById<number>,
): HiburanRate {
  let id = categoryId;
  for (let depth = 0; depth <= HIBURAN_MAX_DEPTH && id !== ''; depth += 1) {
    const category = lookUp(categories, id);
    if (!category || category.archived) break;
    const bp = lookUp(rates, id);
    if (bp !== undefined) return { bp: Math.max(bp, 0), set: true };
    id = category.parentId;
  }
  return NO_RATE;
}

export function resolveHiburanRate(
  categoryId: string,
  categories: ById<HiburanCategory>,
  rates: ById<number>,
): number {
  return resolveHiburan(categoryId, categories, rates).bp;
}

const isHiburan = ({ bp, set }: HiburanRate) => set || bp > 0;

/** A package follows its own category, else its contents as long as they all agree. */
export function resolvePaketHiburan(own: HiburanRate, contents: readonly HiburanRate[]): HiburanRate {
  if (isHiburan(own)) return { bp: Math.max(own.bp, 0), set: true };
  const [first] = contents;
  const agreed = first && contents.every((rate) => isHiburan(rate) && rate.bp === first.bp);
  return agreed ? { bp: Math.max(first.bp, 0), set: true } : NO_RATE;
}

export interface HiburanLineFacts {
  /** The line uses a session of a package, which was taxed when it was sold. */
  paketUse: boolean;
  paketAddOnMinor: MoneyMinor;
  applyPpn: boolean;
  /** The business is registered for PPN. */
  pkp: boolean;
  ppnBp: number;
  hiburanSet: boolean;
  hiburanBp: number;
  /** "service", "goods", "paket" or another class that is never entertainment. */
  revenueClass: string;
  includeGoods: boolean;
  ppnOnHiburanLines: boolean;
}

export function hiburanLineCodes(line: HiburanLineFacts): { code: TaxCode; bp: number }[] {
  if (line.paketUse && line.paketAddOnMinor <= 0) return [];
  const taxedClass =
    line.revenueClass === 'service' ||
    line.revenueClass === 'paket' ||
    (line.revenueClass === 'goods' && line.includeGoods);
  const hiburan = taxedClass && isHiburan({ bp: line.hiburanBp, set: line.hiburanSet });
  const ppn = line.applyPpn && line.pkp && line.ppnBp > 0 && (!hiburan || line.ppnOnHiburanLines);

  const codes: { code: TaxCode; bp: number }[] = [];
  if (ppn) codes.push({ code: 'PPN', bp: line.ppnBp });
  if (hiburan && line.hiburanBp > 0) codes.push({ code: 'PAJAK_HIBURAN', bp: line.hiburanBp });
  return codes;
}

/** Whether the price typed on an open line holds its tax; the cashier's own choice goes first. */
export function openLineTaxInclusive(line: {
  chosen?: boolean | null;
  pricesIncludeTax: boolean;
  hiburanSet: boolean;
  hiburanBp: number;
}): boolean {
  return line.chosen ?? (line.pricesIncludeTax && isHiburan({ bp: line.hiburanBp, set: line.hiburanSet }));
}
