/**
 * "+62812…" as people in Indonesia write it: "0812…". Numbers of other countries stay as they are. Some type "+62 0812…",
 * or "+62 (0)812…": with both zeros it would begin a call abroad.
 */
export const localIDPhone = (phone: string): string => phone.replace(/^\+62[\s-]*(\(?0+\)?[\s-]*)?/, '0');
