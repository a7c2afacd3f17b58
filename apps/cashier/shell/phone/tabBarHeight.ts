export const TAB_BAR_HEIGHT = 76;
/** On a phone that lies on its side. */
export const LOW_TAB_BAR_HEIGHT = 48;
