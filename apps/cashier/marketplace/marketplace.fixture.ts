import {
  MarketplaceCount,
  MarketplaceInbox,
  type MarketplaceOrder,
  PickList,
  ReturnOutcome,
  ReturnTask,
} from '@meradin/wire/marketplace/marketplaceOrders';
import { refuse } from '../../server/src/core/refusal';
import { resource } from '../../server/src/core/resource';
import { taskAfter } from './returns/outcome';

export const anId = (number: number) => `00000000-0000-4000-8000-${String(number).padStart(12, '0')}`;

export const anOrder = (number: number, about: Partial<MarketplaceOrder> = {}): MarketplaceOrder => ({
  id: anId(number),
  platform: 'shopee',
  shop_name: 'Toko Uji',
  external_order_no: `2412240000${number}`,
  preorder: false,
  cod: false,
  item_count: 1,
  buyer_city: 'Bandung',
  buyer_paid_minor: 55_000,
  ...about,
});

const NONE = { good: 0, damaged: 0, not_returned: 0 };
export const UMBRELLAS = anId(11);

/** Nobody answers marketplaces yet: this does as the till expects it of them, for one parcel that came back. */
export function openMarketplace() {
  const market = {
    count: { count: 1, shops: 1, packer: 0, to_pack: 0 } as MarketplaceCount,
    toPack: [] as MarketplaceOrder[],
    short: [] as MarketplaceInbox['stock_short'],
    task: {
      id: anId(10),
      lines: [
        {
          line_id: UMBRELLAS,
          name: 'Payung',
          title: 'Payung Lipat',
          quantity: 3,
          recorded: NONE,
          unit_cost_minor: 32_000,
          unit_sold_minor: 55_000,
        },
      ],
    } as ReturnTask,
    outcomes: [] as ReturnOutcome[],
    pickList: { outlet_name: 'Tebet', lines: [], held: [] } as PickList,
  };
  const isOpen = () => taskAfter(market.task, {}) !== undefined;
  const who = { can: 'marketplace.orders.process' } as const;
  const returns = `/v1/marketplace/returns/${market.task.id}` as const;
  const routes = resource('marketplace', (route) => {
    route.get('/v1/marketplace/orders/count', { who, answer: MarketplaceCount }, () => market.count);
    route.get('/v1/marketplace/orders', { who, answer: MarketplaceInbox }, () => ({
      sections: [
        { id: 'dikemas' as const, orders: market.toPack },
        {
          id: 'selesai' as const,
          orders: [anOrder(1, { status: 'returned', ...(isOpen() && { return_task: market.task }) })],
        },
      ],
      shops: [{ id: anId(20), shop_name: 'Toko Uji', platform: 'shopee', is_receiving: true }],
      stock_short: market.short,
    }));
    route.get('/v1/marketplace/picklist', { who, answer: PickList }, () => market.pickList);
    route.get(returns, { who, answer: ReturnTask }, () => market.task);
    route.post(`${returns}/outcome`, { who, body: ReturnOutcome }, ({ body }) => {
      const known = Object.fromEntries(market.task.lines.map(({ line_id, recorded }) => [line_id, recorded]));
      if (JSON.stringify(body.expected_recorded) !== JSON.stringify(known)) {
        refuse(409, 'marketplace_return_outcome_changed');
      }
      market.outcomes.push(body);
      market.task = recorded(market.task, body.lines);
    });
  });
  return { market, routes };
}

const recorded = (task: ReturnTask, picks: ReturnOutcome['lines']): ReturnTask => ({
  ...task,
  lines: task.lines.map((line) => {
    const { good, damaged, not_returned } = picks[line.line_id] ?? NONE;
    return {
      ...line,
      recorded: {
        good: line.recorded.good + good,
        damaged: line.recorded.damaged + damaged,
        not_returned: line.recorded.not_returned + not_returned,
      },
    };
  }),
});
