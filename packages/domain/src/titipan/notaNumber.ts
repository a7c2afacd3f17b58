/** As it stands on paper and on the bags: "LDY-A-0142". */
export const formatNota = (prefix: string | null | undefined, letter: string, seq: number): string =>
  [prefix?.trim(), letter, String(seq).padStart(4, '0')].filter(Boolean).join('-');

/** What people say and write on a bag: without the shop's own letters. */
export const shortNota = (nota: string): string => nota.replace(/^.+-(?=[A-Z]+-\d+(?:·\d+)?$)/, '');

const END = /(?:^|-)([A-Z]+)-(\d+)(?:·\d+)?$/;

/** Whose number it is, and which; null for what isn't one. */
export function readNota(nota: string): { letter: string; seq: number } | null {
  const [, letter, seq] = END.exec(nota) ?? [];
  return letter && seq ? { letter, seq: Number(seq) } : null;
}
