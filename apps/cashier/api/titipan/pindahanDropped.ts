interface MovedNota {
  pindahan?: boolean;
  nota_number?: string;
  legacy_number?: string;
}

/** When the server has opened a nota that was moved in from paper as an ordinary order: its number, and the paper's. */
export function pindahanDroppedFrom(
  sent: Record<string, unknown>,
  answer: { titipan?: unknown } | undefined,
): { nota: string; legacy: string } | null {
  const asked = sent.titipan as MovedNota | null | undefined;
  const made = answer?.titipan as MovedNota | null | undefined;
  if (asked?.pindahan !== true || !made || made.pindahan === true) return null;
  return { nota: made.nota_number ?? '', legacy: made.legacy_number ?? asked.legacy_number ?? '' };
}
