import type { KitchenTicketRow } from '@meradin/wire/kitchen/kitchenTickets';
import type { GetText } from '../../api/http/translateApiError';
import type { BoardRound } from '../board/rounds';
import { whoLabel } from './roundIdentity';

/** "Meja 1 · Bar" for some lines of a round, while the rest is still being made. */
export function partLabel(
  t: GetText,
  round: BoardRound,
  lines: readonly KitchenTicketRow[] = round.lines,
): string {
  const who = whoLabel(t, round);
  if (round.hiddenStations.length === 0 && round.lines.every((line) => lines.includes(line))) return who;
  return `${who} · ${lines[0]?.kitchen_station?.trim() || t('kitchenMode.station.main')}`;
}
