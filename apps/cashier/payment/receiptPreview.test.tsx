/*
 * Renders the receipt preview and matches the text of the whole document against what a row should
 * say. One fixed cash sale serves the tests, which vary either a copy of it or the tenant's kept
 * receipt settings.
 */
import { cleanup } from '@testing-library/react';
import { expect, test } from 'vitest';
import { keepTenant } from '../api/payment/receiptConfig';
import { readText } from '../testing/readText';
import { renderInTill } from '../testing/renderInTill';
import { ReceiptPreview } from './ReceiptPreview';
import type { ReceiptSnapshot } from './receiptSnapshot';

/**
 * Cashier, table, address and tax are all filled, since a setting can only be seen to hide a row
 * that has something to show.
 */
const receipt: ReceiptSnapshot = {
  tenantName: 'Kopi Serambi',
  outletAddress: 'Jalan Tebet 4',
  tableCode: '7',
  cashierName: 'Rani',
  receiptNumber: '0142',
  closedAt: new Date('2026-12-24T05:00:00Z'),
  lines: [],
  subtotal: 100_000,
  discount: 0,
  taxLines: [{ label: 'PB1', amount: 10_000 }],
  total: 110_000,
  paymentMethod: 'cash',
};

test('a receipt on the screen names whoever has taken over the debt, as its paper does', () => {
  // The pattern below has the form that withDebtor builds, a label, a comma and the debtor, which
  // it does for the method 'tab' alone.
  const owed = { ...receipt, paymentMethod: 'tab', debtorName: 'Pak Budi' };
  renderInTill(<ReceiptPreview receipt={owed} number="0142" labelOf={() => 'Utang'} />);
  expect(readText(document.body)).toMatch(/Utang, Pak Budi/);
});

test.each([
  ['show_cashier_name', /Kasir Rani/],
  ['show_table_number', /Meja 7/],
  ['show_outlet_address', /Jalan Tebet 4/],
  ['show_tax_breakdown', /PB1/],
])('a receipt on the screen obeys %s', async (setting, row) => {
  const draw = async (isOn: boolean) => {
    // The text is read from the whole body, so a preview left from the first draw would still show
    // the row in the second.
    cleanup();
    await keepTenant({ receipt_config: { [setting]: isOn } } as Parameters<typeof keepTenant>[0]);
    renderInTill(<ReceiptPreview receipt={receipt} number="0142" labelOf={(method) => method} />);
    return readText(document.body);
  };
  expect(await draw(true)).toMatch(row);
  expect(await draw(false)).not.toMatch(row);
});
