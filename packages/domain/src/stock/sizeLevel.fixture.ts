import type { SizeLevel } from './stockSnapshot.ts';

/** Ten of something without sizes. */
export const aLevel = (
  more: Partial<Omit<SizeLevel, 'quantity'>> & { quantity?: number } = {},
): SizeLevel => ({
  item_id: 'kopi',
  item_variant_id: 's',
  item_name: 'Kopi',
  reorder_threshold: null,
  never_counted: false,
  last_movement_at: null,
  held_in_open_bills: null,
  ...more,
  quantity: String(more.quantity ?? 10),
});

/** Sizes "s", "m", "l" of one item, with so many of each; null for what nobody has counted. */
export const levelsOf = (...quantities: (number | null)[]): SizeLevel[] =>
  quantities.map((quantity, at) =>
    aLevel({
      item_variant_id: 'sml'[at]!,
      variant_name: 'SML'[at]!,
      quantity: quantity ?? 0,
      never_counted: quantity === null,
    }),
  );
