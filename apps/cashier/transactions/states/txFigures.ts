import type { MoneyMinor } from '@meradin/domain/money/amounts';
import type { RecentOrder, RefundsIssued } from '../../api/transactions/recentOrders';
import { METHOD_FAMILY_ORDER, type MethodFamily, methodFamily } from '../../payment/methodFamily';
import { isBookingDepositRow, isDebtSettlementRow, isTopUpRow } from './txCaption';
import { stillOwed } from './txState';
import { givenBackFrom, handedBack } from './txTenders';

const sum = (amounts: readonly number[]): number => amounts.reduce((total, amount) => total + amount, 0);

/** Takings: what is still owed, open or taken back is none yet, and whoever pays a debt buys nothing. */
const isRealised = (order: RecentOrder): boolean =>
  order.status === 'closed' &&
  !isDebtSettlementRow(order) &&
  !isTopUpRow(order) &&
  !isBookingDepositRow(order) &&
  stillOwed(order) === 0;

type Mix = { family: MethodFamily; amount: MoneyMinor }[];

const inOrder = (amounts: ReadonlyMap<MethodFamily, MoneyMinor>): Mix =>
  METHOD_FAMILY_ORDER.map((family) => ({ family, amount: amounts.get(family) ?? 0 })).filter(
    ({ amount }) => amount !== 0,
  );

/**
 * How the money came in. With the period's refunds these are taken off where they went out; without them, each
 * payment counts less what has gone back of it.
 */
export function computeMethodMix(orders: readonly RecentOrder[], issued?: RefundsIssued): Mix {
  const amounts = new Map<MethodFamily, MoneyMinor>();
  const add = (method: string, amount: MoneyMinor) => {
    const family = methodFamily(method);
    amounts.set(family, (amounts.get(family) ?? 0) + amount);
  };
  for (const { method, amount, refunded } of orders.filter(isRealised).flatMap(({ payments }) => payments)) {
    const kept = issued ? amount : amount - refunded;
    if (kept > 0) add(method, kept);
  }
  for (const { method, amount_minor } of issued?.by_method ?? []) add(method, -amount_minor);
  const change = issued ? orders.filter(isRealised).flatMap(handedBack) : [];
  for (const { method, amount } of change) add(method, -amount);
  return inOrder(amounts);
}

/** A debt counts under the method by which it was paid in the end. */
function withSettledDebts(mix: Mix, orders: readonly RecentOrder[]): Mix {
  const amounts = new Map(mix.map(({ family, amount }) => [family, amount]));
  const settlements = orders.filter((order) => isDebtSettlementRow(order) && order.status !== 'voided');
  for (const { method, amount, refunded } of settlements.flatMap(({ payments }) => payments)) {
    const paid = amount - refunded;
    if (paid <= 0) continue;
    const family = methodFamily(method);
    amounts.set(family, (amounts.get(family) ?? 0) + paid);
    amounts.set('debt', Math.max(0, (amounts.get('debt') ?? 0) - paid));
  }
  return inOrder(amounts);
}

export interface TenderSplit {
  cashPct: number;
  nonCashPct: number;
  pointsPct: number;
  pointsMinor: MoneyMinor;
}

/** Whole percents that make 100; null for a period that took no money. */
export function computeTenderSplit(
  orders: readonly RecentOrder[],
  issued?: RefundsIssued,
): TenderSplit | null {
  const taken = withSettledDebts(computeMethodMix(orders, issued), orders).filter(({ amount }) => amount > 0);
  const total = sum(taken.map(({ amount }) => amount));
  if (total <= 0) return null;
  const of = (wanted: MethodFamily) => taken.find(({ family }) => family === wanted)?.amount ?? 0;
  const share = (amount: MoneyMinor) => Math.floor((amount * 200 + total) / (total * 2));
  const cashPct = share(of('cash'));
  const pointsPct = Math.min(share(of('points')), 100 - cashPct);
  return { cashPct, pointsPct, nonCashPct: 100 - cashPct - pointsPct, pointsMinor: of('points') };
}

export interface TxKpis {
  gross: MoneyMinor;
  refundTotal: MoneyMinor;
  /** Orders of which something went back. */
  refundCount: number;
  net: MoneyMinor;
  count: number;
}

export function computeTxKpis(orders: readonly RecentOrder[], issued?: RefundsIssued): TxKpis {
  const realised = orders.filter(isRealised);
  const gross = sum(realised.map(({ grand_total }) => grand_total));
  const refundTotal = issued?.amount_minor ?? sum(realised.map(givenBackFrom));
  return {
    gross,
    refundTotal,
    refundCount: issued?.order_count ?? realised.filter((order) => givenBackFrom(order) > 0).length,
    net: gross - refundTotal,
    count: realised.filter(({ no_sale }) => !no_sale).length,
  };
}

/** What customers still owe: no takings yet, and so what the takings lack of the listed sales. */
export const openDebts = (orders: readonly RecentOrder[]): MoneyMinor => sum(orders.map(stillOwed));

/** Whether there is still money that could go back. */
export const isRefundableOrder = ({ kind, status, payments }: RecentOrder): boolean =>
  kind !== 'rental_dp' &&
  kind !== 'saldo_topup' &&
  status === 'closed' &&
  sum(payments.map(({ amount, refunded }) => amount - refunded)) > 0;
