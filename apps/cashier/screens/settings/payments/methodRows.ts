import { DEFAULT_PAYMENT_METHODS } from '@meradin/domain/money/defaultPaymentMethods';
import type { PaymentCatalogEntry, PaymentMethodConfig } from '@meradin/wire/payment/paymentMethods';

/** Points and stamps are part of a programme for members, which has settings of its own. */
const ELSEWHERE = ['loyalty_points', 'stamp_card_reward'];

/** What the outlet can switch on, in the order of its payment sheet; what it never touched is off. */
export function methodRows(
  catalog: readonly PaymentCatalogEntry[],
  configs: readonly PaymentMethodConfig[],
): PaymentMethodConfig[] {
  const offered = catalog.filter(
    ({ method, archived_at, is_provider_available }) =>
      !ELSEWHERE.includes(method) && !archived_at && is_provider_available !== false,
  );
  return offered
    .map(
      ({ method, default_sort_order }) =>
        configs.find((config) => config.method === method) ?? {
          method,
          enabled: false,
          display_order: default_sort_order,
        },
    )
    .sort((a, b) => a.display_order - b.display_order);
}

/** The rows with one of them changed, and with those methods that aren't shown. */
export function withRow(
  configs: readonly PaymentMethodConfig[],
  rows: readonly PaymentMethodConfig[],
  method: string,
  change: Partial<PaymentMethodConfig>,
): PaymentMethodConfig[] {
  const changed = rows.map((row) => (row.method === method ? { ...row, ...change } : row));
  return [...changed, ...notIn(rows, configs)];
}

/** The rows with one of them a place up (-1) or down (1). */
export function withRowMoved(
  configs: readonly PaymentMethodConfig[],
  rows: readonly PaymentMethodConfig[],
  at: number,
  by: -1 | 1,
): PaymentMethodConfig[] {
  const [one, other] = [rows[at], rows[at + by]];
  if (!one || !other) return [...configs];
  const order = rows.map((row) => (row === one ? other : row === other ? one : row));
  return [
    ...order.map((row, place) => ({ ...row, display_order: (place + 1) * 100 })),
    ...notIn(rows, configs),
  ];
}

/** As every outlet begins. Names stay, and so does what no outlet begins with, such as money that members hold. */
export const withDefaults = (configs: readonly PaymentMethodConfig[]): PaymentMethodConfig[] => [
  ...DEFAULT_PAYMENT_METHODS.map((usual) => ({
    ...configs.find(({ method }) => method === usual.method),
    ...usual,
  })),
  ...notIn(DEFAULT_PAYMENT_METHODS, configs),
];

const notIn = (rows: readonly PaymentMethodConfig[], configs: readonly PaymentMethodConfig[]) =>
  configs.filter(({ method }) => !rows.some((row) => row.method === method));
