const [MINUTE_MS, DAY_MS] = [60_000, 86_400_000];

export interface ReadyGoods {
  /** Moved in from a nota on paper, which tells only the day that was promised. */
  pindahan?: boolean | undefined;
  ready_at: string;
  status_changed_at: string;
}

/** Days are counted by the clock on the outlet's wall. */
export const dayAt = (ms: number, offsetMin: number): number =>
  Math.floor((ms + offsetMin * MINUTE_MS) / DAY_MS);

/** Since when somebody could have fetched it. */
export function readySince({ pindahan, ready_at, status_changed_at }: ReadyGoods): string {
  if (pindahan) return ready_at;
  return Date.parse(status_changed_at) > Date.parse(ready_at) ? status_changed_at : ready_at;
}

export const daysReady = (goods: ReadyGoods, at: { now: number; offsetMin: number }): number =>
  Math.max(0, dayAt(at.now, at.offsetMin) - dayAt(Date.parse(readySince(goods)), at.offsetMin));

/** Where an outlet has chosen nothing. */
export const DEFAULT_REMINDER_DAYS = 3;
