/** The pictures that there are of what is rented. */
export const RENTAL_ART_KEYS = [
  'billiard',
  'snooker',
  'mahjong',
  'mahjong_vip',
  'console',
  'console_duo',
  'karaoke',
  'futsal',
  'meeting',
  'boardgame',
  'other',
] as const;
export type RentalArtKey = (typeof RENTAL_ART_KEYS)[number];

/** Kinds with a picture of their own. */
export const RENTAL_CATEGORY_KINDS = ['billiard', 'mahjong', 'console', 'karaoke', 'other'] as const;

export const isRentalArtKey = (value: unknown): value is RentalArtKey =>
  RENTAL_ART_KEYS.some((key) => key === value);

export const defaultArtForKind = (kind: unknown): RentalArtKey =>
  RENTAL_CATEGORY_KINDS.find((known) => known === kind) ?? 'other';

/** The picture of a unit: its own, else that of its category, else the usual one of its kind. */
export function resolveArt(of: { unitKey?: unknown; categoryKey?: unknown; kind?: unknown }): RentalArtKey {
  return [of.unitKey, of.categoryKey].find(isRentalArtKey) ?? defaultArtForKind(of.kind);
}
