/**
 * The length of a PIN, kept in one shared constant.
 */
export const PIN_LENGTH = 4;
