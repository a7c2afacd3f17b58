/*
 * Checks that accented Latin and Chinese names come through the receipt preview unchanged, with
 * the tenant name as the only text given.
 */
import { screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { getCachedReceiptConfig } from '../../../api/payment/receiptConfig';
import { renderInTill } from '../../../testing/renderInTill';
import { ReceiptHead } from './ReceiptHead';

test.each(['Café Ombak', '海边咖啡'])('%s stands on the paper as it was typed', (tenantName) => {
  renderInTill(<ReceiptHead place={{ tenantName }} brand={getCachedReceiptConfig()} />);
  expect(screen.getByText(tenantName)).toBeTruthy();
});
