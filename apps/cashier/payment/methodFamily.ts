import type { RecentOrder } from '../api/transactions/recentOrders';
import type { Translate } from '../i18n/translate';
import { methodDisplayLabel } from './methodDisplayLabel';
import { builtinGroupOf } from './methodGroups';

/** What figures fold the ways to pay into, in the order in which they are told. */
export const METHOD_FAMILY_ORDER = [
  'cash',
  'qris',
  'kartu',
  'ewallet',
  'transfer',
  'debt',
  'points',
  'ayo',
  'other',
] as const;
export type MethodFamily = (typeof METHOD_FAMILY_ORDER)[number];

/** Also by the names that old records have. */
const FAMILIES: Partial<Record<string, MethodFamily>> = {
  edc_card: 'kartu',
  edc: 'kartu',
  card: 'kartu',
  bon: 'debt',
  loyalty_points: 'points',
};

const isFamily = (text: string | undefined): text is MethodFamily =>
  METHOD_FAMILY_ORDER.some((family) => family === text);

export function methodFamily(method: string): MethodFamily {
  const named = FAMILIES[method] ?? builtinGroupOf(method) ?? method;
  const family = FAMILIES[named] ?? named;
  return isFamily(family) ? family : 'other';
}

type Paid = Pick<RecentOrder, 'payments' | 'open_debt_amount'>;

/** Each once, the largest amount first. */
export const orderMethods = ({ payments }: Paid): string[] => [
  ...new Set([...payments].sort((a, b) => b.amount - a.amount).map(({ method }) => method)),
];

/** The one that stands for the order in a list; empty for one that nobody had to pay. */
export const primaryMethod = (order: Paid): string =>
  orderMethods(order)[0] ?? (order.open_debt_amount > 0 ? 'tab' : '');

/** "Tunai + QRIS"; an outlet's own methods by their names. */
export function orderTenderLabel(order: Paid, t: Translate): string {
  const labels = order.payments.map(
    ({ method, custom_method_name: own }) => own ?? methodDisplayLabel(t, method),
  );
  if (labels.length === 0 && order.open_debt_amount > 0) return methodDisplayLabel(t, 'tab');
  return [...new Set(labels)].join(' + ');
}
