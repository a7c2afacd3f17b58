import type { RecentOrder } from '../../api/recentOrders';

/** How an order was paid, in one line: "Tunai + QRIS". */
export const paymentMethodLabel = (
  { payments }: RecentOrder,
  labelOf: (method: string, ownName?: string) => string,
): string => [...new Set(payments.map((one) => labelOf(one.method, one.custom_method_name)))].join(' + ');
