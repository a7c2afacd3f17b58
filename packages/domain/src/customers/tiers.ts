/** The kinds of members that every business has; any other text is one of its own, shown as typed. */
export const TIER_ORDER = ['reguler', 'bronze', 'silver', 'gold', 'karyawan', 'korporat'] as const;
export type TierKey = (typeof TIER_ORDER)[number];

const isTierKey = (text: string): text is TierKey => (TIER_ORDER as readonly string[]).includes(text);

/** The one behind a text as people type it, or null when the business made it up. */
export function builtInTier(raw: string | null | undefined): TierKey | null {
  const text = (raw ?? '').trim().toLowerCase();
  if (text === '' || text === 'member') return 'reguler';
  return isTierKey(text) ? text : null;
}

/** For grouping: "VIP" and "vip" stay apart. */
export const tierKey = (raw: string | null | undefined): string => builtInTier(raw) ?? (raw ?? '').trim();

/** For forms, which offer only the built-in ones: every other text counts as an ordinary member. */
export const toTierKey = (raw: string | null | undefined): TierKey =>
  raw && isTierKey(raw) ? raw : 'reguler';

/** Worth a badge: anybody but an ordinary member. */
export const badgedTier = (raw: string | null | undefined): string | undefined =>
  raw && raw !== 'reguler' ? raw : undefined;

/** Those that occur, the built-in ones first. */
export function tiersInBook(raws: readonly (string | null | undefined)[]): string[] {
  const present = new Set(raws.map(tierKey));
  const own = [...present].filter((key) => !isTierKey(key)).sort();
  return [...TIER_ORDER.filter((key) => present.has(key)), ...own];
}
