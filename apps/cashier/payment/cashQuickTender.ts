const BIG_BILL = 100_000;
const LADDER = [50_000, 100_000, 150_000, 200_000, 300_000, 500_000];
const HOW_MANY = 3;

const nextAbove = (amount: number, step: number) => (Math.floor(amount / step) + 1) * step;

/** What guests are likely to hand over for a bill. Never the exact amount, which has its own button. */
export function computeCashQuickTender(due: number): number[] {
  if (!Number.isFinite(due) || due <= 0) return [];
  const bill = Math.ceil(due);
  const likely = [nextAbove(bill, 5_000)];
  if (bill < BIG_BILL) {
    likely.push(50_000, 100_000);
    if (bill >= 50_000) likely.push(nextAbove(bill, 10_000));
  } else {
    likely.push(nextAbove(bill, 10_000), nextAbove(bill, 50_000));
    likely.push(...LADDER.filter((amount) => amount > bill).slice(0, 1));
  }
  const amounts = [...new Set(likely)]
    .filter((amount) => amount > bill)
    .sort((a, b) => a - b)
    .slice(0, HOW_MANY);
  while (amounts.length < HOW_MANY) amounts.push(nextAbove(amounts.at(-1) ?? bill, 50_000));
  return amounts;
}
