/** People and offers that name no outlet are for all of them. */
export const isForOutlet = (outletIds: readonly string[] | undefined, outletId: string): boolean =>
  !outletIds?.length || outletIds.includes(outletId);
