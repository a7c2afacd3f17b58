import { isPaketComponent, lineDiscountGross, lineGross } from '@meradin/domain/bill/billLine';
import { itemsHalalSafe } from '@meradin/domain/money/halal';
import { hiburanOnReceipt } from '@meradin/domain/money/hiburanOnReceipt';
import { playedTime } from '@meradin/domain/rental/bill/timeDetail';
import { peekCourses } from '../../api/courses/courses';
import { dateNow } from '../../api/http/serverClock';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import { type CartPromotions, promosOfLine } from '../../cart/billPromotions';
import { getCatalog } from '../../catalog/useCatalog';
import { namesOfSize } from '../../catalog/variantLabel';
import { nextFeeRow } from '../../courses/courseReceipt';
import type { CartLine } from '../../order/cartLine';
import { effectiveCustomerName } from '../../order/customerName';
import { receiptDeliveryFields } from '../../order/deliveryDetails';
import { fulfillmentForOrderType } from '../../order/orderType';
import { hiburanOnPaper } from '../../payment/hiburanOnPaper';
import type { ReceiptLine, ReceiptSnapshot } from '../../payment/receiptSnapshot';
import { receiptTenders } from '../../payment/tenders';
import { namesStaff } from '../../service/people/namesStaff';
import type { PaidCart } from '../../submit/saleBody';
import { paperSums } from './paperSums';
import { rentalNote, rentalSettings } from './rentalNote';
import { soldAheadRows } from './soldAheadRows';
import { workRows } from './workRows';

/** The receipt of a paid cart, made here: a guest without the server's answer gets the same paper. */
export function receiptOf(
  { cart, totals, tenders, outlet }: PaidCart,
  about: Pick<ReceiptSnapshot, 'tenantName' | 'cashierName' | 'receiptNumber'>,
): ReceiptSnapshot {
  const sums = paperSums(totals, cart.discount);
  const courses = {
    items: getCatalog().knownItemsById,
    enrolments: peekCourses(outlet.id)?.enrolments ?? [],
  };
  return {
    ...about,
    outletName: outlet.name,
    outletAddress: outlet.address_line1,
    outletPhone: outlet.phone,
    closedAt: dateNow(),
    fulfillment: fulfillmentForOrderType(cart.orderType),
    tableCode: cart.table?.code,
    orderCustomerName: effectiveCustomerName(cart.customer, cart.customerName) ?? undefined,
    ...receiptDeliveryFields(cart.delivery, cart.orderType === 'delivery'),
    halalSafe: itemsHalalSafe(cart.order.map(({ itemId = '' }) => getCatalog().knownItemsById.get(itemId))),
    lines: cart.order.map((line) => {
      const made = receiptLine(line, totals.promo);
      const next = nextFeeRow(line, cart.order, courses);
      return next ? { ...made, modifiers: [...(made.modifiers ?? []), next] } : made;
    }),
    ...sums,
    ...hiburanOnPaper(sums.taxLines, hiburanOnReceipt(outlet.hiburan_config, rentalSettings(outlet.id))),
    serviceCharge: totals.serviceCharge,
    tip: totals.tip,
    tipFor: namesStaff(outlet) ? cart.tipStaff?.name : undefined,
    deliveryFee: totals.extra,
    roundingAdjustment: totals.totalRounded - totals.total,
    total: totals.totalRounded,
    ...receiptTenders(tenders, cart.paidToDate),
    footerNote: rentalNote(cart.order, outlet.id),
  };
}

const printsTimes = () => rentalSettings(getTillOutlet()?.id ?? '')?.['print_timeline'] !== false;

export function receiptLine(line: CartLine, promo?: CartPromotions | null): ReceiptLine {
  const { name, variantLabel: size } = line;
  const lineDiscount = lineDiscountGross(line);
  const promos = promo ? promosOfLine(promo, line.id) : [];
  const people = namesStaff(getTillOutlet()) ? (line.people ?? []).map((each) => each.name) : [];
  const behind = ` — ${size}`;
  return {
    // Other languages know the item by its name, without the size.
    name: size && name.endsWith(behind) ? name.slice(0, -behind.length) : name,
    nameLocalized: line.nameLocalized,
    variant: size,
    ...(size && {
      variantLocalized: namesOfSize(getCatalog().knownItemsById.get(line.itemId ?? ''), line.itemVariantId),
    }),
    qty: line.qty,
    qtyUnitLabel: line.qtyUnitLabel,
    unitPrice: line.price,
    lineTotal: lineGross(line) - lineDiscount,
    ...(lineDiscount > 0 && { lineDiscount }),
    ...(promos.length > 0 && { promos }),
    modifiers: [...(line.modifiers ?? []), ...soldAheadRows(line), ...workRows(line)],
    serialNos: line.serialNos,
    played: printsTimes() ? playedTime(line.rentalDetail) : undefined,
    ...(people.length > 0 && { people }),
    note: line.note?.trim() || undefined,
    allergy: line.allergy,
    isBundleChild: isPaketComponent(line) || undefined,
  };
}
