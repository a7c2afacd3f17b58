export interface DaysParams {
  /** Business days, both included. */
  from: string;
  to: string;
  /** All outlets when missing. */
  outletId?: string | undefined;
}

export const daysQuery = ({ from, to, outletId }: DaysParams): string =>
  `${new URLSearchParams({ from, to, ...(outletId && { outlet_id: outletId }) })}`;
