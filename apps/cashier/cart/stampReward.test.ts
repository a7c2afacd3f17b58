import { USUAL_CARD } from '@meradin/domain/shift/stampCard';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { expect, test } from 'vitest';
import { aCartLine } from '../order/cartLine.fixture';
import { rewardLineFor } from './stampReward';

const card = {
  balance: 10,
  expires_at: null,
  program: { id: 'card', ...USUAL_CARD },
  status: { filled: 10, ready: true, left: 0 },
};

test.each([
  ['a set of work', { kind: 'bundle', revenue_class: 'service' }, true],
  ['a service', { kind: 'service' }, true],
  ['what customers do themselves', { kind: 'service', staff_mode: 'none' }, true],
  ['no package of sessions', { kind: 'paket', revenue_class_resolved: 'service' }, false],
  ['no membership', { kind: 'member', revenue_class: 'service' }, false],
  ['no pomade', { kind: 'good', revenue_class_resolved: 'goods' }, false],
])('a full card pays for %s', (_, item, isPaid) => {
  const line = aCartLine({ itemId: 'it', price: 75_000 });
  const items = new Map([['it', item as CatalogItem]]);
  expect(rewardLineFor({ order: [line] }, card, items)).toBe(isPaid ? line : null);
});
