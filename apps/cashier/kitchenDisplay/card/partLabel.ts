import type { GetText } from '../../api/http/translateApiError';
import type { BoardRound } from '../board/rounds';
import { whoLabel } from './roundIdentity';

/** "Meja 1 · Bar" while other stations are still at work on the rest. */
export function partLabel(t: GetText, round: BoardRound): string {
  const who = whoLabel(t, round);
  if (round.hiddenStations.length === 0) return who;
  return `${who} · ${round.lines[0]?.kitchen_station?.trim() || t('kitchenMode.station.main')}`;
}
