/** American goods carry 12 digits, which some scanners give with a zero in front. */
export function upcEanAlias(code: string): string | undefined {
  if (/^\d{12}$/.test(code)) return `0${code}`;
  return /^0\d{12}$/.test(code) ? code.slice(1) : undefined;
}
