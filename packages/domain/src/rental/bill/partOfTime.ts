import { type CutRule, divide, sum } from '../../bill/divide.ts';

type Detail = Record<string, {}>;

/** Minutes that were billed, whoever pays for them. */
const minutes: CutRule<{}> = (value, weights) =>
  typeof value === 'number' ? sum(value, weights) : weights.map(() => value);

const MINUTES = {
  billedMinutes: minutes,
  playedMinutes: minutes,
  prepaidMinutes: minutes,
  packageMinutes: minutes,
  overtimeMinutes: minutes,
};

/** How played time came to its price, where guests share it: each has paid for some of the minutes. */
export const partOfTime: CutRule<Record<string, unknown>> = (detail, weights) =>
  divide(detail as Detail, MINUTES, weights);
