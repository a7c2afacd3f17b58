import type { ReceiptPromo, ReceiptTax } from '@meradin/wire/payment/receiptSums';
import type { ApiReceiptLine } from '@meradin/wire/payment/receipts';
import type { ReceiptConfig } from '../../api/payment/receiptConfig';
import type { PrintLang } from '../printLang';

/** What guests are asked to look at before they pay. */
export interface BillCheckInput {
  tenantName?: string;
  outletName: string;
  outletAddress?: string;
  printedAt: Date;
  cashierName: string;
  orderNumber?: string;
  tableCode?: string;
  /** Of a member; the number is printed masked. */
  customerName?: string;
  customerPhone?: string;
  /** Typed on the order. */
  orderCustomerName?: string;
  lines: readonly BillCheckLine[];
  subtotal: number;
  promotions?: readonly ReceiptPromo[];
  /** Of the whole bill; what single lines cost less stands with them. */
  discount: number;
  discountName?: string;
  /** The label is a tax's code, perhaps with its rate. */
  taxLines: readonly ReceiptTax[];
  /** The prices hold all of the taxes. */
  taxInclusive?: boolean;
  serviceCharge?: number;
  /** Percent as text. */
  serviceChargeRatePct?: string;
  /** Whatever else the guest pays for, named in the slip's language. */
  extras?: readonly { label: string; amount: number }[];
  roundingAdjustment?: number;
  total: number;
  /** Where an offer hangs on the way to pay: by which ways the total holds, and what it is by any other. */
  byWay?: { ways: string; otherwise: number } | null;
  paidToDateMinor?: number;
  lang: PrintLang;
  brand: ReceiptConfig;
  paymentMethodsAccepted?: readonly string[];
}

export interface BillCheckLine extends ApiReceiptLine {
  /** In `line_total` already. */
  addOn?: { label: string; amount: number };
  /** Nothing but a name and an amount. */
  amountOnly?: boolean;
}

/** As they are printed: amounts of one name become one row. */
export function billCheckPrintLines(lines: readonly BillCheckLine[]): BillCheckLine[] {
  const printed: BillCheckLine[] = [];
  for (const line of lines) {
    const at = line.amountOnly
      ? printed.findIndex((other) => other.amountOnly && other.name === line.name)
      : -1;
    const first = printed[at];
    if (first) printed[at] = { ...first, line_total: first.line_total + line.line_total };
    else printed.push(line);
  }
  return printed;
}
