import { addAmounts, type MoneyMinor } from '@meradin/domain/money/amounts';
import { formatIDR } from '@meradin/domain/money/formatIDR';
import type { RefundCash } from '@meradin/domain/money/roundRefundCash';
import { isSalesPlatform } from '@meradin/domain/outlet/salesPlatforms';
import { isCash, isMoney } from '@meradin/domain/refund/planHandBack';
import {
  type RefundTenderLeg,
  type RefundTenderPlan,
  refundCashHandOver,
} from '@meradin/domain/refund/planRefundTenders';
import { clockNow } from '../../api/http/serverClock';
import type { RecentOrder } from '../../api/transactions/recentOrders';
import type { Translate } from '../../i18n/translate';
import { fmtCount } from '../../kit/format/count';
import { PLATFORM_NAME } from '../../order/salesPlatform';
import type { RefundResult } from '../api/orderReversals';

/** How the money goes back, before and after it did. */
export interface RefundWay {
  legs: RefundTenderPlan;
  cash: RefundCash;
  /** Those that go back, where some of it was paid with points. */
  points: number;
  voucher: VoucherBack;
}

/** A voucher is a promise of goods: guests get it back with the last of them, and never its value in money. */
export interface VoucherBack {
  state: 'valid' | 'expired' | 'used' | 'worthless';
  code?: string;
}

export function voucherBack({ voucher }: Pick<RecentOrder, 'voucher'>, isWhole: boolean): VoucherBack {
  if (!voucher) return { state: 'worthless' };
  const { code, valid_to } = voucher;
  if (!isWhole) return { state: 'used', code };
  return { state: valid_to && Date.parse(valid_to) < clockNow() ? 'expired' : 'valid', code };
}

export interface RefundLegLine {
  key: string;
  label: string;
  value: string;
  isCash: boolean;
}

const LEG_KEYS: Record<string, string> = {
  bon: 'refundTenders.offDebt',
  aggregator_returned: 'refundTenders.viaGateway',
  saldo: 'refundTenders.toSaldo',
  stamp: 'refundTenders.toStampCard',
  points: 'refundTenders.toPoints',
};

/** The cash comes last: it is what the cashier hands over next. */
export function refundLegLines(
  { legs, cash, points, voucher }: RefundWay,
  t: Translate,
  labelOf: (method: string) => string,
): RefundLegLine[] {
  const lineOf = ({ kind, method, amount }: RefundTenderLeg) => {
    if (method === 'voucher') {
      const label = [labelOf(method), voucher.code].filter(Boolean).join(' ');
      return { label, value: t(`refundTenders.voucher.${voucher.state}`) };
    }
    return {
      label:
        kind === 'rail' ? t('refundTenders.toMethodTpl', { method: labelOf(method) }) : t(LEG_KEYS[kind]!),
      value:
        kind === 'points' && points > 0
          ? t('refundTenders.pointsValueTpl', { points: fmtCount(points), amount: formatIDR(amount) })
          : formatIDR(amount),
    };
  };
  const lines = legs
    .filter((leg) => !isCash(leg))
    .map((leg, at) => ({ key: `${leg.kind}${at}`, ...lineOf(leg), isCash: false }));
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
  const byHand = sentByHand(legs);
  if (refundCashHandOver(legs) > 0) {
    return { key: 'refundLineSheet.footer.ctaCash', amount: cash.handOver };
  }
  if (byHand > 0 || legs.length === 0) return { key: 'refundLineSheet.footer.cta', amount: byHand };
  const isDebt = legs.every(({ kind }) => kind === 'bon');
  return {
    key: isDebt ? 'refundLineSheet.footer.ctaDebt' : 'refundLineSheet.footer.ctaRecord',
    amount: total,
  };
}

/** Nothing moves this money but the cashier, on the card machine or wherever it came in. */
export const isByHand = (leg: RefundTenderLeg): boolean =>
  isMoney(leg) && !isCash(leg) && !isSalesPlatform(leg.method);

export const sentByHand = (legs: RefundTenderPlan): MoneyMinor =>
  addAmounts(legs.filter(isByHand).map(({ amount }) => amount));

/** What the cashier has to do about it, and what not. */
export function refundNotes({ legs, voucher }: RefundWay, t: Translate): string[] {
  const byVoucher = addAmounts(legs.filter(({ method }) => method === 'voucher').map(({ amount }) => amount));
  const isKept = byVoucher > 0 && (voucher.state === 'used' || voucher.state === 'worthless');
  return [
    ...(legs.some(isByHand) ? [t('refundTenders.byHand')] : []),
    ...legs.flatMap(({ method }) =>
      isSalesPlatform(method) ? t('refundTenders.byPlatformTpl', { platform: PLATFORM_NAME[method] }) : [],
    ),
    ...(isKept ? [t(`refundTenders.voucherNote.${voucher.state}Tpl`, { amount: formatIDR(byVoucher) })] : []),
  ];
}

/** Whether the cashier has to read how the money goes back: not when all of it came and went in cash. */
export function refundLegsWorthShowing(
  legs: RefundTenderPlan,
  { payments }: Pick<RecentOrder, 'payments'>,
): boolean {
  if (legs.length !== 1) return legs.length > 1;
  const methods = new Set(payments.filter(({ amount }) => amount > 0).map(({ method }) => method));
  return !isCash(legs[0]!) || methods.size > 1;
}

/** Notes for a sale that was on account: its customer may owe for others. */
export const paysOutDebt = (
  { payments }: Pick<RecentOrder, 'payments'>,
  { cash_hand_over_minor: cash }: Pick<RefundResult, 'cash_hand_over_minor'>,
): boolean => cash > 0 && payments.some(({ method }) => method === 'tab');

/** Of a refund that was booked; the order is still as it was before. */
export function refundTendersAfter(
  result: Pick<RefundResult, 'tenders' | 'cash_hand_over_minor' | 'cash_rounding_minor' | 'frees_voucher'>,
  order: Pick<RecentOrder, 'payments' | 'voucher'>,
): RefundWay {
  const legs = result.tenders.map((leg) => ({
    kind: leg.kind as RefundTenderPlan[number]['kind'],
    paymentId: leg.payment_id,
    method: leg.method,
    amount: leg.amount_minor,
  }));
  const cash = { handOver: result.cash_hand_over_minor, rounding: result.cash_rounding_minor ?? 0 };
  const voucher = voucherBack(order, result.frees_voucher === true);
  return { legs, cash, points: pointsBack(legs, order), voucher };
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
