/*
 * Lists the places one player of an open table can go to and posts the one that is tapped. The
 * choices come from three sources: a bill of their own while they have not paid, other live
 * open-table sessions, and tables of the board that are not rental units. Each tap ends in `go`,
 * which hands the request to `run`; a kept table first passes through `held` and its sheet.
 * `isBusy` from the same correction hook locks the rows, and `error` is shown by the frame.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { clockNow } from '../../../api/http/serverClock';
import { postRentalPlayerMove } from '../../../api/rental/rentalSessions';
import { useLocale, useT } from '../../../i18n/I18nProvider';
import { Note } from '../../../kit/settings/Note';
import { MutedText } from '../../../kit/text/Text';
import { useMinuteNow } from '../../../sync/useMinuteNow';
import { type BoardTable, isKept, useTablesBoard } from '../../../tables/board/useTablesBoard';
import { HeldTableSheet } from '../../../tables/moves/HeldTableSheet';
import { bookingNote } from '../../../tables/states/bookingNote';
import { isOpenTable } from '../../session/openTable';
import { isLive } from '../../session/reading';
import { isPaid } from '../../session/rentalWrites';
import { useRentalView } from '../../session/useRentalBoard';
import { ChoiceRow } from '../ChoiceRow';
import { PageFrame, PartLabel } from '../PageFrame';
import { usePageDraft } from '../unitPage';
import { useCorrection } from '../useCorrection';
import type { PickedPlayer, UnitPageProps } from './unitContext';

/** One player goes on elsewhere, with the bill they have. */
export function MovePlayerPage({ outletId, tableId, code, codeOf, config, session }: UnitPageProps) {
  const t = useT();
  const locale = useLocale();
  const [{ player }] = usePageDraft<{ player: PickedPlayer | null }>({ player: null });
  const { error, isBusy, run } = useCorrection(outletId);
  const { sessions } = useRentalView(outletId);
  const { tables: board } = useTablesBoard(outletId, useMinuteNow(true));
  const [held, askAboutHeld] = useState<BoardTable | null>(null);
  // Stands after the hooks, as React needs the same hooks in the same order on each render.
  if (!player) return null;

  // Undefined as well when the player is no longer in the session's list; `hasPaid` is then false
  // and the row for a bill of their own stays.
  const bill = session.players.find(({ id }) => id === player.id)?.order_id;
  const hasPaid = bill !== undefined && isPaid(outletId, bill);
  // Targets go by table, not by session: `row` posts the `table_id` for a game just as it does for
  // a board table.
  const others = sessions.filter((other) => other.id !== session.id && isOpenTable(other) && isLive(other));
  const units = new Set(config.units.map(({ table_id }) => table_id));
  // The board can list units too. They are taken out here, so a unit is offered only through
  // `others`, where a live game runs on it.
  const tables = board.filter(({ table, status }) => !units.has(table.id) && status !== 'rusak');
  const go = (target: { table_id: string } | { new_bon: true }, to: string) =>
    void run(
      'rental.session.move',
      t('rental.player.movedTpl', { name: player.label, to }),
      (client_event_id) => postRentalPlayerMove(session.id, player.id, { client_event_id, target }),
      t('rental.player.movedTpl', { name: player.label, to }),
    );
  // Only board tables are passed as `place`, so the row of a running game never asks first. With a
  // kept `place` the tap opens the sheet and posts nothing yet.
  const row = (id: string, to: string, place?: BoardTable) => {
    const kept = place && isKept(place) ? place : null;
    return (
      <ChoiceRow
        key={id}
        testID={`player-to-${to}`}
        title={to}
        sub={kept ? bookingNote(kept.table, clockNow(), locale) : undefined}
        disabled={isBusy}
        onPress={() => (kept ? askAboutHeld(kept) : go({ table_id: id }, to))}
      />
    );
  };
  return (
    <PageFrame
      code={code}
      tableId={tableId}
      title={t('rental.player.moveTpl', { name: player.label })}
      error={error}
    >
      {!hasPaid && (
        <>
          <MutedText style={styles.sub}>{t('rental.player.moveSub')}</MutedText>
          <ChoiceRow
            testID="player-to-bill"
            title={t('rental.player.ownBill')}
            disabled={isBusy}
            onPress={() => go({ new_bon: true }, t('rental.player.ownBill'))}
          />
        </>
      )}
      {hasPaid && others.length + tables.length === 0 && <Note>{t('rental.player.nowhere')}</Note>}
      {others.length > 0 && <PartLabel>{t('rental.player.toPlay')}</PartLabel>}
      {others.map(({ table_id }) => row(table_id, codeOf(table_id)))}
      {tables.length > 0 && <PartLabel>{t('rental.player.toSit')}</PartLabel>}
      {tables.map((place) => row(place.table.id, place.table.code, place))}
      {held && (
        <HeldTableSheet
          table={held.table}
          action={t('tables.sitHereAnyway')}
          onGo={() => {
            // Closes the sheet before the move is sent. `held` keeps its value within this render,
            // so the next line can still read the table from it.
            askAboutHeld(null);
            go({ table_id: held.table.id }, held.table.code);
          }}
          onClose={() => askAboutHeld(null)}
        />
      )}
    </PageFrame>
  );
}

const styles = StyleSheet.create({ sub: { fontSize: 13, lineHeight: 18, fontWeight: '500' } });
