/** Each store of begun orders adds itself here at start-up. */
export const cartKeepers: {
  /** Whether the outlet has begun orders on this device. */
  has: (outletId: string) => boolean;
  /** Drops everything that `has` counts: what stayed would block each later sign-out. */
  clear: (outletId: string) => void;
}[] = [];

export const hasUnfinishedCarts = (outletId: string | null | undefined): boolean =>
  Boolean(outletId) && cartKeepers.some((keeper) => keeper.has(outletId!));

export function clearUnfinishedCarts(outletId: string): void {
  for (const keeper of cartKeepers) keeper.clear(outletId);
}
