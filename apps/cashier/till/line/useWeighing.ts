/*
 * Turns pad keys into a quantity to sell, typed either as a weight or as an amount of money. Only
 * the text and its mode are stored; `qty` is derived from them on each render, so it follows a
 * change of price or options.
 */
import { weighedQtyForAmount } from '@meradin/domain/money/weighedQtyForAmount';
import type { UnitLabel } from '@meradin/domain/money/weighedRate';
import { type Weighing, weighingIn } from '@meradin/domain/money/weighing';
import { useState } from 'react';
import { applyPadKey } from '../../kit/pad/applyPadKey';
import type { PadKey } from '../../kit/pad/padKeys';
import { padMoney, padTextOf, padValue } from '../../kit/pad/padValue';

/** Typed by the scale, or by what the guest wants to spend. */
export type WeighBy = 'weight' | 'amount';

const MAX_WEIGHT = 999_999;
const MAX_AMOUNT = 99_999_999;
const QUICK_AMOUNTS = [10_000, 20_000, 50_000, 100_000];

interface Entry {
  by: WeighBy;
  text: string;
  /** The next key begins a new number. */
  fresh: boolean;
}

/** A weight on its way into the order. `qty` is 0 as long as nothing can be sold. */
export interface WeighEntry extends Entry {
  qty: number;
  unit: string;
  quick: readonly number[];
  press: (key: PadKey) => void;
  restore: () => void;
  pick: (value: number) => void;
  switchTo: (by: WeighBy) => void;
}

/** `price` is for one unit, `options` is paid once. */
export function useWeighing(about: {
  unit: UnitLabel;
  step?: number;
  /** Weighed before. */
  qty?: number;
  price: number;
  options: number;
}): WeighEntry {
  const { price, options } = about;
  const weighing = weighingIn(about.unit, about.step);
  const [entry, setEntry] = useState<Entry>(() => ({
    by: 'weight',
    text: padTextOf(about.qty ?? weighing.start),
    fresh: true,
  }));
  const { by, text, fresh } = entry;
  // Text that holds no number gives a weight of 0, which means nothing can be sold yet.
  const qty = by === 'weight' ? (padValue(text) ?? 0) : boughtFor(padMoney(text), price, options, weighing);
  return {
    ...entry,
    qty,
    unit: about.unit ?? '',
    quick: by === 'weight' ? weighing.quick : QUICK_AMOUNTS,
    // The first key replaces a fresh number, while back shortens it. Each mode has its own limit,
    // and only weights take decimals.
    press: (key) => {
      const base = fresh && key !== 'back' ? '' : text;
      const next =
        by === 'weight'
          ? applyPadKey(base, key, 'decimal', { max: MAX_WEIGHT, decimals: weighing.decimals })
          : applyPadKey(base, key, 'money', { max: MAX_AMOUNT });
      setEntry({ by, text: next, fresh: false });
    },
    // Puts back the entry as it was in the render that made this function, not the latest one.
    restore: () => setEntry(entry),
    pick: (value) => setEntry({ by, text: padTextOf(value), fresh: true }),
    // Going to weight carries over the quantity the money bought; going to amount starts empty.
    // Choosing the current mode again changes nothing, so typed text survives.
    switchTo: (next) =>
      next !== by && setEntry({ by: next, text: next === 'weight' ? padTextOf(qty) : '', fresh: true }),
  };
}

/**
 * Options are paid once, so they come off before dividing: 50,000 with 5,000 of options at 20,000
 * a unit leaves 45,000, which buys 2.25.
 */
const boughtFor = (amount: number, price: number, options: number, { decimals }: Weighing): number =>
  weighedQtyForAmount({ amountMinor: amount - options, perUnitMinor: price, maxQty: MAX_WEIGHT, decimals })
    .qty;
