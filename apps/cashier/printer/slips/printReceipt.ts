/*
 * Turns a paid sale into receipt jobs in the print queue. The sale may still be waiting for its
 * final number, so that is awaited first; then the slip is laid out once and queued for each copy.
 * Reprints take the same path, but through a guard that works with the receipt's key and with the
 * mark set during preparation.
 */
import { opensForGuests } from '../../api/http/serverAddress';
import { peekBoolPref, peekStrPref } from '../../api/outlet/settingsPrefs';
import { getCachedReceiptConfig } from '../../api/payment/receiptConfig';
import {
  queueReceiptLink,
  receiptPageUrl,
  receiptReach,
  receiptTokenFor,
} from '../../api/payment/receiptLinks';
import { currentLang, ensureLangLoaded, translate } from '../../i18n/translate';
import type { PaidSale } from '../../payment/paidSale';
import type { ReceiptActions } from '../../payment/receiptActions';
import type { ReceiptSnapshot } from '../../payment/receiptSnapshot';
import { receiptCompactOn } from '../paperWidth';
import { effectivePrintLang, type PrintLang } from '../printLang';
import { enqueuePrint } from '../queue';
import { beginReceiptPrep, guardedReprint } from '../receiptReprintGuard';
import { renderReceipt } from './renderReceipt';

const MOST_COPIES = 5;

function copiesWanted(): number {
  // Text that is no number, and 0, become 1; "2.7" becomes 2, "-3" is raised to 1 and "9" is
  // lowered to 5.
  const copies = Math.trunc(Number(peekStrPref('receipt.copies', '1'))) || 1;
  return Math.min(MOST_COPIES, Math.max(1, copies));
}

/** Made of what the till knows, so that a guest without a connection gets the same paper. */
export const printReceipt: ReceiptActions['printReceipt'] = async (sale, why, lang) => {
  const { receipt } = sale;
  if (!receipt) throw new Error('receipt: nothing is known of this sale');
  // The server's number may have come since the first one was printed; they are still copies of one receipt.
  const orderKey = receipt.receiptNumber;
  const total = why === 'payment' ? copiesWanted() : 1;
  const print = () => queueReceipt(sale, receipt, { orderKey, total, lang });
  // The guard gets the function, not a print already under way, and its outcome is what the caller
  // sees.
  if (why === 'reprint') return guardedReprint(orderKey, print);
  await print();
  return 'queued';
};

async function queueReceipt(
  sale: PaidSale,
  receipt: ReceiptSnapshot,
  { orderKey, total, lang }: { orderKey: string; total: number; lang?: PrintLang },
) {
  // Marked before the first wait, so the time spent waiting for the number counts as preparation;
  // the finally block ends it even when the layout fails.
  const endPrep = beginReceiptPrep(orderKey);
  try {
    const numbered = (await sale.forPaper) ?? sale;
    const payload = await layOut(numbered, numbered.receipt ?? receipt, lang);
    // The copies share the same bytes and differ just in their job label.
    for (let copy = 1; copy <= total; copy++) {
      enqueuePrint({ kind: 'receipt', label: labelOf(numbered, copy, total), payload, orderKey });
    }
  } finally {
    endPrep();
  }
}

async function layOut(
  { orderId, orderNumber, isShare }: PaidSale,
  receipt: ReceiptSnapshot,
  wanted?: PrintLang,
): Promise<Uint8Array> {
  const lang = wanted ?? (await effectivePrintLang());
  // A language that fails to load must not stop the receipt, so the error is dropped.
  await ensureLangLoaded(lang).catch(() => undefined);
  const hasCode = !isShare && peekBoolPref('receipt.printQr', true) && opensForGuests(receiptReach());
  const pageUrl = hasCode ? linkedPage(orderId) : undefined;
  // The paper shows the order number of the sale it was given, while the queue key keeps the
  // receipt's first number.
  return receiptHere({ ...receipt, receiptNumber: orderNumber }, lang, pageUrl);
}

/** As this device prints it. */
export const receiptHere = (receipt: ReceiptSnapshot, lang: PrintLang, pageUrl?: string): Uint8Array =>
  renderReceipt(receipt, { lang, brand: getCachedReceiptConfig(), pageUrl, isCompact: receiptCompactOn() });

function linkedPage(orderId: string): string {
  const token = receiptTokenFor(orderId);
  // Not awaited: the page address needs just the token, so the paper doesn't wait for the link to
  // be registered.
  void queueReceiptLink(token, orderId);
  return receiptPageUrl(token);
}

function labelOf({ orderNumber: number }: PaidSale, copy: number, total: number): string {
  // Job labels follow the till's language, which may differ from the language of the slip.
  const lang = currentLang() ?? 'ID';
  return total > 1
    ? translate('print.job.receiptCopyTpl', lang, { number, copy, total })
    : translate('print.job.receiptTpl', lang, { number });
}
