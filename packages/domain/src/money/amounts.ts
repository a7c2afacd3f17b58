/** Whole rupiah. Fields that hold it on the wire end in `_minor`. */
export type MoneyMinor = number;

/** Unit costs are finer than prices: whole millionths of a rupiah, in fields that end in `_micros`. */
export const MICROS_PER_RUPIAH = 1_000_000;

export function addAmounts(amounts: readonly MoneyMinor[]): MoneyMinor {
  return amounts.reduce((sum, amount) => sum + amount, 0);
}

export function subtractAmount(a: MoneyMinor, b: MoneyMinor): MoneyMinor {
  return a - b;
}
