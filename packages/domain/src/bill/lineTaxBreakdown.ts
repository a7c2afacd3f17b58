/*
 * Splits one line into its net amount, its tax per code and its sum with taxes. Where the price
 * holds the taxes, they are taken out of it; otherwise they are added to it, and a fixed tax is
 * taken as it stands instead of applying the rules. Both ways return the same shape, in which
 * `included` tells which one it was.
 */
import type { MoneyMinor } from '../money/amounts.ts';
import { applyPercentBp, extractInclusiveTax } from '../money/percent.ts';

/** `rate` is a fraction: 0.11 for 11 %. */
export interface LineTaxRule {
  tax_code: string;
  rate: number;
}

export interface LineTaxInput {
  rules: readonly LineTaxRule[];
  /** Worked out elsewhere, such as the tax of played time; the rules are not applied. */
  fixedTax?: { code: string; amount: MoneyMinor };
  /** Before any discount. */
  grossLine: MoneyMinor;
  /** What the taxes are taken on. */
  lineBase: MoneyMinor;
  /** A service charge that counts into the tax base of this line. */
  fixedService?: MoneyMinor;
  appliesSC: boolean;
  inclusive: boolean;
}

export interface LineTaxBreakdown {
  netPre: MoneyMinor;
  netBase: MoneyMinor;
  /** With its taxes. */
  goodsLine: MoneyMinor;
  appliesSC: boolean;
  perCode: Map<string, MoneyMinor>;
  pb1Bp: number;
  ppnBp: number;
  phBp: number;
  onTop: boolean;
  included: boolean;
}

export const rateBp = (rule: LineTaxRule): number => Math.round(rule.rate * 10_000);

export function lineTaxBreakdown(line: LineTaxInput): LineTaxBreakdown {
  const { rules, fixedTax, grossLine, lineBase, appliesSC } = line;
  const rateOf = (code: string) => {
    // Where a code has several rules, the last gives the reported rate, while `perCode` adds up
    // the amounts of all.
    const rule = rules.findLast((each) => each.tax_code === code);
    return rule ? rateBp(rule) : 0;
  };
  const rates = {
    pb1Bp: rateOf('PB1'),
    ppnBp: fixedTax ? 0 : rateOf('PPN'),
    phBp: fixedTax ? 0 : rateOf('PAJAK_HIBURAN'),
  };
  const perCode = new Map<string, MoneyMinor>();
  const add = (code: string, amount: MoneyMinor) => perCode.set(code, (perCode.get(code) ?? 0) + amount);

  if (line.inclusive && !fixedTax) {
    const combined = rules.reduce((sum, rule) => sum + rateBp(rule), 0);
    const { base, tax } = extractInclusiveTax(lineBase, combined, 'half_up');
    let rest = tax;
    rules.forEach((rule, at) => {
      const isLast = at === rules.length - 1;
      // The last rule takes what is left, so the parts add up to `tax`: 100 over three equal rates
      // is 33, 33 and 34. With all rates at 0, the division is skipped.
      const part = isLast ? rest : combined ? Math.round((tax * rateBp(rule)) / combined) : 0;
      rest -= part;
      add(rule.tax_code, part);
    });
    const netPre = extractInclusiveTax(grossLine, combined, 'half_up').base;
    return {
      netPre,
      netBase: base,
      goodsLine: base + tax,
      appliesSC,
      perCode,
      ...rates,
      onTop: false,
      included: true,
    };
  }

  if (fixedTax) add(fixedTax.code, fixedTax.amount);
  else
    for (const rule of rules)
      add(rule.tax_code, applyPercentBp(lineBase + (line.fixedService ?? 0), rateBp(rule), 'half_up'));
  // At 11 %, a base of 100,000 with a fixed service of 10,000 bears 12,100; `goodsLine` is then
  // 112,100, as the service itself isn't in it.
  const tax = [...perCode.values()].reduce((sum, amount) => sum + amount, 0);
  return {
    netPre: grossLine,
    netBase: lineBase,
    goodsLine: lineBase + tax,
    appliesSC,
    perCode,
    ...rates,
    onTop: tax !== 0,
    included: false,
  };
}
