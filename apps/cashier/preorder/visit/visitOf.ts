/*
 * Splits a cart into what goes home now and what is ordered ahead, prices each part as a bill of
 * its own and works out what is due today. Components come in through useVisit and other code
 * through getVisit; both end in visitOf, which remembers its last result, so they share one Visit
 * object as long as cart and settings are the same.
 */
import { type VisitFigures, visitFigures } from '@meradin/domain/preorder/visitFigures';
import type { TitipanSettings } from '@meradin/wire/titipan/titipanSettings';
import { useMemo } from 'react';
import { getTillOutlet, useTillOutlet } from '../../api/outlet/useTillOutlet';
import { peekTitipanSettings } from '../../api/titipan/titipanSettings';
import { useTitipanSettings } from '../../api/titipan/useTitipanSettings';
import type { Cart } from '../../cart/cart';
import { useCart } from '../../cart/cartStore';
import { type BillTotals, totalsOfPart } from '../../cart/useTotals';
import { hasAhead, visitParts } from '../../cart/visitParts';
import { fmtQty } from '../../kit/format/quantity';
import type { PreorderMark } from '../../order/cartLine';

/** A part of the order that is a bill of its own. */
interface Part {
  cart: Cart;
  totals: BillTotals;
  /** Without rounding: that is done once, for all that is paid together. */
  bill: number;
}

export interface OrderedPart extends Part {
  lineId: string;
  /** "Kaos Polos — M ×2" */
  title: string;
  mark: PreorderMark;
}

/** What one customer takes along and orders in one go, and how much of it is paid now. */
export interface Visit {
  sale: Part | null;
  ahead: readonly OrderedPart[];
  figures: VisitFigures;
}

/**
 * Compared by identity, so this relies on carts and settings being replaced and not changed in
 * place. Only the latest pair is kept.
 */
let last: { cart: Cart; settings: TitipanSettings | null; visit: Visit | null } | undefined;

/** Null where everything goes home now. */
export function visitOf(cart: Cart, settings: TitipanSettings | null): Visit | null {
  if (last?.cart !== cart || last.settings !== settings)
    last = { cart, settings, visit: partsOf(cart, settings) };
  return last.visit;
}

export const getVisit = (cart: Cart): Visit | null =>
  visitOf(cart, peekTitipanSettings(getTillOutlet()?.id ?? ''));

export function useVisit(): Visit | null {
  const outletId = useTillOutlet()?.id;
  const cart = useCart((now) => now);
  // Settings are asked for only when something is ordered ahead; a plain sale passes undefined.
  const settings = useTitipanSettings(hasAhead(cart) ? outletId : undefined);
  return useMemo(() => visitOf(cart, settings), [cart, settings]);
}

function partsOf(cart: Cart, settings: TitipanSettings | null): Visit | null {
  if (!hasAhead(cart)) return null;
  const parts = visitParts(cart);
  const billOf = (part: Cart): Part => {
    const totals = totalsOfPart(part);
    return { cart: part, totals, bill: totals.total };
  };
  const ahead = parts.ahead.map(({ cart: part, mark }): OrderedPart => {
    // An ordered part is named after its first line and must have one; an empty part would throw
    // here.
    const { id: lineId, name, qty } = part.order[0]!;
    // Half a kilo gets no quantity in its title, since only more than 1 is shown.
    return { ...billOf(part), lineId, mark, title: qty > 1 ? `${name} ×${fmtQty(qty)}` : name };
  });
  const sale = parts.sale && billOf(parts.sale);
  const figuresWith = (deposit: number | null) =>
    visitFigures({
      sale: sale?.bill ?? null,
      settings,
      deposit,
      ahead: ahead.map(({ bill, mark }) => ({ bill, payTiming: mark.payTiming })),
    });
  // A missing deposit becomes null, which leaves the figure to visitFigures.
  const { deposit = null, proposedFor } = cart.ahead ?? {};
  const figures = figuresWith(deposit);
  // A deposit with proposedFor was only a proposal for that sum. If the cart has changed since,
  // the figures are worked out again without it. One without proposedFor was said by somebody and
  // stands.
  const isOutdated = proposedFor !== undefined && proposedFor !== figures.depositOf;
  return { sale, ahead, figures: isOutdated ? figuresWith(null) : figures };
}
