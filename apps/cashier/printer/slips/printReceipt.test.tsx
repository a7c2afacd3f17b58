/*
 * Checks that the server's address decides whether a receipt's code appears on paper and what the
 * success screen says about it. Each case prints to a simulated printer, reads the queued bytes,
 * then renders the screen for the same order.
 */
import { screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import type { PaidSale } from '../../payment/paidSale';
import type { ReceiptSnapshot } from '../../payment/receiptSnapshot';
import { SuccessReceiptQr } from '../../payment/SuccessReceiptQr';
import { renderInTill } from '../../testing/renderInTill';
import { DEFAULT_STATION, SIMULATED_PRINTERS } from '../printerDevice';
import { getPrintJobs } from '../queue';
import { applyStationChanges } from '../registry';
import { printReceipt } from './printReceipt';

afterEach(() => vi.unstubAllEnvs());

const receipt: ReceiptSnapshot = {
  tenantName: 'Kopi Serambi',
  receiptNumber: '0042',
  cashierName: 'Sari',
  closedAt: new Date(2026, 11, 23, 14, 5),
  lines: [],
  subtotal: 0,
  discount: 0,
  serviceCharge: 0,
  taxLines: [],
  total: 0,
  paymentMethod: 'cash',
};

// A shop's own network address over http still gives a code, with a hint about the Wi-Fi;
// localhost gives none and explains why.
test.each([
  ['https://kopi.example.com', true, ['Pelanggan scan kode ini, atau kirim link-nya.', 'Kirim']],
  ['http://192.168.1.10:4100', true, ['Bisa dibuka selama HP tamu memakai Wi-Fi toko']],
  ['https://192.168.1.10', false, []],
  ['http://localhost:4100', false, ['HP tamu belum bisa membuka kodenya: server perlu domain.', 'Kirim']],
])(
  'at %s, the code of a receipt stands on paper: %s, and on the screen: %s',
  async (server, onPaper, words) => {
    // Must come before printing and rendering, as both results depend on the address.
    vi.stubEnv('EXPO_PUBLIC_API_URL', server);
    applyStationChanges([{ station: DEFAULT_STATION, device: SIMULATED_PRINTERS[0]! }]);
    await printReceipt({ orderId: server, orderNumber: '0042', receipt } as PaidSale, 'payment');
    // This decoding turns each byte into one character, so the link can be searched for among
    // printer commands.
    const paper = new TextDecoder('latin1').decode(getPrintJobs().at(-1)!.payload);
    expect(paper.includes(`${server}/r/`)).toBe(onPaper);
    renderInTill(<SuccessReceiptQr variant="tablet" orderId={server} />);
    // The heading is expected just where there are words below it; otherwise the screen must stay
    // empty.
    const shown = words.length > 0 ? ['Struk di HP', ...words] : [];
    expect(screen.queryAllByText(/./).map(({ textContent }) => textContent)).toEqual(shown);
  },
);
