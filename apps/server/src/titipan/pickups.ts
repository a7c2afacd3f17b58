import type { TitipanStateRow } from './rows.ts';

type Bags = Pick<TitipanStateRow, 'bags_collected' | 'pickups'>;

export const fetchBags = ({ bags_collected, pickups = [] }: Bags, bags: number): Bags => ({
  bags_collected: bags_collected + bags,
  pickups: bags > 0 ? [...pickups, bags] : pickups,
});

/** The last ones are still here. What was fetched before them stays with its customer. */
export const keepBags = ({ bags_collected, pickups = [] }: Bags): Bags => ({
  bags_collected: bags_collected - (pickups.at(-1) ?? bags_collected),
  pickups: pickups.slice(0, -1),
});
