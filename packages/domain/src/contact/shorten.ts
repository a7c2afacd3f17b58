/** Without the halves of torn emoji, which no server accepts and no link can carry. */
export function wellFormedText(text: string): string {
  // With the u flag a whole pair is one character, so only lone halves match.
  return text.replace(/[\uD800-\uDFFF]/gu, '');
}

/** At most `limit` characters, the last one "…" when something had to go. */
export function shorten(text: string, limit: number): string {
  const characters = Array.from(wellFormedText(text));
  if (characters.length <= limit) return characters.join('');
  return withEllipsis(characters.slice(0, limit - 1).join(''));
}

/** Joiners and variation selectors left at the cut would change or hide the "…". */
export function withEllipsis(start: string): string {
  return `${start.replace(/[\u200D\uFE0F]+$/, '').trimEnd()}…`;
}
