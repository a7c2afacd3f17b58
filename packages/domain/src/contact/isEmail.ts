/**
 * Checks the shape alone: one @, no blanks, and a dot inside the part after it.
 */
export const isEmail = (text: string): boolean => /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(text);
