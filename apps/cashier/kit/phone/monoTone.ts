export type MonoTone = readonly [string, string];

const TONES: readonly MonoTone[] = [
  ['#3B82F6', '#1D4ED8'],
  ['#0EA5E9', '#0369A1'],
  ['#6366F1', '#4338CA'],
  ['#14B8A6', '#0F766E'],
  ['#F59E0B', '#B45309'],
  ['#EC4899', '#BE185D'],
  ['#8B5CF6', '#6D28D9'],
  ['#10B981', '#047857'],
  ['#F43F5E', '#9F1239'],
  ['#64748B', '#334155'],
  ['#0891B2', '#155E75'],
  ['#84CC16', '#4D7C0F'],
];

/** The same seed has the same colours on every device. */
export function monoTone(seed: string): MonoTone {
  let hash = 0;
  for (let i = 0; i < seed.length; i++) hash = (Math.imul(hash, 31) + seed.charCodeAt(i)) >>> 0;
  return TONES[hash % TONES.length]!;
}
