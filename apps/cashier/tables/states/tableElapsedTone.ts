/** How urgently a table should be looked after, by how long its guests have been sitting there. */
export function tableElapsedTone(openedAt: string, now: number): 'muted' | 'gold' | 'rose' {
  const minutes = (now - Date.parse(openedAt)) / 60_000;
  if (minutes > 60) return 'rose';
  return minutes >= 30 ? 'gold' : 'muted';
}
