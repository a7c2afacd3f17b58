import { isPaketComponent, lineDiscountGross, lineGross } from '@meradin/domain/bill/billLine';
import { receiptWork } from '@meradin/domain/bill/receiptRows';
import { itemsHalalSafe } from '@meradin/domain/money/halal';
import { hiburanOnReceipt } from '@meradin/domain/money/hiburanOnReceipt';
import { playedTime } from '@meradin/domain/rental/bill/timeDetail';
import type { ApiReceiptLine } from '@meradin/wire/payment/receipts';
import { peekCourses } from '../../api/courses/courses';
import { dateNow } from '../../api/http/serverClock';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import { type CartPromotions, promosOfLine } from '../../cart/billPromotions';
import { getCatalog } from '../../catalog/useCatalog';
import { namesOfSize, sizeInAll } from '../../catalog/variantLabel';
import { nextFeeRow } from '../../courses/courseReceipt';
import type { CartLine } from '../../order/cartLine';
import { effectiveCustomerName } from '../../order/customerName';
import { receiptDeliveryFields } from '../../order/deliveryDetails';
import { fulfillmentForOrderType } from '../../order/orderType';
import { hiburanOnPaper } from '../../payment/hiburanOnPaper';
import type { ReceiptSnapshot } from '../../payment/receiptSnapshot';
import { receiptTenders } from '../../payment/tenders';
import { namesStaff } from '../../service/people/namesStaff';
import type { PaidCart } from '../../submit/saleBody';
import { paperSums } from './paperSums';
import { rentalNote, rentalSettings } from './rentalNote';

/** The receipt of a paid cart, made here: a guest without the server's answer gets the same paper. */
export function receiptOf(
  { cart, totals, tenders, outlet }: PaidCart,
  about: Pick<ReceiptSnapshot, 'tenantName' | 'cashierName' | 'receiptNumber' | 'kitchenNumber'>,
): ReceiptSnapshot {
  const sums = paperSums(totals, cart.discount, outlet);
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
      return next ? { ...made, rows: [...(made.rows ?? []), { text: next }] } : made;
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

export function receiptLine(line: CartLine, promo?: CartPromotions | null): ApiReceiptLine {
  const { name, variantLabel: size, weighed } = line;
  const amount = lineGross(line);
  const off = lineDiscountGross(line);
  const promos = promo ? promosOfLine(promo, line.id) : [];
  const people = namesStaff(getTillOutlet()) ? (line.people ?? []).map((each) => each.name) : [];
  const behind = ` — ${size}`;
  return {
    // Other languages know the item by its name, without the size.
    name: size && name.endsWith(behind) ? name.slice(0, -behind.length) : name,
    name_localized: line.nameLocalized,
    ...(size && {
      variant_name_localized: sizeInAll(
        size,
        namesOfSize(getCatalog().knownItemsById.get(line.itemId ?? ''), line.itemVariantId),
      ),
    }),
    quantity: String(line.qty),
    weight_unit_label: line.qtyUnitLabel,
    unit_price: line.price,
    ...receiptWork(
      {
        measured_grams: weighed?.measuredGrams,
        charged_grams: weighed?.chargedGrams,
        bag_grams: weighed?.bags,
        receipt_rows: line.receiptRows,
      },
      amount,
    ),
    line_total: amount,
    ...(off > 0 && { line_discount_minor: off }),
    ...(promos.length > 0 && { promo: promos }),
    modifiers: line.modifiers ?? [],
    serial_nos: line.serialNos,
    played: printsTimes() ? playedTime(line.rentalDetail) : undefined,
    ...(people.length > 0 && { people }),
    note: line.note?.trim() || undefined,
    allergy: line.allergy,
    is_bundle_child: isPaketComponent(line),
  };
}
