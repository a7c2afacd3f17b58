const keyOf = (name: string) => name.trim().replace(/\s+/g, ' ').toLowerCase();

/** Whether the outlet's name says anything below the business's: many have one name for both. */
export const outletLineDiffers = (businessName = '', outletName = ''): boolean =>
  keyOf(outletName) !== '' && keyOf(outletName) !== keyOf(businessName);
