import type { ReceiptSnapshot } from '../payment/receiptSnapshot';
import { pretendBrowser } from './parts/pretendBrowser';

const LINES = 60;

const lines = Array.from({ length: LINES }, (_, at) => ({
  name: `Es Kopi Susu Gula Aren ${at}`,
  quantity: String(1 + (at % 3)),
  unit_price: 28_000,
  line_total: 28_000 * (1 + (at % 3)),
  modifiers: ['Less sugar'],
  note: at % 5 ? undefined : 'es batunya sedikit saja ya',
}));

const receipt: ReceiptSnapshot = {
  tenantName: 'Kopi Serambi',
  outletAddress: 'Jl. Tebet Barat Dalam 18, Jakarta',
  receiptNumber: '0147',
  cashierName: 'Rani',
  closedAt: new Date(),
  lines,
  subtotal: 3_360_000,
  discount: 0,
  taxLines: [{ label: 'PB1', amount: 336_000 }],
  total: 3_696_000,
  paymentMethod: 'cash',
  tendered: 3_700_000,
  change: 4_000,
};

let print = () => {};

/** The guest waits for it. */
export const benches = [
  {
    name: `slips: a receipt of ${LINES} lines`,
    limitMs: 5,
    setup: async () => {
      await pretendBrowser();
      const { renderReceipt } = await import('../printer/slips/renderReceipt');
      const { getCachedReceiptConfig } = await import('../api/payment/receiptConfig');
      print = () => void renderReceipt(receipt, { lang: 'ID', brand: getCachedReceiptConfig() });
    },
    run: () => print(),
  },
];
