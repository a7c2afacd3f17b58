/** "Es  Teh" and "es teh" are one name to whoever reads the menu. */
export const nameKey = (name = ''): string => name.trim().replace(/\s+/g, ' ').toLowerCase();
