import { addAmounts, type MoneyMinor } from '@meradin/domain/money/amounts';
import { formatIDR, formatNumber } from '@meradin/domain/money/formatIDR';
import type { RefundCash } from '@meradin/domain/money/roundRefundCash';
import { type RefundTenderPlan, refundCashHandOver } from '@meradin/domain/refund/planRefundTenders';
import type { RecentOrder } from '../../api/transactions/recentOrders';
import type { Translate } from '../../i18n/translate';
import type { RefundResult } from '../api/orderReversals';

/** How the money goes back, before and after it did. */
export interface RefundWay {
  legs: RefundTenderPlan;
  cash: RefundCash;
  /** Those that go back, where some of it was paid with points. */
  points: number;
}

export interface RefundLegLine {
  key: string;
  label: string;
  value: string;
  isCash: boolean;
}

const LEG_KEYS: Record<string, string> = {
  bon: 'refundTenders.offBon',
  aggregator_returned: 'refundTenders.viaGateway',
  saldo: 'refundTenders.toSaldo',
  stamp: 'refundTenders.toStampCard',
  points: 'refundTenders.toPoints',
};

/** The cash comes last: it is what the cashier hands over next. */
export function refundLegLines(
  { legs, cash, points }: RefundWay,
  t: Translate,
  labelOf: (method: string) => string,
): RefundLegLine[] {
  const lines = legs
    .filter((leg) => leg.kind !== 'rail' || isByHand(leg))
    .map(({ kind, method, amount }, at) => ({
      key: `${kind}${at}`,
      label:
        kind === 'rail' ? t('refundTenders.toMethodTpl', { method: labelOf(method) }) : t(LEG_KEYS[kind]!),
      value:
        kind === 'points' && points > 0
          ? t('refundTenders.pointsValueTpl', { points: formatNumber(points), amount: formatIDR(amount) })
          : formatIDR(amount),
      isCash: false,
    }));
  const line = (key: 'rounding' | 'handOver', value: string) => ({
    key,
    label: t(`refundTenders.${key}`),
    value,
    isCash: key === 'handOver',
  });
  return [
    ...lines,
    ...(cash.rounding !== 0 ? [line('rounding', refundRoundingText(cash.rounding))] : []),
    ...(refundCashHandOver(legs) > 0 ? [line('handOver', formatIDR(cash.handOver))] : []),
  ];
}

export const refundRoundingText = (rounding: MoneyMinor): string =>
  `${rounding > 0 ? '-' : '+'}${formatIDR(Math.abs(rounding))}`;

/** What the main button does, in the words of what the cashier does next. */
export function refundLegsCta({ legs, cash }: RefundWay): { key: string; amount: MoneyMinor } {
  const total = addAmounts(legs.map(({ amount }) => amount));
  const rails = addAmounts(legs.filter(({ kind }) => kind === 'rail').map(({ amount }) => amount));
  if (refundCashHandOver(legs) > 0) {
    return { key: 'refundLineSheet.footer.ctaCash', amount: cash.handOver };
  }
  if (rails > 0 || legs.length === 0) return { key: 'refundLineSheet.footer.cta', amount: rails };
  const isBon = legs.every(({ kind }) => kind === 'bon');
  return { key: isBon ? 'refundLineSheet.footer.ctaBon' : 'refundLineSheet.footer.ctaRecord', amount: total };
}

/** Nothing moves this money but the cashier, on the card machine or wherever it came in. */
export const isByHand = ({ kind, method }: RefundTenderPlan[number]): boolean =>
  kind === 'rail' && method !== 'cash';

/** Whether the cashier has to read how the money goes back: not when all of it came and went in cash. */
export function refundLegsWorthShowing(
  legs: RefundTenderPlan,
  { payments }: Pick<RecentOrder, 'payments'>,
): boolean {
  if (legs.length !== 1) return legs.length > 1;
  const methods = new Set(payments.filter(({ amount }) => amount > 0).map(({ method }) => method));
  return legs[0]!.kind !== 'rail' || isByHand(legs[0]!) || methods.size > 1;
}

/** Of a refund that was booked; the order is still as it was before. */
export function refundTendersAfter(result: RefundResult, order: Pick<RecentOrder, 'payments'>): RefundWay {
  const legs = result.tenders.map((leg) => ({
    kind: leg.kind as RefundTenderPlan[number]['kind'],
    paymentId: leg.payment_id,
    method: leg.method,
    amount: leg.amount_minor,
  }));
  const cash = { handOver: result.cash_hand_over_minor, rounding: result.cash_rounding_minor ?? 0 };
  return { legs, cash, points: pointsBack(legs, order) };
}

/** Points are whole: each refund gives those that all of them together have made due. */
export const pointsBack = (legs: RefundTenderPlan, { payments }: Pick<RecentOrder, 'payments'>): number =>
  addAmounts(
    legs.map(({ kind, paymentId, amount: back }) => {
      const paid = payments.find(({ id }) => kind === 'points' && id === paymentId);
      if (!paid?.points) return 0;
      const { points, amount, refunded } = paid;
      const due = (returned: number) => Math.floor((points * Math.min(returned, amount)) / amount);
      return due(refunded + back) - due(refunded);
    }),
  );
