import { type ReadyGoods, readySince } from './waiting.ts';

const DAY_MS = 86_400_000;

interface LeftGoods extends ReadyGoods {
  status: string;
  final_notice_sent_at?: string | null | undefined;
  /** The outlet's days when the goods came in, where it had any. */
  unclaimed_days?: number | undefined;
}

interface UnclaimedRules {
  unclaimed_action?: string | undefined;
  final_notice_days?: number | undefined;
}

/** So long somebody has to fetch what is ready; 0 for as long as they like. Later rules are for later goods. */
export const daysToFetch = (goods: Pick<LeftGoods, 'unclaimed_days'>, rules: UnclaimedRules): number =>
  rules.unclaimed_action === 'manager_close' ? (goods.unclaimed_days ?? rules.final_notice_days ?? 0) : 0;

/** Nobody has come for so long that a manager may close it. */
export function isUnclaimed(goods: LeftGoods, rules: UnclaimedRules, now: number): boolean {
  if (rules.unclaimed_action !== 'manager_close' || goods.status !== 'ready') return false;
  if (Date.parse(goods.final_notice_sent_at ?? '') >= Date.parse(goods.status_changed_at)) return true;
  const days = daysToFetch(goods, rules);
  return days > 0 && now >= Date.parse(readySince(goods)) + days * DAY_MS;
}
