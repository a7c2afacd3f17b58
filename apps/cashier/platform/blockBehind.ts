/** A phone's overlays cover the screen by themselves. */
export const useBlockBehind = () => ({ setCard: () => {}, onKeyDown: () => {} });
