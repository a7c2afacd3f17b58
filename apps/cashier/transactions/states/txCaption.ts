import { shortNota } from '@meradin/domain/titipan/notaNumber';
import type { RecentOrder, RecentOrderLine } from '../../api/transactions/recentOrders';
import type { AppLang } from '../../i18n/lang';
import { pickModifierName } from '../../i18n/localizedNames';
import { shopKey } from '../../i18n/shopKey';
import type { Translate } from '../../i18n/translate';
import { platformQueueLabel } from '../../order/salesPlatform';
import { readQuantity, weighedQtyText } from './quantityText';
import { isRentalBill } from './txKind';

/** The caption of an order by how it reaches the guest. */
export const TX_FULFILLMENT_KEYS: Record<string, string> = {
  dine_in: 'fulfillment.dine_in',
  takeaway: 'fulfillment.takeaway',
  delivery: 'fulfillment.delivery',
  in_store: 'fulfillment.in_store',
  pickup: 'fulfillment.pickup',
};

const NAMED_ITEMS = 2;

/** "Kopi susu ×2, Roti bakar +3"; without a language, by the names on the receipt. */
export function txItemsSummary(lines: readonly RecentOrderLine[], lang?: AppLang): string {
  const left = lines.filter(({ cancelled }) => !cancelled);
  // An order that was cancelled as a whole is still known by what it was.
  const standing = left.length > 0 ? left : lines;
  const named = standing
    .slice(0, NAMED_ITEMS)
    .map((line) => itemText(line, lang))
    .join(', ');
  const more = standing.length - NAMED_ITEMS;
  return more > 0 ? `${named} +${more}` : named;
}

function itemText(line: RecentOrderLine, lang: AppLang | undefined): string {
  const name = (lang && pickModifierName(line.name_localized, lang)) || line.name;
  const weighed = weighedQtyText(line);
  if (weighed !== null) return `${name} ${weighed}`;
  const quantity = readQuantity(line.quantity) ?? 1;
  return Number.isInteger(quantity) && quantity > 1 ? `${name} ×${quantity}` : name;
}

/** The payment of an earlier debt: nothing was sold. */
export const isDebtSettlementRow = ({ kind }: RecentOrder): boolean => kind === 'debt_settlement';

/** Money for a member's balance: it becomes a sale when it is spent. */
export const isTopUpRow = ({ kind }: RecentOrder): boolean => kind === 'saldo_topup';

/** Paid ahead for a unit that is booked: it becomes a sale when the guests play. */
export const isBookingDepositRow = ({ kind }: RecentOrder): boolean => kind === 'rental_dp';

/** Kept of a booking to which nobody came: neither eaten here nor taken away. */
const isKeptDeposit = (order: RecentOrder): boolean => {
  const { table_code, payments } = order;
  return (
    isRentalBill(order) && !table_code && payments.length > 0 && payments.every(({ deposit }) => deposit)
  );
};

/** Money that has sold nothing yet, or did so on another day. */
export const isMoneyRow = (order: RecentOrder) =>
  isDebtSettlementRow(order) || isTopUpRow(order) || isBookingDepositRow(order);

export function settlementRowLabel(order: RecentOrder, t: Translate): string {
  const name = order.customer_name?.trim();
  const badge =
    isBookingDepositRow(order) || isKeptDeposit(order)
      ? 'tx.bookingDepositBadge'
      : isTopUpRow(order)
        ? 'tx.topUpBadge'
        : 'txdetail.settlementBadge';
  return t(badge) + (name ? ` · ${name}` : '');
}

/** A customer by name; a name that was only typed at the till is marked as a guest's. */
export function txCustomerLabel(order: RecentOrder, t: Translate): string | null {
  const name = order.customer_name?.trim();
  if (!name) return null;
  return order.customer_id ? name : t(shopKey(order.vertical, 'tx.row.guestTpl'), { name });
}

/** What stands on the paper of a customer who had left or ordered something: "A-0142, B 1234 XY". */
export const txNotaLabel = ({ preorder, dropoff }: RecentOrder): string | undefined => {
  const nota = (dropoff ?? preorder)?.nota_number;
  return nota && [shortNota(nota), dropoff?.ref_label].filter(Boolean).join(', ');
};

/** What kind of sale it was and to whom, for the second line of its row. */
export function txRowTypeLabel(
  order: RecentOrder,
  t: Translate,
  fulfillmentKeys: Record<string, string> = TX_FULFILLMENT_KEYS,
  {
    service = order.vertical === 'service',
    lines,
  }: { service?: boolean; lines?: readonly RecentOrderLine[] } = {},
): string {
  if (isMoneyRow(order) || isKeptDeposit(order)) return settlementRowLabel(order, t);
  const customer = txCustomerLabel(order, t);
  const withCustomer = (text: string) => (customer ? `${text} · ${customer}` : text);

  const ofPlatform = platformQueueLabel(order.sales_platform, order.platform_order_ref);
  if (ofPlatform) return withCustomer(ofPlatform);
  if (order.table_code) return withCustomer(t('tx.row.tableTpl', { code: order.table_code }));
  if (!service || !isServiceSale(order)) return withCustomer(t(sellingKey(order, fulfillmentKeys)));
  if (!lines) return withCustomer(t('tx.row.serviceSale'));
  return customer ?? (txItemsSummary(lines) || t('tx.row.serviceSale'));
}

/** The same for the row of a list: what all sales of the place are needs no words there. */
export const txRowCaption = (order: RecentOrder, t: Translate): string =>
  order.vertical === 'service' && !isMoneyRow(order) && !order.table_code && isServiceSale(order)
    ? (order.customer_name?.trim() ?? '')
    : txRowTypeLabel(order, t);

const isServiceSale = ({ vertical, price_list, fulfillment_type }: RecentOrder): boolean =>
  (vertical ?? 'service') === 'service' && price_list !== 'wholesale' && fulfillment_type !== 'delivery';

function sellingKey(order: RecentOrder, keys: Record<string, string>): string {
  const { price_list, fulfillment_type: type = 'dine_in' } = order;
  if (price_list === 'wholesale') return 'tx.priceList.wholesale';
  if (price_list === 'retail' && type === 'in_store') return 'tx.priceList.retail';
  return keys[type] ?? TX_FULFILLMENT_KEYS[type] ?? 'fulfillment.dine_in';
}
