import { addAmounts } from '@meradin/domain/money/amounts';
import { fetchDebts } from '../../api/customers/debts';
import { fetchReceipt } from '../../api/payment/receipts';
import { translate } from '../../i18n/translate';
import { fmtIDR } from '../../kit/format/money';
import type { ReceiptSnapshot } from '../../payment/receiptSnapshot';
import { loadPrintLang } from '../../printer/printLang';
import { printReceipt } from '../../printer/slips/printReceipt';
import { snapshotOf } from '../../printer/slips/printReceiptForOrder';

/** One paper for all old sales that somebody has just paid, with what they owe from now on. */
export async function printDebtPaper(customerId: string, settled: readonly string[]): Promise<void> {
  const [orderId] = settled.slice(-1);
  if (!orderId) return;
  const [lang, { open_total_amount_minor: owed }, ...receipts] = await Promise.all([
    loadPrintLang(),
    fetchDebts(customerId),
    ...settled.map(async (id) => snapshotOf(await fetchReceipt(id))),
  ]);
  const left =
    owed > 0
      ? translate('slip.debtLeftTpl', lang, { amount: fmtIDR(owed) })
      : translate('slip.debtGone', lang);
  const receipt = { ...together(receipts), notes: [left] };
  const { receiptNumber: orderNumber } = receipt;
  // The page behind a code shows one of the payments.
  await printReceipt({ orderId, orderNumber, tenders: [], receipt, isShare: settled.length > 1 }, 'payment');
}

/** What was given, and the change, stand on the last one. */
function together(receipts: readonly ReceiptSnapshot[]): ReceiptSnapshot {
  const last = receipts.at(-1)!;
  const sumOf = (field: 'subtotal' | 'total') => addAmounts(receipts.map((receipt) => receipt[field]));
  const total = sumOf('total');
  return {
    ...last,
    lines: receipts.flatMap(({ lines }) => lines),
    subtotal: sumOf('subtotal'),
    total,
    ...(last.tendered !== undefined && { tendered: total - last.total + last.tendered }),
  };
}
