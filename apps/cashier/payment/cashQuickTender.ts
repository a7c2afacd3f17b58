const SINGLE_NOTES = [5_000, 10_000, 20_000, 50_000, 100_000];
const NOTE = 100_000;
const HOW_MANY = 3;

const nextAbove = (amount: number, step: number) => (Math.floor(amount / step) + 1) * step;

/** What guests are likely to hand over for a bill. Never the exact amount, which has its own button. */
export function computeCashQuickTender(due: number): number[] {
  if (!Number.isFinite(due) || due <= 0) return [];
  const bill = Math.ceil(due);
  // One note that is enough comes to hand first; above the largest, several of them.
  const notes = bill < NOTE ? SINGLE_NOTES.filter((note) => note > bill) : [nextAbove(bill, NOTE)];
  const rounder = [5_000, 10_000, 50_000].map((step) => nextAbove(bill, step));
  const likely = [...new Set([...notes, ...rounder])].slice(0, HOW_MANY);
  while (likely.length < HOW_MANY) likely.push(nextAbove(Math.max(...likely), NOTE));
  return likely.sort((a, b) => a - b);
}
