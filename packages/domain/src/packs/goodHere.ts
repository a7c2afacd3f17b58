export interface SoldLot {
  /** Where it was sold. */
  outlet_id: string;
  rules: { use_scope?: string | null | undefined };
}

/** Some packages are good only where they were sold. */
export const isGoodAt = ({ outlet_id, rules }: SoldLot, outletId: string): boolean =>
  rules.use_scope !== 'selling_outlet' || outlet_id === outletId;

/** A package ends with a date, which each outlet that takes it reads off its own clock. */
export const hasLapsed = (lastDay: string | null, today: string): boolean =>
  lastDay !== null && lastDay < today;
