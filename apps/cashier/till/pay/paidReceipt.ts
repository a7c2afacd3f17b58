import type { Tender } from '@meradin/wire/bills/bills';
import type { ReceiptSnapshot } from '../../payment/receiptSnapshot';
import { printedBusinessName } from '../../shell/printedBusinessName';
import type { PaidCart } from '../../submit/saleBody';
import type { SaleResult } from '../../submit/sendPayment';
import type { DueBill } from './dueBill';
import { kitchenNumberOf } from './kitchenNumber';
import { receiptOf } from './receiptOf';

/** What the guest gets once the order is paid, with as much as has paid it. */
export function paidReceipt(
  { cart, outlet }: DueBill,
  paid: PaidCart,
  result: SaleResult,
  about: {
    cashierName: string;
    /** In the kitchen, while it was an open bill. */
    called: string | undefined;
    overpaid: number;
    handBack: number;
  },
): ReceiptSnapshot {
  const { cashierName, called, overpaid, handBack } = about;
  const receiptNumber = result.kind === 'answered' ? result.orderNumber : result.localReceiptNumber;
  // What has gone back otherwise than as change has paid nothing.
  const otherwise = overpaid - handBack;
  const tenders = overpaid > 0 ? lessBy(paid.tenders, otherwise - cart.paidToDate) : paid.tenders;
  const kept = { ...paid.cart, paidToDate: Math.max(0, cart.paidToDate - otherwise) };
  const receipt = receiptOf(
    { ...paid, tenders, cart: kept },
    {
      tenantName: printedBusinessName(outlet.name),
      cashierName,
      receiptNumber,
      kitchenNumber: cart.orderId ? called : kitchenNumberOf({ ...cart, orderNumber: receiptNumber }),
    },
  );
  return { ...receipt, member: result.kind === 'answered' ? result.member : undefined };
}

/** As a receipt lists them, with what was handed over in all. */
function lessBy(tenders: readonly Tender[], gone: number): Tender[] {
  let left = Math.max(0, gone);
  return tenders.flatMap((tender) => {
    const off = Math.min(left, tender.amount);
    left -= off;
    const amount = tender.amount - off;
    return amount > 0 ? { tendered_amount: amount, ...tender, amount } : [];
  });
}
