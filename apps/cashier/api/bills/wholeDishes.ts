import type { OrderLine } from '@meradin/wire/bills/orders';

/**
 * The dishes of these lines as the kitchen makes them: one that guests have cut between them stands there once and whole,
 * and not at all while others have a part of it.
 */
export function wholeDishes(lines: readonly OrderLine[], others: readonly OrderLine[] = []): OrderLine[] {
  const known = new Set(others.map(({ dish_id }) => dish_id));
  return lines.flatMap((line) => {
    const { cut_parts = 1, ...dish } = line;
    const { dish_id } = dish;
    if (!dish_id) return line;
    if (known.has(dish_id)) return [];
    known.add(dish_id);
    return { ...dish, quantity: String(Number((Number(line.quantity) * cut_parts).toFixed(3))) };
  });
}
