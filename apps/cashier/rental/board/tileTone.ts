/*
 * Turns the state of a unit into the ground, dot and word colours of its tile. The urgent set is
 * asked first, then the soon set, then single states one by one, so the first match decides.
 * Whatever is left, 'main' among it, stands in subdued text with no ground.
 */
import type { RentalUnitStatus } from '@meradin/domain/rental/session/unitState';
import type { CashierTheme } from '../../kit/theme/cashierTheme';
import { bookingTint, rentalSharedTone } from '../../tables/states/statusLook';

export interface UnitLook {
  /** The tile's ground; undefined is white paper. */
  tint?: string;
  dot: string;
  word: string;
  /** An empty place looks empty. */
  pale?: boolean;
}

const URGENT: ReadonlySet<RentalUnitStatus> = new Set([
  'waktu_habis',
  'terlambat',
  'perlu_dicek',
  'belum_ditagih',
  'belum_bayar',
]);
const SOON: ReadonlySet<RentalUnitStatus> = new Set(['hampir_habis', 'menunggu', 'kuota_habis']);

/** Colour stands only where somebody has to act: rose now, gold soon. */
export function tileTone(state: RentalUnitStatus, theme: CashierTheme): UnitLook {
  const { tonesRose: rose, tonesGold: gold, tonesSteel: steel, textMuted, textSub } = theme;
  if (URGENT.has(state)) return { tint: rose.bg, dot: rose.fg, word: rose.fg };
  if (SOON.has(state)) return { tint: gold.bg, dot: gold.fg, word: gold.fg };
  if (state === 'dobel_mulai') return { tint: steel.bg, dot: steel.fg, word: steel.fg };
  if (state === 'rusak') return { dot: textMuted, word: textMuted, pale: true };
  // 'main' skips the lookup, as it falls through to the last return. The two returns that read
  // `shared` are for other states.
  const shared = state === 'main' ? undefined : rentalSharedTone(state, theme.dark);
  if (state === 'tersedia') return { dot: shared!.dot, word: shared!.word, pale: true };
  if (state === 'booking') return { tint: bookingTint(theme.dark), dot: shared!.dot, word: shared!.word };
  return { dot: textSub, word: textSub };
}
