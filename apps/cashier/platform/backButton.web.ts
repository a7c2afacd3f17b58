/** A browser's back button belongs to its history. */
export const onBackButton = (_listener: () => boolean) => () => {};
