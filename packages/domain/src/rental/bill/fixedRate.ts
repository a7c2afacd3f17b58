/** The rate that played time was taxed with, as bills carry it: 1,000 basis points are "0.1". */
export const fixedRateOf = (bp: number): string => String(bp / 10_000);

/** The same as carts have it: "0.1" is "10". */
export function percentOfFixedRate(rate: string | undefined): string | undefined {
  const fraction = Number(rate);
  return rate === undefined || !Number.isFinite(fraction)
    ? undefined
    : String(Math.round(fraction * 10_000) / 100);
}

export const bpOfFixedRate = (rate: string | undefined): number =>
  Math.round(Number(rate ?? 0) * 10_000) || 0;
