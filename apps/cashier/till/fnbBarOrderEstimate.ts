/*
 * Adds up the estimated widths of the order types, further tabs, place and customer, so that the
 * tablet's bar can decide what to shorten before anything is drawn. It also says how much the
 * order types could give up.
 */
import type { Cart } from '../cart/cart';
import type { Translate } from '../i18n/translate';
import type { OrderType } from '../order/orderType';
import { CTRL, GAP, MEMBER_NAME_CAP } from '../shell/tablet/barMetrics';
import { estimateChipWidth } from '../shell/tablet/barWidths';
import { cartCustomer, contextChipText } from './order/contextChipText';

const TRACK_PADDING = 6;

/** How wide the order's chips are in full, so that the bar knows what to shorten. */
export function fnbBarOrderEstimate(
  cart: Omit<Cart, 'order'>,
  shown: readonly OrderType[],
  t: Translate,
  hasPlace: boolean,
  /** The labels of further tabs, one list for each track. */
  tabs: readonly (readonly string[])[] = [],
) {
  const { label, value } = contextChipText(cart, t);
  const widthOf = (labels: readonly string[]) =>
    labels.reduce((sum, text) => sum + estimateChipWidth({ text }), 0);
  const track = widthOf(shown.map((type) => t(`orderType.${type}`)));
  // Each further track brings its own padding and gap, so two lists add both twice, whatever their
  // labels.
  const more = tabs.reduce((sum, labels) => sum + widthOf(labels) + TRACK_PADDING + GAP, 0);
  const context = hasPlace
    ? estimateChipWidth({ text: value || label, icon: true, chevron: true, capText: 200 })
    : 0;
  const state = cartCustomer(cart);
  const isEmpty = state.kind === 'empty';
  const customer = isEmpty
    ? 0
    : estimateChipWidth({ text: state.name, icon: true, close: true, capText: MEMBER_NAME_CAP }) + GAP;
  // orderTypeExtra is what is saved when each type shrinks to CTRL. It is never negative, and 0
  // for a single type. An empty customer adds no width here and is reported by customerEmpty
  // instead.
  return {
    orderChips: track + more + TRACK_PADDING + GAP + context + GAP + customer,
    customerEmpty: isEmpty,
    orderTypeExtra: shown.length > 1 ? Math.max(0, track - shown.length * CTRL) : 0,
  };
}
