import { type CutRule, sum } from '../../bill/divide.ts';

/** How long they played stays what it was. */
const MINUTES = ['billedMinutes', 'prepaidMinutes', 'packageMinutes', 'overtimeMinutes'];

/** How played time came to its price, where guests share it: each has paid for some of the minutes. */
export const partOfTime: CutRule<Record<string, unknown>> = (detail, weights) => {
  const fields = Object.entries(detail).map(([name, value]) => {
    const isShared = MINUTES.includes(name) && typeof value === 'number';
    return [name, isShared ? sum(value, weights) : weights.map(() => value)] as const;
  });
  return weights.map((_, at) => Object.fromEntries(fields.map(([name, shares]) => [name, shares[at]])));
};
