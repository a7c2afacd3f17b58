import { expect, test } from 'vitest';
import { translate } from '../i18n/translate';
import { orderSourceBadge } from './orderSource';

test.each([
  ['qr_self_order', 'Sari', 'Dari QR'],
  ['site', 'Sari', 'Dari web'],
  ['cashier', 'Sari', undefined],
  ['waiter', '  ', 'Pelayan'],
  ['waiter', 'Abcdefghijklmnopq🙂', 'Pelayan Abcdefghijklmnopq🙂'],
  ['waiter', 'Abcdefghijklmnopq rst', 'Pelayan Abcdefghijklmnopq…'],
])('an order from %s by %j says %j', (source, waiter, label) => {
  expect(orderSourceBadge(source, waiter, (key, params) => translate(key, 'ID', params))?.label).toBe(label);
});
