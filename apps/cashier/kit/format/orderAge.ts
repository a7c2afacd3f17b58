import type { Translate } from '../../i18n/translate';

const STALE_AFTER_MIN = 180;
export const ABANDONED_AFTER_MIN = 720;

/** Whole minutes since then; 0 for a time that can't be read. */
export const elapsedMins = (time: string, now: number): number =>
  Math.max(0, Math.floor((now - Date.parse(time)) / 60_000)) || 0;

export function elapsedShort(minutes: number, t: Translate): string {
  const hours = Math.floor(minutes / 60);
  if (hours >= 24) return t('orders.board.elapsedDayTpl', { d: Math.floor(hours / 24), h: hours % 24 });
  if (hours > 0) return t('orders.board.elapsedHrTpl', { h: hours, m: minutes % 60 });
  return t('orders.board.elapsedMinTpl', { m: minutes });
}

/** How many bills somebody should look after. */
export const countNeedingAttention = (openedAt: readonly string[], now: number): number =>
  openedAt.filter((time) => stalenessFromMinutes(elapsedMins(time, now)) !== 'fresh').length;

/** Guests who left hours ago may have forgotten to pay, or the cashier to close their bill. */
export const stalenessFromMinutes = (minutes: number): 'fresh' | 'stale' | 'abandoned' =>
  minutes >= ABANDONED_AFTER_MIN ? 'abandoned' : minutes >= STALE_AFTER_MIN ? 'stale' : 'fresh';
