/*
 * Builds the bytes of a test slip: a ruler as wide as the chosen paper, a hint on reading it, then
 * a sample receipt. Both parts are laid out under the same temporary width, so they show the same
 * setting.
 */
import { getCachedReceiptConfig } from '../api/payment/receiptConfig';
import { currentLang, translate } from '../i18n/translate';
import { concat, init, receiptWidth, text, withReceiptWidth, wrapText } from './escpos';
import { dotsToCols, type PaperDots, paperLabel } from './paperWidth';
import type { PrinterDevice } from './printerDevice';
import { effectivePrintLangSync } from './printLang';
import { renderReceipt } from './slips/renderReceipt';

const COLUMNS_WORD = 'kolom';

/** "<---- 32 kolom ---->": it breaks where the paper is narrower than the printer's setting. */
export function widthRulerLine(columns: number): string {
  const label = ` ${columns} ${COLUMNS_WORD} `;
  // The two arrowheads take 2 columns. At 32, the label " 32 kolom " takes 10, which leaves 20
  // dashes, 10 on each side; an odd one goes to the right.
  const dashes = columns - 2 - label.length;
  const left = Math.floor(dashes / 2);
  return `<${'-'.repeat(left)}${label}${'-'.repeat(dashes - left)}>`;
}

/** Shows whether the paper's width is right, and what a receipt looks like on it. */
export function buildSetupTestBytes(device: PrinterDevice, dots: PaperDots, now = new Date()): Uint8Array {
  const lang = currentLang() ?? 'ID';
  // The ruler and the receipt must be built inside this callback, where the width of the given
  // dots applies. The sample sums agree: 38000 plus 4180 tax is 42180, and 50000 tendered gives
  // 7820 change.
  return withReceiptWidth(dotsToCols(dots), () =>
    concat(
      init(),
      text(
        [widthRulerLine(receiptWidth()), ...wrapText(translate('printer.test.ruler', lang)), '\n'].join('\n'),
      ),
      renderReceipt(
        {
          tenantName: 'Meradin',
          outletName: 'TES PRINTER',
          receiptNumber: `TEST-${now.getTime().toString(36).toUpperCase()}`,
          cashierName: device.name,
          closedAt: now,
          orderCustomerName: `Tes · ${paperLabel(dots, COLUMNS_WORD)}`,
          lines: [
            { name: 'Kopi Susu', quantity: '1', unit_price: 20_000, line_total: 20_000 },
            { name: 'Croissant', quantity: '1', unit_price: 18_000, line_total: 18_000 },
          ],
          subtotal: 38_000,
          discount: 0,
          taxLines: [{ label: 'PPN 11%', amount: 4180 }],
          total: 42_180,
          paymentMethod: 'TUNAI',
          tendered: 50_000,
          change: 7820,
          footerNote: translate('printer.test.footer', lang),
        },
        { lang: effectivePrintLangSync(lang), brand: getCachedReceiptConfig() },
      ),
    ),
  );
}
