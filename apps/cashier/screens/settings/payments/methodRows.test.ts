/*
 * Checks the functions that turn catalog and configs into rows and into lists to save, with
 * neither a screen nor a server. Small builders make the entries and configs, so that a case can
 * set just the order, availability or archiving it is about.
 */
import type { PaymentCatalogEntry, PaymentMethodConfig } from '@meradin/wire/payment/paymentMethods';
import { expect, test } from 'vitest';
import { methodRows, withDefaults, withRowMoved } from './methodRows';

const entry = (method: string, order: number, more = {}) =>
  ({
    method,
    default_sort_order: order,
    is_provider_available: true,
    archived_at: null,
    ...more,
  }) as PaymentCatalogEntry;
const config = (method: string, display_order: number): PaymentMethodConfig => ({
  method,
  enabled: true,
  display_order,
});

test('shows what can be switched on, and a move keeps the methods that it does not show', () => {
  const catalog = [
    entry('cash', 100),
    entry('ovo', 400),
    entry('alipay', 450, { is_provider_available: false }),
    entry('loyalty_points', 610),
    entry('va', 50, { archived_at: '2026-01-01T00:00:00Z' }),
  ];
  const configs = [config('cash', 300), config('alipay', 10)];
  // Cash has a config, so its 300 counts and not the catalog's 100; OVO has none and takes 400
  // from the catalog. The other three drop out, each for a different reason.
  const rows = methodRows(catalog, configs);
  expect(rows.map(({ method, enabled }) => [method, enabled])).toEqual([
    ['cash', true],
    ['ovo', false],
  ]);
  // Alipay isn't among the rows, so it follows them, whatever its own order of 10.
  expect(withRowMoved(configs, rows, 0, 1).map(({ method }) => method)).toEqual(['ovo', 'cash', 'alipay']);
  // Nothing is above place 0, so the configs come back as they were.
  expect(withRowMoved(configs, rows, 0, -1)).toEqual(configs);
});

test('the usual methods come back, with the names of the outlet and beside what members hold', () => {
  const named = { ...config('qris', 1), enabled: false, label_localized: { 'id-ID': 'QRIS kami' } };
  const restored = withDefaults([named, config('stored_value', 5)]);
  const of = (method: string) => restored.find((row) => row.method === method);
  // The defaults win for enabled and order; the label stays because they have none.
  expect(of('qris')).toEqual({ ...named, enabled: true, display_order: 200 });
  expect(of('stored_value')?.enabled).toBe(true);
  expect(of('cash')?.enabled).toBe(true);
});
