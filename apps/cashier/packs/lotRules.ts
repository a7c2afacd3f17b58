import { mulDivHalfUp } from '@meradin/domain/money/mulDiv';
import { addMonths } from '@meradin/domain/schedule/calendarMonths';
import type { LedgerEntry, PaketLot } from '@meradin/wire/packs/packages';
import type { Translate } from '../i18n/translate';
import { percentDigits } from '../kit/format/percent';
import { lastDayOf } from './packageDay';

export type LotAction = 'extend' | 'transfer' | 'refund' | 'remove';

/** What a package lets its customer do with what is left: for each action null, or the code that says why not. */
export function lotRefusals({
  status,
  kind,
  rules,
  open_overdraw,
  expires_at,
}: PaketLot): Record<LotAction, string | null> {
  if (status !== 'active' && status !== 'expired') {
    return { extend: 'paketEnded', transfer: 'paketEnded', refund: 'paketEnded', remove: 'paketEnded' };
  }
  const isExpired = status === 'expired' && 'paketExpired';
  const isOver = open_overdraw && 'paketOverdrawn';
  return {
    extend: expires_at ? null : 'paketNeverEnds',
    transfer: (rules.transfer !== 'manager_pin' && 'paketTransferNotAllowed') || isOver || isExpired || null,
    refund:
      ((kind !== 'purchase' || rules.refund === 'none') && 'paketRefundNotAllowed') ||
      isExpired ||
      isOver ||
      null,
    remove: kind === 'opening' ? null : 'paketSold',
  };
}

/** The last day of a package that is good for so many months more, from its end or from today where that has passed. */
export function extendTo(
  lot: Pick<PaketLot, 'expires_at' | 'last_day'>,
  months: number,
  today: string,
): string {
  const lastDay = lastDayOf(lot);
  return addMonths(lastDay && lastDay > today ? lastDay : today, months);
}

/** Noon or later at any outlet: the server makes it the end of that day. */
export const momentOn = (day: string): string => `${day}T05:00:00.000Z`;

export interface RefundPreview {
  valueLeft: number;
  fee: number;
  /** "10", "2,5" */
  feePct: string;
}

export function refundPreview({ value_left_minor: valueLeft, rules }: PaketLot): RefundPreview {
  const rate = rules.refund === 'remaining_minus_fee' ? (rules.refund_fee_bp ?? 0) : 0;
  return {
    valueLeft,
    fee: mulDivHalfUp(valueLeft, rate, 10_000),
    feePct: percentDigits(rate),
  };
}

export const sessionsLeft = ({ contents }: PaketLot): number =>
  contents.reduce((sum, { sessions_left }) => sum + Math.max(0, sessions_left), 0);

/** What was agreed when it was sold: where it is good, how often on one visit, and what can be done with the rest. */
export function ruleLines({ rules, kind }: Pick<PaketLot, 'rules' | 'kind'>, t: Translate): string[] {
  const { refund, refund_fee_bp = 0, max_per_visit } = rules;
  const isBack = kind === 'purchase' && refund !== 'none';
  const fee = refund === 'remaining_minus_fee' ? refund_fee_bp : 0;
  return [
    t(rules.use_scope === 'selling_outlet' ? 'paketSesi.rule.here' : 'paketSesi.rule.anywhere'),
    ...(max_per_visit ? [t('paketSesi.rule.perVisit', { n: max_per_visit })] : []),
    ...(rules.addons_charged === false ? [t('paketSesi.rule.withOptions')] : []),
    ...(rules.transfer === 'manager_pin' ? [t('paketSesi.rule.transfer')] : []),
    !isBack
      ? t('paketSesi.rule.noRefund')
      : fee > 0
        ? t('paketSesi.rule.refundFee', { pct: percentDigits(fee) })
        : t('paketSesi.rule.refund'),
  ];
}

/** What happened to a package, and with whom. */
export const ledgerText = ({ kind, other_name: name }: LedgerEntry, t: Translate): string =>
  name ? t(`paketSesi.ledger.${kind}Tpl`, { name }) : t(`paketSesi.ledger.${kind}`);
