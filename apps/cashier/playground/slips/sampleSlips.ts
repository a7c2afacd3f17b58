/*
 * Holds made-up orders and turns them into printer bytes with the till's own renderers. The
 * receipt and the bill check share one bill and one place, so they can be compared; the kitchen
 * ticket has lines of its own, without prices. Nothing is rendered until build is called with a
 * language.
 */
import { getCachedReceiptConfig } from '../../api/payment/receiptConfig';
import type { AppLang } from '../../i18n/lang';
import { renderKitchenTicket } from '../../kitchen/renderKitchenTicket';
import { renderBillCheck } from '../../printer/slips/renderBillCheck';
import { renderReceipt } from '../../printer/slips/renderReceipt';

interface SampleSlip {
  id: string;
  title: string;
  note?: string;
  build: (lang: AppLang) => Uint8Array;
}

/**
 * At 66 characters it is longer than the widest paper, 48 columns, so it can't fit on one line
 * anywhere.
 */
const LONG = 'Nasi goreng kampung pedas dengan telur mata sapi dan kerupuk udang';
const PLACE = { tenantName: 'Kopi Contoh', outletName: 'Tebet', cashierName: 'Sari' };
/**
 * Added up by hand: 76,000 + 24,000 − 10,000 leaves 90,000, and a tenth of that in tax makes
 * 99,000.
 */
const BILL = {
  lines: [
    { name: LONG, quantity: '2', unit_price: 38_000, line_total: 76_000 },
    { name: '冰奶咖啡 · Es kopi susu', quantity: '1', unit_price: 24_000, line_total: 24_000 },
  ],
  subtotal: 100_000,
  discount: 10_000,
  taxLines: [{ label: 'PB1 10%', amount: 9000 }],
  total: 99_000,
};

export const sampleSlips: readonly SampleSlip[] = [
  {
    id: 'receipt',
    title: 'Struk',
    note: 'Kepala dan kaki struk diambil dari pengaturan usaha ini.',
    // The change follows from the bill: 100,000 − 99,000. The header settings are read at each
    // build.
    build: (lang) =>
      renderReceipt(
        {
          ...PLACE,
          ...BILL,
          receiptNumber: 'A-0127',
          closedAt: new Date(),
          paymentMethod: 'cash',
          tendered: 100_000,
          change: 1000,
        },
        { lang, brand: getCachedReceiptConfig() },
      ),
  },
  {
    id: 'check',
    title: 'Cek tagihan',
    build: (lang) =>
      renderBillCheck({
        ...PLACE,
        ...BILL,
        printedAt: new Date(),
        tableCode: '7',
        lang,
        brand: getCachedReceiptConfig(),
      }),
  },
  {
    id: 'kitchen',
    title: 'Tiket dapur',
    build: (lang) =>
      renderKitchenTicket({
        orderId: 'sample',
        orderNumber: '0042',
        tableLabel: 'MEJA 7',
        openedAt: new Date().toISOString(),
        cashier: PLACE.cashierName,
        lang,
        lines: [
          { name: LONG, qty: 2, modifiers: ['Extra pedas'], note: 'alergi udang', allergy: true },
          { name: 'Es kopi susu', qty: 1, variant: 'Besar', modifiers: [], note: '' },
        ],
      }),
  },
];
