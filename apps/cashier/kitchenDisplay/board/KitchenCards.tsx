/*
 * Turns the board's state into one list of entries and gives it to BoardLanes, which places,
 * measures and draws them. Live rounds come first, then cancelled rounds that have no card, then
 * placeholders for rounds that have just left. BoardLanes reports back which cards lie below the
 * edge and when cards have moved, and the latter locks the moves.
 */
import { waitedForSince } from '@meradin/domain/kitchen/lateness';
import type { ReactNode } from 'react';
import { KitchenRoundCard } from '../card/KitchenRoundCard';
import { roundAllergy } from '../card/roundAllergy';
import type { KitchenBoard } from '../kitchenBoard';
import type { useBoardView } from '../useBoardView';
import type { useCards } from '../useCards';
import type { useKitchenMoves } from '../useKitchenMoves';
import { ARRIVAL_GLOW_MS } from './arrivals';
import { type BoardEntry, BoardLanes } from './BoardLanes';
import { ageMinute, urgency } from './boardModel';
import type { BoardRound } from './rounds';
import { CancelledCard, Placeholder } from './StandIns';

export type BoardView = ReturnType<typeof useBoardView>;

/** Nobody has touched it since it came, a moment ago. */
export const isFresh = ({ state, now }: BoardView, key: string): boolean =>
  now.local - (state.arrivals.get(key) ?? 0) < ARRIVAL_GLOW_MS;

/** The rounds to cook, what was cancelled of them, and for a moment the place of what has gone. */
export function KitchenCards(props: {
  board: KitchenBoard;
  view: BoardView;
  dealt: ReturnType<typeof useCards>;
  moves: ReturnType<typeof useKitchenMoves>;
  laneCount: number;
  margin: number;
  compact: boolean;
  /** Rounds with the dish that somebody looks for: the others step back. */
  withDish: ReadonlySet<string> | null;
  onOpen: (key: string) => void;
  /** What stands there while there is no card. */
  empty: ReactNode;
}) {
  // Two clocks are in use: ages and urgency follow the server's time, while the arrival glow and
  // the placeholders follow the local one. Mixing them would shift these by the difference between
  // the clocks.
  const { board, view, dealt, moves, compact, withDish } = props;
  const { state, now } = view;
  const entries: BoardEntry[] = dealt.cards.map((round) => ({
    key: round.key,
    guessedHeight: guessHeight(round),
    // The height is ignored here, as BoardLanes measures the card after drawing. A withDish that
    // is null or empty dims no card.
    draw: (_height, visible) => (
      <KitchenRoundCard
        round={round}
        ageMinute={ageMinute(now.server - round.sentAtMs)}
        urgency={urgency(now.server - round.sentAtMs)}
        isAhead={now.server < waitedForSince(0, round.wantedAt)}
        compact={compact}
        offline={view.sync === 'down'}
        waiting={round.lines.some(({ item_id }) => board.moves.isInFlight(item_id))}
        fresh={isFresh(view, round.key)}
        dim={withDish !== null && withDish.size > 0 && !withDish.has(round.key)}
        changes={state.changes}
        voided={view.voidedOf(round.key)}
        onSiap={moves.siapOnBoard}
        onOpen={props.onOpen}
        onClear={moves.clearOnBoard}
        onDismiss={board.dismiss}
        visible={visible}
        onShowRest={dealt.showRest}
      />
    ),
  }));
  // Each key may enter only once, since BoardLanes uses it to look up entries and heights. A round
  // that still has a card shows its cancelled lines there, through voided, and gets no card of its
  // own for them.
  const shown = new Set(entries.map(({ key }) => key));
  for (const [key, rows] of view.voidedByRound) {
    if (shown.has(key)) continue;
    shown.add(key);
    entries.push({
      key,
      guessedHeight: 150,
      draw: () => (
        <CancelledCard rows={rows} onDismiss={() => board.dismiss(rows.map(({ item_id }) => item_id))} />
      ),
    });
  }
  for (const [key, leaving] of state.leaving) {
    if (shown.has(key) || leaving.until <= now.local) continue;
    entries.push({
      key,
      guessedHeight: 100,
      // The height is the one last measured under this key, so the placeholder fills the place of
      // the card that left and its neighbours stay put. The guess of 100 serves only if that card
      // was never measured.
      draw: (height) => <Placeholder leaving={leaving} height={height} onDismiss={() => board.forget(key)} />,
    });
  }
  if (entries.length === 0) return props.empty;
  return (
    <BoardLanes
      entries={entries}
      count={props.laneCount}
      dealtFor={view.station}
      margin={props.margin}
      target={dealt.target}
      onBelow={dealt.setBelow}
      onShift={moves.lock}
    />
  );
}

/** Close enough to deal the cards evenly before they are drawn. */
function guessHeight(round: BoardRound): number {
  // A dine-in round with a table, no allergy and two dishes, one of them with a modifier and a
  // note, gives 60 + 42 + (42 + 2 × 22) + 82 = 270.
  const { flagged, hint } = roundAllergy(round.lines);
  const dishes = round.lines.reduce((sum, line) => {
    const details = (line.variant_name_localized ? 1 : 0) + line.modifiers.length + (line.note ? 1 : 0);
    return sum + 42 + 22 * details;
  }, 0);
  const isTable = round.fulfillment === 'dine_in' && round.tableCode;
  return 60 + (flagged || hint ? 56 : 0) + (!isTable || round.isAddOn ? 28 : 0) + dishes + 82;
}
