import { receiptWork } from '@meradin/domain/bill/receiptRows';
import { addAmounts } from '@meradin/domain/money/amounts';
import { sumsOf } from '@meradin/wire/payment/receiptSums';
import type { ApiReceiptLine } from '@meradin/wire/payment/receipts';
import { soldAt } from '../../api/outlet/soldAt';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import type { RecentOrder, RecentOrderLine } from '../../api/transactions/recentOrders';
import { parseLocalizedNames } from '../../i18n/localizedNames';
import type { ReceiptSnapshot } from '../../payment/receiptSnapshot';
import { receiptTenders } from '../../payment/tenders';
import { namesStaff } from '../../service/people/namesStaff';
import { printedBusinessName } from '../../shell/printedBusinessName';
import { txLineAmount } from '../states/txLine';

/** The receipt of a sale as far as this till knows it, for when the server can't be asked. */
export function receiptOfOrder(order: RecentOrder): ReceiptSnapshot {
  const outlet = soldAt(order);
  const { payments, grand_total: total } = order;
  const charges =
    order.subtotal -
    order.discount_total +
    order.tax_total +
    order.service_charge_total +
    order.tip_amount +
    order.rounding_adjustment;
  return {
    tenantName: printedBusinessName(outlet?.name ?? ''),
    outletName: outlet?.name,
    outletAddress: outlet?.address_line1,
    outletPhone: outlet?.phone,
    receiptNumber: order.order_number,
    kitchenNumber: order.kitchen_number,
    cashierName: order.cashier_name ?? '—',
    closedAt: new Date(order.closed_at ?? order.opened_at),
    fulfillment: order.fulfillment_type,
    tableCode: order.table_code,
    orderCustomerName: order.customer_name,
    debtorName: order.debtor_name,
    goods: order.preorder ?? order.dropoff,
    lines: order.lines.filter(({ cancelled }) => !cancelled).map(lineOf),
    ...sumsOf({
      ...order,
      tax_lines: Object.entries(order.taxes_by_code ?? { Pajak: order.tax_total })
        .map(([label, amount]) => ({ label, amount }))
        .filter(({ amount }) => amount > 0),
    }),
    tipFor: order.tip_staff?.name,
    deliveryFee: total - charges,
    total,
    ...receiptTenders(
      payments.filter(({ deposit }) => !deposit),
      addAmounts(payments.flatMap(({ deposit, amount }) => (deposit ? amount : []))),
    ),
    isVoided: order.status === 'voided',
  };
}

function lineOf(line: RecentOrderLine): ApiReceiptLine {
  const line_total = txLineAmount(line);
  return {
    name: line.name,
    name_localized: parseLocalizedNames(line.name_localized) ?? undefined,
    variant_name_localized: parseLocalizedNames(line.variant_name_localized) ?? undefined,
    quantity: line.cut_parts && !line.parent_order_item_id ? '1' : line.quantity,
    weight_unit_label: line.weight_unit_label,
    unit_price: line.cut_parts ? line.line_total : line.unit_price,
    ...receiptWork(line, line_total),
    line_total,
    line_discount_minor: line.line_discount_gross_minor,
    modifiers: [...(line.cut_parts ? [`1/${line.cut_parts}`] : []), ...line.modifiers],
    serial_nos: line.serials?.map(({ serial_no }) => serial_no),
    played: line.played,
    people: namesStaff(getTillOutlet()) ? line.staff?.map(({ name }) => name) : undefined,
    note: line.note,
    allergy: line.allergy,
    is_bundle_child: line.parent_order_item_id !== undefined,
  };
}
