/** The name in Indonesian, else in whatever language there is one. */
export function nameIn(stored: string): string {
  const names: Record<string, string> = JSON.parse(stored);
  return names['id-ID'] ?? Object.values(names)[0] ?? '';
}
