import type { RecentOrder, RefundsIssued } from '../../api/transactions/recentOrders';
import type { AppLang } from '../../i18n/lang';
import { translate } from '../../i18n/translate';
import {
  METHOD_FAMILY_ORDER,
  type MethodFamily,
  methodFamily,
  orderMethods,
} from '../../payment/methodFamily';
import { matchesPriceList, PRICE_LISTS } from '../states/priceLists';
import { computeMethodMix, computeTxKpis, type TxKpis } from '../states/txFigures';
import { isRentalBill, matchesTxKind, type TxKindFilter } from '../states/txKind';
import { hasUnassigned, isServedBy, servedBy } from '../states/txPeople';
import { matchesRecentOrderQuery, matchesTxQuery } from '../states/txSearch';
import { isReturnedByGateway, orderHasRefund, stillOwed } from '../states/txState';
import { isUnsentSale } from './unsentSales';

export interface TxFilter {
  id: string;
  labelKey: string;
  /** A name, in place of a text. */
  label?: string;
  matches: (order: RecentOrder) => boolean;
  /** Looks at how people paid, and counts only what came in that way. */
  family?: MethodFamily;
}

const kind = (id: TxKindFilter): TxFilter => ({
  id,
  labelKey: `tx.kind.${id}`,
  matches: (order) => matchesTxKind(order, id),
});

export const ALL = kind('all');

/** Guests have money back that no refund has booked. */
export const RETURNED = 'returned';
/** Work that nobody earns anything by. */
export const UNASSIGNED = 'unassigned';
const STATES: readonly TxFilter[] = [
  { id: 'unsent', labelKey: 'tx.row.unsent', matches: isUnsentSale },
  { id: RETURNED, labelKey: 'tx.returns.unrecorded', matches: isReturnedByGateway },
  { id: UNASSIGNED, labelKey: 'txStaff.unassigned', matches: hasUnassigned },
  { id: 'owed', labelKey: 'tx.row.owed', matches: (order) => stillOwed(order) > 0 },
  { id: 'refund', labelKey: 'tx.filter.refund', matches: orderHasRefund },
  { id: 'void', labelKey: 'tx.row.voided', matches: ({ status }) => status === 'voided' },
];

const byFamily = (family: MethodFamily): TxFilter => ({
  id: `by:${family}`,
  family,
  labelKey: `tx.family.${family}`,
  matches: (order) => orderMethods(order).some((method) => methodFamily(method) === family),
});
const FAMILIES = METHOD_FAMILY_ORDER.map(byFamily);

const LISTS = PRICE_LISTS.map(
  (list): TxFilter => ({
    id: `list:${list}`,
    labelKey: `tx.priceList.${list}`,
    matches: (order) => matchesPriceList(order, list),
  }),
);

/** Those that tell the sales of the list apart, what needs somebody first. The open one stays. */
export function offeredFilters(
  orders: readonly RecentOrder[],
  openId: string,
  { rents }: { rents: boolean },
): TxFilter[] {
  const isOpen = ({ id }: TxFilter) => id === openId;
  const states = STATES.filter((filter) => isOpen(filter) || orders.some(filter.matches));
  const families = FAMILIES.filter((filter) => isOpen(filter) || orders.some(filter.matches));
  const rentals = orders.filter(isRentalBill);
  // Salons and restaurants take deposits as well.
  const isOfRental = rents || rentals.some(({ kind }) => kind !== 'rental_dp');
  const hasBoth = isOfRental && rentals.length > 0 && rentals.length < orders.length;
  const kinds = [kind('fnb'), kind('rental')].filter((filter) => isOpen(filter) || hasBoth);
  const people = servedBy(orders).map(
    ({ staff_id, name }): TxFilter => ({
      id: staff_id,
      labelKey: '',
      label: name,
      matches: (order) => isServedBy(order, staff_id),
    }),
  );
  const lists = LISTS.filter((filter) => isOpen(filter) || orders.some(filter.matches));
  return [
    ALL,
    ...states,
    ...kinds,
    ...(people.length > 1 ? people : []),
    ...(lists.length > 1 ? lists : []),
    ...(families.length > 1 ? families : []),
  ];
}

/** What the listed sales come to. The period's refunds belong to all of its sales together. */
export function figuresOf(
  { family, id }: TxFilter,
  orders: readonly RecentOrder[],
  issued: RefundsIssued | undefined,
): TxKpis {
  const figures = computeTxKpis(orders, id === ALL.id ? issued : undefined);
  if (!family) return figures;
  const amount = computeMethodMix(orders).find((part) => part.family === family)?.amount ?? 0;
  return { ...figures, net: amount };
}

/** By what people remember: a number on paper or in an app, table, name, dish or amount. */
export function isFound(order: RecentOrder, text: string, lang: AppLang): boolean {
  const query = text.trim().toLowerCase();
  return (
    matchesRecentOrderQuery(order, text, lang) ||
    matchesTxQuery(order, text) ||
    order.local_receipt_number?.toLowerCase().includes(query) === true ||
    order.platform_order_ref?.toLowerCase().endsWith(query) === true ||
    isTable(order, text, lang) ||
    isAmount(order.grand_total, text)
  );
}

/** The number on a paper from before the server had given one, where somebody has found the sale by it. */
export function foundBySlip({ order_number, local_receipt_number: slip }: RecentOrder, text: string) {
  const typed = text.trim().replace(/^#/, '').toLowerCase();
  const isIn = (number: string) => typed !== '' && number.toLowerCase().includes(typed);
  return slip && isIn(slip) && !isIn(order_number) ? slip : undefined;
}

/** As its row says it: "meja" finds all tables, "meja 1" not table 10. */
function isTable({ table_code: code }: RecentOrder, text: string, lang: AppLang): boolean {
  const query = text.trim().toLowerCase();
  if (!code || !query) return false;
  const name = translate('tx.row.tableTpl', lang, { code }).toLowerCase();
  return /\d$/.test(query) ? name === query : name.startsWith(query);
}

/** "86.5" is the beginning of Rp 86.500. */
function isAmount(total: number, text: string): boolean {
  const digits = text.replace(/^\s*rp/i, '').replace(/[\s.,]/g, '');
  return /^\d{2,}$/.test(digits) && String(total).startsWith(digits);
}
