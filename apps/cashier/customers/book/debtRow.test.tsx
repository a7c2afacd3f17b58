/*
 * Checks through the accessible name of a debt's checkbox that quantities are written with a
 * decimal comma and that a quantity of one is left out.
 */
import type { CustomerDebt } from '@meradin/wire/customers/debts';
import { screen } from '@testing-library/react';
import { test } from 'vitest';
import { renderInTill } from '../../testing/renderInTill';
import { DebtRow } from './DebtRow';

test('eggs that are owed by weight have a comma', () => {
  const goods = [
    { name: 'Telur', quantity: '0.385' },
    { name: 'Es Teh', quantity: '1' },
  ];
  // Holds just a few fields, hence the cast.
  const debt = { goods, amount_minor: 12_000, paid_minor: 0, created_at: '2026-12-31T03:00:00Z' };
  renderInTill(<DebtRow debt={debt as CustomerDebt} isChosen={false} onToggle={() => {}} />);
  screen.getByRole('checkbox', { name: 'Telur ×0,385, Es Teh' });
});
