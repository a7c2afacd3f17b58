/** Where cash goes that leaves the drawer and is spent on nothing. */
export const TRANSFER_TARGETS = ['bank', 'owner', 'outlet'] as const;
export type TransferTarget = (typeof TRANSFER_TARGETS)[number];

/**
 * By what two notes about cash agree: "Es batu 2kg" and "es batu, kg" are the same thing, bought twice.
 * Empty where a note has no words.
 */
export const noteKey = (note: string): string =>
  note
    .toLowerCase()
    .replace(/[^\p{L}\p{M}]+/gu, ' ')
    .trim();

interface Movement {
  type: string;
  purpose?: { kind: string; category_id?: string | undefined } | undefined;
  /** It never happened. */
  voided_at?: string | undefined;
}

/** Cash left the drawer, and nobody has said yet what for. */
export const isUnclearPayOut = ({ type, purpose, voided_at }: Movement): boolean =>
  type === 'pay_out' && !voided_at && (!purpose || (purpose.kind === 'expense' && !purpose.category_id));
