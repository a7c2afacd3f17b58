import { lineGross } from '@meradin/domain';
import type { ReceiptSnapshot } from '../../payment/receiptSnapshot';
import { receiptTenders } from '../../payment/tenders';
import type { PaidCart } from '../../submit/saleBody';

/** The receipt of a paid cart, made here: a guest without the server's answer gets the same paper. */
export function receiptOf(
  { cart, totals, tenders, outlet }: PaidCart,
  about: Pick<ReceiptSnapshot, 'tenantName' | 'cashierName' | 'receiptNumber'>,
): ReceiptSnapshot {
  return {
    ...about,
    outletAddress: outlet.address_line1,
    closedAt: new Date(),
    tableCode: cart.table?.code,
    orderCustomerName: cart.customer?.name || cart.customerName || undefined,
    lines: cart.order.map((line) => ({
      name: line.name,
      qty: line.qty,
      lineTotal: lineGross(line),
      modifiers: line.modifiers,
      note: line.note?.trim() || undefined,
    })),
    subtotal: totals.subtotal,
    discount: totals.discount,
    taxLines: [...totals.taxByCode]
      .filter(([, amount]) => amount > 0)
      .map(([label, amount]) => ({ label, amount })),
    serviceCharge: totals.serviceCharge,
    tip: totals.tip,
    roundingAdjustment: totals.totalRounded - totals.total,
    total: totals.totalRounded,
    ...receiptTenders(tenders),
  };
}
