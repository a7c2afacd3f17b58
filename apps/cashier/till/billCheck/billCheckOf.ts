/*
 * Gathers everything a printed bill check needs into one plain input for the slip renderer. The
 * cart supplies the lines, table and customer, while outlet, staff session, catalog and receipt
 * settings are read from the till's own stores at the moment of the call. The sums come from a
 * single getTotals result, so lines, extras and total agree with each other.
 */
import { dateNow } from '../../api/http/serverClock';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import { getCachedReceiptConfig } from '../../api/payment/receiptConfig';
import type { Cart } from '../../cart/cart';
import { getTotals } from '../../cart/useTotals';
import { getCatalog } from '../../catalog/useCatalog';
import { translate } from '../../i18n/translate';
import { acceptedMethodNames } from '../../payment/usePaymentMethods';
import type { PrintLang } from '../../printer/printLang';
import type { BillCheckInput } from '../../printer/slips/billCheckInput';
import { getStaffSession } from '../../session/staffSession';
import { printedBusinessName } from '../../shell/printedBusinessName';
import { paperSums } from '../pay/paperSums';
import { totalByWay } from '../pay/totalByWay';
import { cartLineToBillCheckLine } from './cartLineToBillCheckLine';

/** The bill of what is in this cart, which may be another one than the till's own. The language must be loaded. */
export function billCheckOf(cart: Cart, lang: PrintLang): BillCheckInput {
  const outlet = getTillOutlet();
  // Its promo is also handed to each line below, so discounts on lines and in the sums come from
  // the same calculation.
  const totals = getTotals(cart);
  const { knownItemsById } = getCatalog();
  const { customer, table, orderNumber } = cart;
  // Both entries are passed on even when their amount is zero.
  const extras = [
    { label: translate('totals.tip', lang), amount: totals.tip },
    { label: translate('totals.delivery', lang), amount: totals.extra },
  ];
  // The rounding is the difference between the rounded and the exact total: 50,250 rounded to
  // 50,300 gives 50, and rounding down gives a negative amount. What was paid to date includes
  // QRIS money that has arrived.
  return {
    tenantName: printedBusinessName(outlet?.name ?? ''),
    outletName: outlet?.name ?? '',
    outletAddress: outlet?.address_line1,
    printedAt: dateNow(),
    cashierName: getStaffSession()?.staffName ?? '',
    orderNumber: orderNumber ?? undefined,
    tableCode: table?.code,
    customerName: customer?.name,
    customerPhone: customer?.phone,
    orderCustomerName: cart.customerName,
    lines: cart.order.map((line) => cartLineToBillCheckLine(line, lang, knownItemsById, totals.promo)),
    ...paperSums(totals, cart.discount, outlet),
    taxInclusive: !totals.taxOnTop,
    serviceCharge: totals.serviceCharge,
    serviceChargeRatePct: outlet?.default_service_charge_pct,
    extras,
    roundingAdjustment: totals.totalRounded - totals.total,
    total: totals.totalRounded,
    byWay: totalByWay(cart, totals, (key) => translate(key, lang)),
    paidToDateMinor: cart.paidToDate + cart.qrisArrived,
    lang,
    brand: getCachedReceiptConfig(),
    paymentMethodsAccepted: outlet && acceptedMethodNames(outlet.id, lang),
  };
}
