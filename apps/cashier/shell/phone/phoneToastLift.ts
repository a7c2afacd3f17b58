export const TAB_BAR_HEIGHT = 76;
/** The bar with the running order floats this far above the tab bar. */
export const CART_BAR_GAP = 8;
export const CART_BAR_HEIGHT = 64;

/** The toast's own distance from whatever it stands above is 28; here it needs less. */
const CLOSER = 16;

/** How high toasts stand on a phone: above the tab bar, and above the order while there is one. */
export const phoneToastLift = (cartLines: number) =>
  TAB_BAR_HEIGHT - CLOSER + (cartLines > 0 ? CART_BAR_GAP + CART_BAR_HEIGHT : 0);
