/*
 * Turns a unit's tile into what the room plan draws: a tone, a word and a foot. The tone follows
 * from the state alone, the word from line3, and the foot from a money figure or else the
 * booking's name.
 */
import type { RentalUnitStatus } from '@meradin/domain/rental/session/unitState';
import type { Translate } from '../../i18n/translate';
import { fmtNum } from '../../kit/format/money';
import type { PlanLook, PlanTone } from '../../tables/plan/planTones';
import { clockParts } from './clockText';
import { type BoardTile, clockSeconds } from './useRentalTiles';

const TONES: Record<RentalUnitStatus, PlanTone> = {
  tersedia: 'free',
  main: 'play',
  dijeda: 'play',
  hampir_habis: 'warn',
  kuota_habis: 'warn',
  menunggu: 'warn',
  waktu_habis: 'alert',
  ditanyakan: 'alert',
  dobel_mulai: 'alert',
  perlu_dicek: 'alert',
  belum_ditagih: 'alert',
  belum_bayar: 'bon',
  terlambat: 'booked',
  booking: 'booked',
  rusak: 'off',
};

/** A unit on the plan of its room: whose clock runs shows it, the others say what they are. */
export function rentalLook(tile: BoardTile, nowSec: number, t: Translate): PlanLook {
  const { state, line3, right, booking } = tile;
  const word = t(`rental.state.${state}`);
  const runs = line3.kind === 'clock_up' || line3.kind === 'remaining' || line3.kind === 'over';
  // Time left and time over would look alike as bare figures, so a word follows them. Time counted
  // up stands alone.
  const suffix = line3.kind === 'remaining' ? 'left' : line3.kind === 'over' ? 'over' : null;
  // Paused and waiting tiles hold seconds too, but here the name of their state takes the clock's
  // place.
  const time = runs ? clockParts(clockSeconds(tile, nowSec)).main : '';
  return {
    tone: TONES[state],
    state: word,
    word: runs ? [time, suffix && t(`rental.card.${suffix}`)].filter(Boolean).join(' ') : word,
    foot: right.kind === 'money' ? fmtNum(right.minor) : booking?.name,
  };
}
