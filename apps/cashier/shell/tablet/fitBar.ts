/*
 * Works out which parts of the tablet's top bar give up their long form so that the bar fits a
 * given width. The bar starts in full and is shortened one flag at a time in a fixed order, with
 * its total added up again before each step, until it fits or the steps run out. All of it is
 * arithmetic on estimated widths, so it can run before anything is drawn.
 */
import { BAR_RESERVE, CTRL, CUSTOMER_EMPTY_W, GAP, INBOX_W, USER_AVATAR, USER_BARE } from './barMetrics';
import type { BarParts } from './barWidths';

/** Which parts of the top bar show in their short form. */
export interface BarFit {
  userCompact: boolean;
  customerIconOnly: boolean;
  inboxIconOnly: boolean;
  syncCompact: boolean;
  orderTypeIconOnly: boolean;
  pollingCompact: boolean;
  userBare: boolean;
}

export const ALL_IN_FULL: BarFit = {
  userCompact: false,
  customerIconOnly: false,
  inboxIconOnly: false,
  syncCompact: false,
  orderTypeIconOnly: false,
  pollingCompact: false,
  userBare: false,
};

/**
 * The fixed part already holds the sync pill and the polling chip in full, so their short forms
 * are subtracted, while customer and inbox are added in the form chosen.
 */
export function barTotal(parts: BarParts, fit: BarFit): number {
  const customer = fit.customerIconOnly ? CTRL : CUSTOMER_EMPTY_W;
  const inbox = fit.inboxIconOnly ? CTRL : (parts.inboxFull ?? INBOX_W);
  return (
    parts.fixed +
    parts.orderChips +
    (parts.customerEmpty ? customer + GAP : 0) +
    (parts.hasInbox ? inbox + GAP : 0) +
    USER_AVATAR +
    (fit.userCompact ? 0 : parts.userNameWidth) +
    GAP +
    BAR_RESERVE -
    (fit.syncCompact ? parts.syncExtra : 0) -
    (fit.orderTypeIconOnly ? parts.orderTypeExtra : 0) -
    (fit.pollingCompact ? parts.pollingExtra : 0) -
    (fit.userBare ? USER_AVATAR - USER_BARE : 0)
  );
}

const USUAL_ORDER: (keyof BarFit)[] = [
  'userCompact',
  'customerIconOnly',
  'inboxIconOnly',
  'syncCompact',
  'pollingCompact',
  'orderTypeIconOnly',
  'userBare',
];
/** Where the menu chip matters more, the name of the person goes almost last. */
const MENU_FIRST_ORDER: (keyof BarFit)[] = [
  'customerIconOnly',
  'inboxIconOnly',
  'syncCompact',
  'pollingCompact',
  'orderTypeIconOnly',
  'userCompact',
  'userBare',
];

/**
 * A flag whose part is absent or would save nothing stays false, so the next step is tried at
 * once.
 */
const canShrink = (parts: BarParts, flag: keyof BarFit): boolean =>
  ({
    userCompact: true,
    customerIconOnly: parts.customerEmpty,
    inboxIconOnly: parts.hasInbox,
    syncCompact: parts.syncExtra > 0,
    pollingCompact: parts.pollingExtra > 0,
    orderTypeIconOnly: parts.orderTypeExtra > 0,
    userBare: true,
  })[flag];

/** Shortens one part after the other until all fit. A width of 0 isn't measured yet. */
export function fitBar(width: number, parts: BarParts, menuFirst = false): BarFit {
  // The shared constant is never changed: each step spreads it into a new object.
  let fit = ALL_IN_FULL;
  if (width <= 0) return fit;
  for (const flag of menuFirst ? MENU_FIRST_ORDER : USUAL_ORDER) {
    const total = barTotal(parts, fit);
    if (total <= width) break;
    // The order chips can shrink by themselves, which is tried before the face loses its arrow:
    // with a total of 1000, chips of 300 and a minimum of 200, 900 are needed, so a width of 920
    // ends the loop here.
    if (flag === 'userBare' && parts.orderMin !== undefined) {
      const shrunk = total - parts.orderChips + Math.min(parts.orderChips, parts.orderMin);
      if (shrunk <= width) break;
    }
    if (canShrink(parts, flag)) fit = { ...fit, [flag]: true };
  }
  return fit;
}
