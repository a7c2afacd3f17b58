/*
 * Suggests how many pieces belong to a weight, and lets the cashier overtype that. As long as
 * `typed` is null the count follows the weight on each render; after a key or a pick it stays as
 * typed.
 */
import { DUAL_MAX_SALE_PIECES, estPerPiece, gramsPerUnit } from '@meradin/domain/stock/dualUnit';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { useState } from 'react';
import { applyPadKey } from '../../kit/pad/applyPadKey';
import type { PadKey } from '../../kit/pad/padKeys';
import { weighedUnitOf } from '../../order/weighedUnitOf';
import { useKnownStock } from '../menu/useStock';

/** How many chickens are on the scale. */
export interface PiecesEntry {
  count: number;
  label: string;
  /** The next key begins a new number. */
  fresh: boolean;
  press: (key: PadKey) => void;
  restore: () => void;
  pick: (count: number) => void;
}

/** Undefined for what is only weighed. Until somebody types, it is as many as weigh that much. */
export function usePieces(
  item: CatalogItem,
  about: { sizeId: string | undefined; qty: number; before: number | undefined },
): PiecesEntry | undefined {
  // A count of 0 is treated like none, so the estimate applies.
  const [typed, setTyped] = useState(about.before ? { text: String(about.before), fresh: true } : null);
  const facts = useKnownStock().get(item.id)?.dual;
  const dual = item.dual_unit;
  if (!dual?.ask_at_sale) return undefined;

  const size = facts?.get(about.sizeId ?? item.sole_variant_id ?? '');
  const one = size && estPerPiece(size)?.g;
  const grams = about.qty * (gramsPerUnit(weighedUnitOf(item)) ?? 0);
  // 2,400 g at 1,200 g apiece gives 2. Without a known weight per piece it is 1.
  const usual = one ? Math.round(grams / one) : 1;
  // An emptied pad reads as 0 and is lifted to 1, so at least one piece is sold.
  const count = Math.min(DUAL_MAX_SALE_PIECES, Math.max(1, typed ? Number(typed.text) : usual));
  const fresh = typed?.fresh ?? true;
  return {
    count,
    label: dual.label,
    fresh,
    press: (key) => {
      // Back edits the number on show, even an estimate; any other key replaces it while it is
      // fresh.
      const base = fresh && key !== 'back' ? '' : (typed?.text ?? String(count));
      const text = applyPadKey(base, key, 'count', { max: DUAL_MAX_SALE_PIECES });
      setTyped({ text, fresh: text === '' });
    },
    // Returns to the state of the render this entry came from, so the caller has to hold on to the
    // older entry.
    restore: () => setTyped(typed),
    pick: (picked) => setTyped({ text: String(picked), fresh: true }),
  };
}
