/** A phone's modal windows take the Escape key of a connected keyboard as the back button. */
export const onEscapeKey = (_listener: () => boolean) => {};
