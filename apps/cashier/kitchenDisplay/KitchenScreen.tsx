/*
 * Puts the whole kitchen board together: header, banners, cards, the panel of dish totals, the
 * strip of what is ready, and the sheets. Data comes down from the board through useBoardView, and
 * useCards deals the rounds into those on show, those waiting and old ones. Touches go back
 * through the moves, the board or a preference. The screen itself remembers only which sheet,
 * round and dish are chosen. Ages are reckoned by the server's clock, while the banner gets the
 * local one.
 */
import { useCallback, useEffect, useEffectEvent, useMemo, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useCurrentLang, useT } from '../i18n/I18nProvider';
import type { Translate } from '../i18n/translate';
import { useKitchenTokens } from '../kit/theme/kitchenTokens';
import { KitchenPrintFailedBanner } from '../kitchen/KitchenPrintFailedBanner';
import { leaveApp, onBackButton } from '../platform/backButton';
import { canPrintKitchenTickets } from '../printer/kitchenConnected';
import { useScreenKey } from '../shell/boot/screenKey';
import { useIsChimeReady } from '../shell/newOrderChime';
import { useUpdateRestPoint } from '../shell/update/restPoints';
import { ALL_DAY_WIDTH, AllDayPanel } from './board/AllDayPanel';
import { allDayCounts, HIGHLIGHT_MS, roundsWith } from './board/allDay';
import {
  ageMinute,
  boardSummary,
  headerTabs,
  isLate,
  pillScrollTarget,
  selectBanner,
} from './board/boardModel';
import { KitchenBanner } from './board/KitchenBanner';
import { type BoardView, isFresh, KitchenCards } from './board/KitchenCards';
import { KitchenEdgeFlash } from './board/KitchenEdgeFlash';
import { BoardSkeleton, KitchenEmptyState } from './board/KitchenEmptyState';
import { KitchenHeader } from './board/KitchenHeader';
import { KitchenPassStrip } from './board/KitchenPassStrip';
import { UndoBar } from './board/UndoBar';
import type { KitchenBoard } from './kitchenBoard';
import { allDayPref, cuesPref, densityPref, stationPref } from './preferences';
import { reprint } from './printing/reprint';
import { useLastPrintedLine } from './printing/useLastPrintedLine';
import { type Printing, usePrinting } from './printing/usePrinting';
import { KitchenRoundDetailSheet } from './sheets/KitchenRoundDetailSheet';
import { type KitchenSheet, KitchenSheets } from './sheets/KitchenSheets';
import { useBoardView } from './useBoardView';
import { useCards } from './useCards';
import { useKitchenMoves } from './useKitchenMoves';

/**
 * Below this width the panel of dish totals stays shut and the margins shrink.
 */
const NARROW_BELOW = 700;
/**
 * Counts only while the density preference is 'auto'.
 */
const COMPACT_BELOW = 900;

export function KitchenScreen({ board, onExit }: { board: KitchenBoard; onExit: () => void }) {
  const tokens = useKitchenTokens();
  const insets = useSafeAreaInsets();
  const view = useBoardView(board);
  // The cards, the summary and the dish totals use rounds. The tabs, the rest point and the opened
  // round use allRounds.
  const { state, station, now, rounds, allRounds } = view;
  const moves = useKitchenMoves(board);
  const dealt = useCards(rounds, now.server);
  const [sheet, setSheet] = useState<KitchenSheet | null>(null);
  // Holds the key and not the round, so the open sheet follows each change of the data.
  const [opened, setOpened] = useState<string | null>(null);
  const [dish, chooseDish] = useDish(station);
  const dishes = useMemo(() => allDayCounts(rounds), [rounds]);
  const allDay = allDayPref.use() === '1';
  const { narrow, compact, allDayOpen, margin, laneCount } = useRoom(allDay);
  // The second argument turns false once the device is no longer paired.
  const printing = usePrinting(state.device, !state.unpaired);
  useScreenKey('kitchen');
  // An empty list counts as an empty kitchen only after the server has answered once. Before that
  // it merely means that nothing has been loaded.
  useUpdateRestPoint('kitchenEmpty', state.lastOkAt !== null && allRounds.length === 0);
  const open = useCallback(
    (key: string) => {
      // Opening a round also acknowledges it. The callback stays the same for one board, so the
      // cards don't get a new one at each render.
      board.acknowledge(key);
      setOpened(key);
    },
    [board],
  );
  const toggleAllDay = () => allDayPref.set(allDayOpen ? '0' : '1');
  useAskBeforeLeaving(onExit);
  // The skeleton stays until there is an answer from the server or a cached board. The key on the
  // undo bar gives each new plan a fresh bar, so nothing carries over from the one before.
  return (
    <View
      style={[
        styles.screen,
        { backgroundColor: tokens.surface, paddingTop: insets.top, paddingBottom: insets.bottom },
      ]}
    >
      <KitchenHeader
        outletName={state.device?.outlet_name ?? ''}
        narrow={narrow}
        tabs={headerTabs(allRounds, state.device?.kitchen_stations ?? [], station)}
        station={station}
        summary={boardSummary(rounds, now.server)}
        sync={view.sync}
        prints={printing.isOn ? printing.problem === null : null}
        allDayOpen={allDayOpen}
        onStation={stationPref.set}
        onPill={(pill) => {
          // Waiting rounds are searched as well, since the one that the pill means may not be on
          // show yet.
          const key = pillScrollTarget([...dealt.cards, ...dealt.waiting], now.server, pill);
          // An allergy is brought up even while old rounds lie around. For the other pills old
          // rounds come first, and the cleanup sheet opens instead; it also opens when no round
          // matches.
          if (key && (pill === 'allergy' || dealt.old.length === 0)) dealt.bringUp(key);
          else setSheet('cleanup');
        }}
        onAllDay={toggleAllDay}
        onServed={() => setSheet('served')}
        onHealth={() => setSheet('health')}
        onMenu={() => setSheet('menu')}
      />
      <Banners view={view} printing={printing} onPrinter={() => setSheet('print')} />
      <View
        style={styles.middle}
        // A banner has come or gone, and other cards lie under the finger.
        onLayout={moves.lock}
      >
        <View style={[styles.board, { backgroundColor: tokens.board }]}>
          {state.lastOkAt === null && state.cachePaintedAt === null ? (
            <BoardSkeleton lanes={laneCount} />
          ) : (
            <KitchenCards
              board={board}
              view={view}
              dealt={dealt}
              moves={moves}
              laneCount={laneCount}
              margin={margin}
              compact={compact}
              withDish={dish !== null && (allDayOpen || narrow) ? roundsWith(rounds, dish) : null}
              onOpen={open}
              empty={<NoCards view={view} printing={printing} laneCount={laneCount} />}
            />
          )}
        </View>
        {allDayOpen && (
          <AllDayPanel
            rows={dishes}
            rounds={rounds.length}
            chosen={dish}
            onChoose={chooseDish}
            onClose={toggleAllDay}
          />
        )}
      </View>
      {state.undo && <UndoBar key={state.undo.plan.id} offer={state.undo} onUndo={board.undo} />}
      <Pass view={view} dealt={dealt} moves={moves} narrow={narrow} onOld={() => setSheet('cleanup')} />
      <OpenedRound opened={opened} board={board} view={view} moves={moves} onClose={() => setOpened(null)} />
      <KitchenEdgeFlash arrivedAt={state.arrivedAt} />
      <KitchenSheets
        sheet={sheet}
        onSheet={setSheet}
        board={board}
        view={view}
        moves={moves}
        printing={printing}
        narrow={narrow}
        dishes={dishes}
        dish={dish}
        onDish={chooseDish}
        onExit={onExit}
      />
    </View>
  );
}

/** The system's back button would leave at once, with wet hands; a browser comes back with one press. */
function useAskBeforeLeaving(ask: () => void) {
  // Calls the newest ask without registering the handler again whenever the parent renders.
  const onBack = useEffectEvent(ask);
  useEffect(() => {
    if (!leaveApp) return;
    // The returned function serves as the effect's cleanup, so the button is released with the
    // screen.
    return onBackButton(() => {
      onBack();
      return true;
    });
  }, []);
}

/** How many cards lie side by side, and how closely. */
function useRoom(allDay: boolean) {
  const { width } = useWindowDimensions();
  const density = densityPref.use();
  const narrow = width < NARROW_BELOW;
  // A density chosen by hand wins over the width: 'compact' holds on a wide screen too, and any
  // value other than 'auto' and 'compact' gives wide cards.
  const compact = density === 'auto' ? width < COMPACT_BELOW : density === 'compact';
  // The preference stays stored on a narrow screen and takes effect again when there is room.
  const allDayOpen = allDay && !narrow;
  const margin = narrow ? 12 : 18;
  const room = width - 2 * margin - (allDayOpen ? ALL_DAY_WIDTH : 0);
  // Lanes have gaps of 12 between them but none after the last, hence the 12 added to the room. At
  // a width of 1200 without the panel, the room is 1200 - 36 = 1164, and 1176 / 302 gives 3 lanes.
  // At 800 with compact cards, 776 / 248 gives 3 as well. A very small window still gets one.
  const laneCount = Math.max(1, Math.floor((room + 12) / ((compact ? 236 : 290) + 12)));
  return { narrow, compact, allDayOpen, margin, laneCount };
}

/** What the cook has to know before trusting the board. */
function Banners(props: { view: BoardView; printing: Printing; onPrinter: () => void }) {
  const { view, printing } = props;
  const { state, now } = view;
  const canSound = useIsChimeReady();
  const hasSound = cuesPref.use() === '1';
  // One banner is chosen from all these conditions, while the one for failed prints stands apart
  // and can show beside it. Silence is reported only when the cook wants sounds and the chime
  // isn't ready; sounds switched off on purpose are no problem.
  const banner = selectBanner({
    usesKds: state.device?.uses_kds ?? null,
    sync: view.sync,
    lastOkAt: state.lastOkAt,
    cachePaintedAt: state.cachePaintedAt,
    prints: printing.isOn,
    printProblem: printing.problem,
    isMute: hasSound && !canSound,
  });
  return (
    <>
      {banner && <KitchenBanner banner={banner} now={now.local} onPrinter={props.onPrinter} />}
      <KitchenPrintFailedBanner />
    </>
  );
}

/** Nothing to cook, or nobody knows. */
function NoCards({ view, printing, laneCount }: { view: BoardView; printing: Printing; laneCount: number }) {
  const t = useT();
  const lastPrinted = useLastPrintedLine();
  const { lastServed, lastOkAt } = view.state;
  // An empty board would claim that there is nothing to cook. Without a first answer, or with the
  // connection down, nobody can say so.
  if (lastOkAt === null || view.sync === 'down') return <BoardSkeleton lanes={laneCount} />;
  // Null when nothing was served or when it is too long ago; the line is then left out. The last
  // print is named only while printing is on and has no problem.
  const served = lastServed && servedAgo(t, lastServed, view.now.server);
  return (
    <KitchenEmptyState
      station={view.station}
      waiting={view.chips.length}
      last={[...(served ? [served] : []), ...(printing.isOn && !printing.problem ? [lastPrinted] : [])]}
    />
  );
}

/** What is ready to be brought out, and how much there is that the board doesn't show. */
function Pass(props: {
  view: BoardView;
  dealt: ReturnType<typeof useCards>;
  moves: ReturnType<typeof useKitchenMoves>;
  narrow: boolean;
  onOld: () => void;
}) {
  const { view, dealt, moves } = props;
  const { next, old } = dealt;
  // Old rounds count only when no newer ones wait, so the number on the strip never mixes the two.
  // With 3 next and 2 old it says 3, and with none next it says 2 and marks them as old.
  const unseen = next.length > 0 ? next : old;
  return (
    <KitchenPassStrip
      chips={view.chips}
      now={view.now.server}
      narrow={props.narrow}
      below={
        unseen.length > 0
          ? {
              count: unseen.length,
              fresh: unseen.filter(({ key }) => isFresh(view, key)).length,
              late: unseen.filter((round) => isLate(round, view.now.server)).length,
              isOld: next.length === 0,
            }
          : null
      }
      onServe={(chip) => void moves.serve(chip)}
      onRecall={moves.recall}
      onShowBelow={() => {
        // A fresh round goes before the first in line, so that a new arrival is seen at once.
        const key = (next.find((round) => isFresh(view, round.key)) ?? next[0])?.key;
        // Without a next round only old ones can be below, and those are handled in the cleanup
        // sheet.
        if (key) dealt.bringUp(key);
        else props.onOld();
      }}
    />
  );
}

function OpenedRound(props: {
  opened: string | null;
  board: KitchenBoard;
  view: BoardView;
  moves: ReturnType<typeof useKitchenMoves>;
  onClose: () => void;
}) {
  const lang = useCurrentLang();
  const { board, view } = props;
  const { device, changes } = view.state;
  // Looked up again at each render, among all rounds, so switching the station doesn't by itself
  // close the sheet.
  const round = view.allRounds.find(({ key }) => key === props.opened);
  // Nothing is open, or the round has left the board in the meantime, and the sheet goes with it.
  if (!round) return null;
  // The sheet is offered a reprint only where this device can print kitchen tickets.
  return (
    <KitchenRoundDetailSheet
      round={round}
      changes={changes}
      offline={view.sync === 'down'}
      isWaiting={board.moves.isInFlight}
      onSiap={props.moves.siap}
      onReprint={
        canPrintKitchenTickets() ? (each) => reprint(each, lang, device?.kitchen_ticket_order) : undefined
      }
      onClose={props.onClose}
    />
  );
}

/** The dish whose cards stand out for a moment, as long as the station stays the same. */
function useDish(station: string) {
  const [chosen, setChosen] = useState<{ key: string; station: string } | null>(null);
  // Each choice is a new object, so another dish stops the old timer and gets the full time for
  // itself.
  useEffect(() => {
    if (!chosen) return;
    const timer = setTimeout(() => setChosen(null), HIGHLIGHT_MS);
    return () => clearTimeout(timer);
  }, [chosen]);
  // After a change of station the dish is ignored at once, without waiting for the timer to clear
  // it.
  const dish = chosen?.station === station ? chosen.key : null;
  // Choosing the dish that already stands out turns it off.
  const choose = (key: string) => setChosen(key === dish ? null : { key, station });
  return [dish, choose] as const;
}

/** "Meja 3 served 5 min ago"; nothing after an hour. */
function servedAgo(t: Translate, { who, at }: { who: string; at: number }, now: number): string | null {
  const m = ageMinute(now - at);
  // At 59 minutes the line still shows and at 60 it is gone. Below one minute it says "now" in
  // place of a number, which also covers a time slightly ahead of the clock.
  if (m >= 60) return null;
  return `${who} ${m < 1 ? t('kitchenMode.riwayat.servedNow') : t('kitchenMode.riwayat.servedAgo', { m })}`;
}

/**
 * The minimum sizes of 0 let the board shrink beside the panel instead of pushing it off the
 * screen.
 */
const styles = StyleSheet.create({
  screen: { flex: 1 },
  middle: { flex: 1, flexDirection: 'row', minHeight: 0 },
  board: { flex: 1, minWidth: 0, borderRadius: 22, overflow: 'hidden' },
});
