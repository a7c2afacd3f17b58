/** What receipts say of the entertainment tax. */
export interface HiburanOnReceipt {
  /** Missing where it has its usual name, which each language has its own words for. */
  label?: string;
  /** The number under which the region knows the outlet. */
  npwpd?: string;
}

const USUAL = 'Pajak Hiburan';

/** As set for the outlet's taxes; places that rent by the hour may have set the number there. */
export function hiburanOnReceipt(
  config: { receipt_label: string; npwpd: string | null } | null | undefined,
  rental?: Readonly<Record<string, unknown>>,
): HiburanOnReceipt {
  const label = config?.receipt_label.trim();
  const npwpd = config?.npwpd?.trim() || String(rental?.['npwpd'] ?? '').trim();
  return { ...(label && label !== USUAL && { label }), ...(npwpd && { npwpd }) };
}
