/** A tip that the guest may add to what they pay. */
export interface TipOffer {
  amount: number;
  /** What percentages are taken of. */
  base: number;
  /** What that leaves out, where the bill is more. */
  baseNote?: string | undefined;
  /** The taxes that are charged before it, by their codes. */
  taxes: readonly string[];
  onTip: (amount: number) => void;
  /** Who may get it, where people live on that. */
  people?: {
    options: readonly { staffId: string; name: string }[];
    chosen: string | undefined;
    onChoose: (staffId: string) => void;
  };
}

/** In hundredths of a percent. */
export const TIP_RATES = [500, 1_000, 1_500];

/** Says that no tax is taken of a tip, where any is charged. */
export function tipTaxNoteKey(taxes: TipOffer['taxes']): string | null {
  const [hasPb1, hasPpn] = [taxes.includes('PB1'), taxes.includes('PPN')];
  if (hasPb1 && hasPpn) return 'paysheet.tip.afterTaxNote';
  if (hasPb1) return 'paysheet.tip.afterTaxNoteNoPpn';
  return hasPpn ? 'paysheet.tip.afterTaxNoteNoPb1' : null;
}
