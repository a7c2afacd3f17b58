/*
 * Runs the payment sheet against sample bills without a server or a printer. The due amount comes
 * from the receipt's total, and the sheet's tenders come back through a local `pay` as an answered
 * sale with a receipt.
 */
import type { Tender } from '@meradin/wire/bills/bills';
import { useEffect } from 'react';
import { PaymentSheet } from '../payment/PaymentSheet';
import type { PaidResult } from '../payment/paidSale';
import { receiptActions } from '../payment/receiptActions';
import type { ReceiptSnapshot } from '../payment/receiptSnapshot';
import { receiptTenders } from '../payment/tenders';
import type { GalleryPage } from './pages';

const nothing = () => {};

/**
 * The figures must agree when edited: the lines add up to 168.000, 10% tax adds 16.800, and
 * rounding adds 200 to reach 185.000.
 */
const receipt: ReceiptSnapshot = {
  tenantName: 'Kopi Serambi',
  outletAddress: 'Jl. Tebet Barat Dalam 18, Jakarta',
  receiptNumber: '0147',
  cashierName: 'Rani',
  closedAt: new Date(2026, 2, 14, 9, 42),
  tableCode: '5',
  lines: [
    { name: 'Es Kopi Susu Aren', quantity: '2', line_total: 56_000, note: 'Gula sedikit' },
    { name: 'Cappuccino', quantity: '1', line_total: 38_000, modifiers: ['Susu oat +6.000'] },
    { name: 'Croissant Mentega', quantity: '1', line_total: 26_000, note: 'Dihangatkan' },
    { name: 'Roti Bakar Srikaya', quantity: '1', line_total: 24_000, note: 'Potong empat' },
    { name: 'Donat Gula', quantity: '2', line_total: 24_000 },
  ],
  subtotal: 168_000,
  discount: 0,
  taxLines: [{ label: 'PB1 10%', amount: 16_800 }],
  roundingAdjustment: 200,
  total: 185_000,
  paymentMethod: 'cash',
  footerNote: 'Terima kasih, sampai besok.',
};

/**
 * Clears the inherited tax and rounding, so the total equals the lines: 84.000 + 22.500 = 106.500.
 */
const small: ReceiptSnapshot = {
  ...receipt,
  lines: [
    { name: 'Kafe Latte', quantity: '3', line_total: 84_000 },
    { name: 'Donat Gula', quantity: '1', line_total: 22_500 },
  ],
  subtotal: 106_500,
  taxLines: [],
  roundingAdjustment: undefined,
  total: 106_500,
};

function Payment({ receipt }: { receipt: ReceiptSnapshot }) {
  useEffect(() => {
    receiptActions.set({ printReceipt: async () => 'queued', hasPrinter: true });
  }, []);
  // Tender fields are spread last so they replace any of the same name in the sample receipt.
  const pay = async (tenders: readonly Tender[]): Promise<PaidResult> => ({
    kind: 'answered',
    orderId: '1',
    orderNumber: receipt.receiptNumber,
    receipt: { ...receipt, ...receiptTenders(tenders) },
  });
  return (
    <PaymentSheet due={receipt.total} title="Tagihan Meja 5" onPay={pay} onClose={nothing} onDone={nothing} />
  );
}

export const pages: GalleryPage[] = [
  { title: 'Payment', full: true, render: () => <Payment receipt={receipt} /> },
  { title: 'Payment: odd change', full: true, render: () => <Payment receipt={small} /> },
];
