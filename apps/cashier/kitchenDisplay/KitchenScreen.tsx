import { useCallback, useEffect, useMemo, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useMinutesAhead } from '../api/http/serverClock';
import { useCurrentLang, useT } from '../i18n/I18nProvider';
import type { Translate } from '../i18n/translate';
import { ModalSheet } from '../kit/modal/ModalSheet';
import { useKitchenTokens } from '../kit/theme/kitchenTokens';
import { KitchenPrintFailedBanner } from '../kitchen/KitchenPrintFailedBanner';
import { canPrintKitchenTickets } from '../printer/kitchenConnected';
import { useScreenKey } from '../shell/boot/screenKey';
import { useIsChimeReady } from '../shell/newOrderChime';
import { useUpdateRestPoint } from '../shell/update/restPoints';
import { ALL_DAY_WIDTH, AllDayPanel, AllDayRows } from './board/AllDayPanel';
import { allDayCounts, HIGHLIGHT_MS, roundsWith } from './board/allDay';
import { ARRIVAL_GLOW_MS } from './board/arrivals';
import { type BoardEntry, BoardLanes } from './board/BoardLanes';
import {
  ageMinute,
  boardSummary,
  dealCards,
  headerTabs,
  isLate,
  MOST_CARDS,
  pillScrollTarget,
  selectBanner,
  urgency,
} from './board/boardModel';
import { KitchenBanner } from './board/KitchenBanner';
import { KitchenEdgeFlash } from './board/KitchenEdgeFlash';
import { BoardSkeleton, KitchenEmptyState } from './board/KitchenEmptyState';
import { KitchenHeader } from './board/KitchenHeader';
import { KitchenPassStrip } from './board/KitchenPassStrip';
import type { BoardRound } from './board/rounds';
import { CancelledCard, Placeholder } from './board/StandIns';
import { UndoBar } from './board/UndoBar';
import { KitchenRoundCard } from './card/KitchenRoundCard';
import { roundAllergy } from './card/roundAllergy';
import type { KitchenBoard } from './kitchenBoard';
import { allDayPref, cuesPref, densityPref, stationPref } from './preferences';
import { KitchenPrintOwnerSheet } from './printing/KitchenPrintOwnerSheet';
import { reprint } from './printing/reprint';
import { useLastPrintedLine } from './printing/useLastPrintedLine';
import { usePrinting } from './printing/usePrinting';
import { KitchenCleanupSheet } from './sheets/KitchenCleanupSheet';
import { KitchenHealthSheet } from './sheets/KitchenHealthSheet';
import { KitchenMenu } from './sheets/KitchenMenu';
import { KitchenRiwayatSheet } from './sheets/KitchenRiwayatSheet';
import { KitchenRoundDetailSheet } from './sheets/KitchenRoundDetailSheet';
import { PrintSheet } from './sheets/PrintSheet';
import { useBoardView } from './useBoardView';
import { useKitchenMoves } from './useKitchenMoves';

const NARROW_BELOW = 700;
const COMPACT_BELOW = 900;
type Sheet = 'menu' | 'served' | 'cleanup' | 'health' | 'allDay' | 'print' | null;

export function KitchenScreen({ board, onExit }: { board: KitchenBoard; onExit: () => void }) {
  const t = useT();
  const lang = useCurrentLang();
  const tokens = useKitchenTokens();
  const insets = useSafeAreaInsets();
  const { width } = useWindowDimensions();
  const { state, station, now, rounds, allRounds, chips, ...view } = useBoardView(board);
  const moves = useKitchenMoves(board);
  const minutesOff = useMinutesAhead();
  const density = densityPref.use();
  const narrow = width < NARROW_BELOW;
  const compact = density === 'auto' ? width < COMPACT_BELOW : density === 'compact';
  const allDayOpen = allDayPref.use() === '1' && !narrow;
  const [sheet, setSheet] = useState<Sheet>(null);
  const [opened, setOpened] = useState<string | null>(null);
  const [target, setTarget] = useState<{ key: string; isEnd?: boolean } | null>(null);
  const [below, setBelow] = useState<readonly string[]>([]);
  const [most, setMost] = useState(MOST_CARDS);
  const [dish, chooseDish] = useDish(station);

  const margin = narrow ? 12 : 18;
  const room = width - 2 * margin - (allDayOpen ? ALL_DAY_WIDTH : 0);
  const laneCount = Math.max(1, Math.floor((room + 12) / ((compact ? 236 : 290) + 12)));
  const offline = view.sync === 'down';
  const canSound = useIsChimeReady();
  const hasSound = cuesPref.use() === '1';
  const printing = usePrinting(state.device, !state.unpaired);
  const lastPrinted = useLastPrintedLine();
  const isKnown = state.lastOkAt !== null || state.cachePaintedAt !== null;
  useScreenKey('kitchen');
  useUpdateRestPoint('kitchenEmpty', state.lastOkAt !== null && allRounds.length === 0);

  const served = state.lastServed && servedAgo(t, state.lastServed, now.server);
  const dishes = useMemo(() => allDayCounts(rounds), [rounds]);
  const withDish = dish !== null && (allDayOpen || narrow) ? roundsWith(rounds, dish) : null;
  const isFresh = (key: string) => now.local - (state.arrivals.get(key) ?? 0) < ARRIVAL_GLOW_MS;
  const open = useCallback(
    (key: string) => {
      board.acknowledge(key);
      setOpened(key);
    },
    [board],
  );
  const showRest = useCallback((key: string) => setTarget({ key, isEnd: true }), []);
  const clear = useCallback((round: BoardRound) => moves.clear([round]), [moves.clear]);

  const { cards, waiting, served: old } = dealCards(rounds, now.server, most);
  /** Also what has no card yet: it gets one. */
  const bringUp = (key: string) => {
    const at = waiting.findIndex((round) => round.key === key);
    if (at >= 0) setMost(most + at + 1);
    setTarget({ key });
  };
  const entries: BoardEntry[] = cards.map((round) => ({
    key: round.key,
    guessedHeight: guessHeight(round),
    draw: (_height, visible) => (
      <KitchenRoundCard
        round={round}
        ageMinute={ageMinute(now.server - round.sentAtMs)}
        urgency={urgency(now.server - round.sentAtMs)}
        compact={compact}
        offline={offline}
        waiting={round.lines.some(({ item_id }) => board.moves.isInFlight(item_id))}
        fresh={isFresh(round.key)}
        dim={withDish !== null && withDish.size > 0 && !withDish.has(round.key)}
        changes={state.changes}
        voided={view.voidedOf(round.key)}
        onSiap={moves.siapOnBoard}
        onOpen={open}
        onClear={clear}
        onDismiss={board.dismiss}
        visible={visible}
        onShowRest={showRest}
      />
    ),
  }));
  const next = cards.filter(({ key }) => below.includes(key)).concat(waiting);
  const unseen = next.length > 0 ? next : old;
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
      draw: (height) => <Placeholder leaving={leaving} height={height} onDismiss={() => board.forget(key)} />,
    });
  }

  const banner = selectBanner({
    usesKds: state.device?.uses_kds ?? null,
    sync: view.sync,
    lastOkAt: state.lastOkAt,
    cachePaintedAt: state.cachePaintedAt,
    prints: printing.isOn,
    printProblem: printing.problem,
    isMute: hasSound && !canSound,
  });
  const detail = opened === null ? undefined : allRounds.find(({ key }) => key === opened);
  const openPrinting = printing.isPrintedInKitchen ? () => setSheet('print') : undefined;
  const toggleAllDay = () => allDayPref.set(allDayOpen ? '0' : '1');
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
          const key = pillScrollTarget([...cards, ...waiting], now.server, pill);
          // Those that are late the longest had to give up their cards, and the list names them.
          if (key && (pill === 'allergy' || old.length === 0)) bringUp(key);
          else setSheet('cleanup');
        }}
        onAllDay={toggleAllDay}
        onServed={() => setSheet('served')}
        onHealth={() => setSheet('health')}
        onMenu={() => setSheet('menu')}
      />
      {banner && <KitchenBanner banner={banner} now={now.local} onPrinter={() => setSheet('print')} />}
      <KitchenPrintFailedBanner />
      <View
        style={styles.middle}
        // A banner has come or gone, and other cards lie under the finger.
        onLayout={moves.lock}
      >
        <View style={[styles.board, { backgroundColor: tokens.board }]}>
          {!isKnown ? (
            <BoardSkeleton lanes={laneCount} />
          ) : entries.length === 0 ? (
            state.lastOkAt === null || offline ? (
              <BoardSkeleton lanes={laneCount} />
            ) : (
              <KitchenEmptyState
                station={station}
                waiting={chips.length}
                last={[
                  ...(served ? [served] : []),
                  ...(printing.isOn && !printing.problem ? [lastPrinted] : []),
                ]}
              />
            )
          ) : (
            <BoardLanes
              entries={entries}
              count={laneCount}
              dealtFor={station}
              margin={margin}
              target={target}
              onBelow={setBelow}
              onShift={moves.lock}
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
      <KitchenPassStrip
        chips={chips}
        now={now.server}
        narrow={narrow}
        below={
          unseen.length > 0
            ? {
                count: unseen.length,
                fresh: unseen.filter(({ key }) => isFresh(key)).length,
                late: unseen.filter((round) => isLate(round, now.server)).length,
                isOld: next.length === 0,
              }
            : null
        }
        onServe={(chip) => void moves.serve(chip)}
        onRecall={moves.recall}
        onShowBelow={() => {
          const key = (next.find((round) => isFresh(round.key)) ?? next[0])?.key;
          if (key) bringUp(key);
          else setSheet('cleanup');
        }}
      />
      {detail && (
        <KitchenRoundDetailSheet
          round={detail}
          changes={state.changes}
          offline={offline}
          isWaiting={board.moves.isInFlight}
          onSiap={moves.siap}
          onReprint={
            canPrintKitchenTickets()
              ? (round) => reprint(round, lang, state.device?.kitchen_ticket_order)
              : undefined
          }
          onClose={() => setOpened(null)}
        />
      )}
      {sheet === 'menu' && (
        <KitchenMenu
          outletName={state.device?.outlet_name ?? ''}
          shortcuts={narrow ? { allDay: () => setSheet('allDay'), served: () => setSheet('served') } : null}
          forgotten={view.forgotten.length}
          minutesOff={minutesOff}
          onCleanup={() => setSheet('cleanup')}
          onPrint={openPrinting}
          onExit={() => {
            setSheet(null);
            onExit();
          }}
          onClose={() => setSheet(null)}
        />
      )}
      <KitchenEdgeFlash arrivedAt={state.arrivedAt} />
      {sheet === 'print' && (
        <PrintSheet
          stations={state.device?.kitchen_stations ?? []}
          isElsewhere={state.device?.is_printed_elsewhere === true}
          onClose={() => setSheet(null)}
        />
      )}
      {printing.isAsked && sheet === null && <KitchenPrintOwnerSheet onYes={() => setSheet('print')} />}
      {sheet === 'served' && (
        <KitchenRiwayatSheet
          outletId={board.outletId}
          station={station}
          now={now.server}
          onRestore={moves.restore}
          onClose={() => setSheet(null)}
        />
      )}
      {sheet === 'cleanup' && (
        <KitchenCleanupSheet
          rounds={view.forgotten}
          now={now.server}
          onServe={moves.clear}
          onClose={() => setSheet(null)}
        />
      )}
      {sheet === 'allDay' && (
        <ModalSheet open title={t('kitchenMode.allDay.title')} onClose={() => setSheet(null)}>
          <AllDayRows
            rows={dishes}
            chosen={dish}
            onChoose={(key) => {
              chooseDish(key);
              setSheet(null);
            }}
          />
        </ModalSheet>
      )}
      {sheet === 'health' && (
        <KitchenHealthSheet
          sync={view.sync}
          seconds={state.lastOkAt === null ? null : (now.local - state.lastOkAt) / 1000}
          minutesOff={minutesOff}
          printing={printing}
          onPrint={openPrinting}
          onClose={() => setSheet(null)}
        />
      )}
    </View>
  );
}

/** The dish whose cards stand out for a moment, as long as the station stays the same. */
function useDish(station: string) {
  const [chosen, setChosen] = useState<{ key: string; station: string } | null>(null);
  useEffect(() => {
    if (!chosen) return;
    const timer = setTimeout(() => setChosen(null), HIGHLIGHT_MS);
    return () => clearTimeout(timer);
  }, [chosen]);
  const dish = chosen?.station === station ? chosen.key : null;
  const choose = (key: string) => setChosen(key === dish ? null : { key, station });
  return [dish, choose] as const;
}

/** "Meja 3 served 5 min ago"; nothing after an hour. */
function servedAgo(t: Translate, { who, at }: { who: string; at: number }, now: number): string | null {
  const m = ageMinute(now - at);
  if (m >= 60) return null;
  return `${who} ${m < 1 ? t('kitchenMode.riwayat.servedNow') : t('kitchenMode.riwayat.servedAgo', { m })}`;
}

/** Close enough to deal the cards evenly before they are drawn. */
function guessHeight(round: BoardRound): number {
  const { flagged, hint } = roundAllergy(round.lines);
  const dishes = round.lines.reduce((sum, line) => {
    const details = (line.variant_name_localized ? 1 : 0) + line.modifiers.length + (line.note ? 1 : 0);
    return sum + 42 + 22 * details;
  }, 0);
  const isTable = round.fulfillment === 'dine_in' && round.tableCode;
  return 60 + (flagged || hint ? 56 : 0) + (!isTable || round.isAddOn ? 28 : 0) + dishes + 82;
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  middle: { flex: 1, flexDirection: 'row', minHeight: 0 },
  board: { flex: 1, minWidth: 0, borderRadius: 22, overflow: 'hidden' },
});
