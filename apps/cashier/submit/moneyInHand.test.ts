import fc from 'fast-check';
import { afterEach, expect, test } from 'vitest';
import { forgetMoneyInHand, keepMoneyInHand, moneyInHand } from './moneyInHand';

afterEach(() => forgetMoneyInHand(''));

interface Order {
  ids: string[];
  handedOver: number;
}

const inHand = ({ ids }: Order) => {
  const { parts, seen } = moneyInHand(ids);
  return [...parts, ...(seen ? [seen] : [])].reduce((sum, { amount }) => sum + amount, 0);
};

const step = fc.record({
  does: fc.constantFrom('order', 'handOver', 'see', 'giveBack', 'join', 'pay'),
  whose: fc.nat(2),
  amount: fc.integer({ min: 1, max: 90_000 }),
});

test('what guests have handed over stays with their order, however it grows or joins others, until it is paid', () => {
  fc.assert(
    fc.property(fc.array(step, { maxLength: 25 }), (steps) => {
      forgetMoneyInHand('');
      let lines = 0;
      const begin = (): Order => ({ ids: [`line ${lines++}`], handedOver: 0 });
      const orders = [begin(), begin(), begin()];
      for (const { does, whose, amount } of steps) {
        const order = orders[whose]!;
        const money = { method: 'edc_card', amount };
        const { parts, seen } = moneyInHand(order.ids);
        if (does === 'order') order.ids.push(`line ${lines++}`);
        if (does === 'handOver') keepMoneyInHand(order.ids, { parts: [...parts, money], seen });
        if (does === 'see') keepMoneyInHand(order.ids, { parts, seen: money });
        if (does === 'handOver') order.handedOver += amount;
        if (does === 'see') order.handedOver += amount - (seen?.amount ?? 0);
        if (does === 'giveBack' || does === 'pay') {
          keepMoneyInHand(order.ids);
          orders[whose] = does === 'pay' ? begin() : { ...order, handedOver: 0 };
        }
        if (does === 'join') {
          const other = orders[(whose + 1) % 3]!;
          order.ids.push(...other.ids);
          order.handedOver += other.handedOver;
          orders[(whose + 1) % 3] = begin();
        }
        expect(orders.map(inHand)).toEqual(orders.map(({ handedOver }) => handedOver));
      }
    }),
    { numRuns: 60 },
  );
});
