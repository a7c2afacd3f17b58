/**
 * Fills the caller's array in place and returns that same array.
 */
export const getRandomValues = <T extends ArrayBufferView<ArrayBuffer>>(array: T): T =>
  crypto.getRandomValues(array);
