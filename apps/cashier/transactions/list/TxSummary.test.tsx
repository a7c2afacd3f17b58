/*
 * Checks that net and debt are shown apart: of 99.000 and 22.000 sold, the second wholly owed, the
 * net says 99.000, not 121.000.
 */
import { screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { renderInTill } from '../../testing/renderInTill';
import { aRecentOrder } from '../recentOrder.fixture';
import { computeTxKpis, openDebts } from '../states/txFigures';
import { TxSummary } from './TxSummary';

test('the sums above a list with a debt add up to the sales below them', () => {
  const orders = [
    aRecentOrder({ grand_total: 99_000 }),
    aRecentOrder({ grand_total: 22_000, open_debt_amount: 22_000 }),
  ];
  renderInTill(<TxSummary figures={computeTxKpis(orders)} owed={openDebts(orders)} failed={false} />);
  for (const [label, amount] of [
    ['Total', '99.000'],
    ['Masih utang', '22.000'],
  ] as const) {
    // Two parents up from the label, past its head line, is the tile that also holds the value.
    expect(screen.getByText(label).parentElement?.parentElement?.textContent).toContain(amount);
  }
});
