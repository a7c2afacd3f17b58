/*
 * Switches between choosing a count and carrying out the open one, and joins the list, the pad,
 * the scanner and the review. The countDesk store holds the open count, the line being typed and
 * whether the review is showing; components read it through hooks and change it through its
 * functions. From the shelves and the counted figures the view derives what is left and what is
 * done, so a saved figure moves a line from one list to the other. Scans and presses both end in
 * opening a line, but a scan first saves what was typed and adds one.
 */
import { entryUnit } from '@meradin/domain/stock/stockUnits';
import { type ReactNode, useCallback, useEffect, useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import { useT } from '../../i18n/I18nProvider';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { useRetype } from '../../kit/pad/useRetype';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { releaseFocus } from '../../kit/releaseFocus';
import type { ScanOutcome } from '../../kit/scan/CameraScanSheet';
import { PageScanner } from '../../kit/scan/PageScanner';
import { SubText, Text } from '../../kit/text/Text';
import { useToast } from '../../kit/toast/useToast';
import { useStore } from '../../platform/createStore';
import type { BothField } from '../dualUnit/BothFields';
import { StockWork } from '../StockWork';
import { findByCode, type StockRow } from '../stockRows';
import { CountList } from './CountList';
import { CountPad } from './CountPad';
import { CountReview } from './CountReview';
import { CountStart } from './CountStart';
import {
  countDesk,
  enterFigure,
  followCounts,
  leaveReview,
  openCountLine,
  reviewCount,
  saveTyped,
  typeFigure,
} from './countDesk';
import { type CountLine, expectedOf, inScope, type Shelf, useCounted, useShelves } from './countLines';
import { countText } from './countTexts';
import { useReplacedNotice } from './useReplacedNotice';
import { useStockCountBlind } from './useStockCountBlind';

/** The evening's count: on as many devices as there are people, while the shop goes on selling. */
export function CountView() {
  const outletId = useTillPairing()?.outletId;
  const open = useStore(countDesk, (desk) => desk.open);
  const shelves = useShelves();
  // What followCounts returns becomes the cleanup, so a change of outlet ends the old following
  // before the new one begins. Without an outlet nothing is followed.
  useEffect(() => (outletId ? followCounts(outletId) : undefined), [outletId]);
  // An open count that is not yet known goes to the start page too, which shows the loading state.
  return open ? <OpenCount shelves={shelves} /> : <CountStart shelves={shelves} />;
}

function OpenCount({ shelves }: { shelves: readonly Shelf[] }) {
  const t = useT();
  const toast = useToast();
  const { open, typing, isReviewing } = useStore(countDesk);
  const counted = useCounted();
  const isBlind = useStockCountBlind();
  const [query, setQuery] = useState('');

  // Covers all shelves and not just the scope of the count, so a scan of goods outside the scope
  // still finds its line.
  const lines = useMemo(
    () => new Map(shelves.flatMap((shelf) => shelf.lines).map((line) => [line.key, line])),
    [shelves],
  );
  const scanOn = useReplacedNotice(lines, counted);
  // Drops lines as they are counted, and then the shelves that are left empty, so no heading
  // stands over nothing.
  const toCount = useMemo(
    () =>
      inScope(shelves, open)
        .map((shelf) => ({ ...shelf, lines: shelf.lines.filter(({ key }) => !counted.has(key)) }))
        .filter((shelf) => shelf.lines.length > 0),
    [shelves, open, counted],
  );
  // A Map keeps the order of insertion, so the last key inserted comes first here. Keys without a
  // line among the shelves are skipped.
  const done = useMemo(
    () => [...counted.keys()].reverse().flatMap((key) => lines.get(key) ?? []),
    [counted, lines],
  );
  const waiting = toCount.flatMap((shelf) => shelf.lines);

  // Keeps the same identity between renders, so a memoised row that receives it is not redrawn
  // because of it.
  const choose = useCallback(
    (line: CountLine) =>
      openCountLine(line.key, entryUnit(line.row.units, line.size.quantity), line.size.dual),
    [],
  );
  // Undefined also when the variant being typed has no line on the shelves; then no pad is shown
  // and the page scanner stays on.
  const line = typing && lines.get(typing.variantId);
  const retype = useRetype<BothField>(line?.key);
  /** The one below it that nobody has counted yet, and after the last one the first. */
  const next = () => {
    // With A, B and C waiting and C open, at is 2, nothing follows, and A is chosen. If C alone is
    // waiting, the one found is C itself and the pad closes. It also closes when the open line is
    // no longer waiting, where at is -1.
    const at = waiting.findIndex(({ key }) => key === line?.key);
    const following = waiting[at + 1] ?? waiting[0];
    if (at >= 0 && following && following.key !== line?.key) choose(following);
    else openCountLine(null);
  };

  /** One more of it, or its pad where one more says nothing. */
  function scan(code: string): ScanOutcome & { line?: CountLine } {
    const found = findByCode(
      [...lines.values()].map(({ row }) => row),
      code,
    );
    // A code may match goods without telling the size. With a single size that one is meant; with
    // several the choice is left open.
    const size = found?.size ?? (found?.row.sizes.length === 1 ? found.row.sizes[0] : undefined);
    const scanned = size && lines.get(size.variantId);
    if (!found) return { kind: 'warn', message: t('stock.scan.unknownTpl', { code: code.trim() }) };
    // A recognised size clears the search. Otherwise the name of the goods is put into it, so that
    // the person can pick from the sizes in the list.
    setQuery(scanned ? '' : found.row.name);
    if (!scanned) return { kind: 'opened' };
    // What is typed next is how many there are, not the next search.
    releaseFocus();
    // Measured goods are only opened and get no extra one. The outcome carries no line, so
    // scanTyped stops there and does not mark a scanned piece.
    if (isMeasured(scanned.row)) {
      scanOn(() => choose(scanned));
      return { kind: 'opened' };
    }
    // The order matters: if the scanned line is the one being typed, the addition has to build on
    // the figure just saved.
    scanOn(() => {
      // What was typed for it before comes first.
      saveTyped();
      enterFigure(scanned.key, 1, 'add');
    });
    return { kind: 'counted', key: scanned.key, name: scanned.name, line: scanned };
  }
  /** The line opens as well, so that "24" can be typed at once. */
  const scanTyped = (code: string) => {
    // Has to be read before scan, which saves the typed figure. Reading the store directly also
    // gives the current state when two scans arrive before the next render.
    const { typing: last } = countDesk.get();
    const outcome = scan(code);
    if (outcome.kind === 'warn') toast.show(outcome.message, { tone: 'warn' });
    if (!outcome.line) return;
    choose(outcome.line);
    // Only an untouched pad of the same line continues the series: a second scan in a row makes
    // scans 2. After typed digits or another line it starts again at 1. The tests show the effect:
    // one scan is part of the figure typed next, two are kept beside it.
    const isOneMore = last?.variantId === outcome.line.key && last.text === '';
    typeFigure({ scans: isOneMore ? (last.scans ?? 0) + 1 : 1 });
  };
  const lineOf = (key: string) => {
    const shown = lines.get(key);
    if (!shown) return null;
    const found = counted.get(key) ?? { quantity: 0 };
    const expected = expectedOf(shown, counted.get(key));
    const booked = expected
      ? t('stock.bookedTpl', { quantity: countText(t, shown, expected) })
      : t('stock.class.uncounted');
    return { qty: found.quantity, qtyText: countText(t, shown, found), sub: isBlind ? '' : booked };
  };
  const takeOneOff = (key: string) => {
    // From 3 this leaves 2. From 1 or less it passes null instead of 0, because 0 would be a
    // finding of its own: an empty shelf.
    const left = (counted.get(key)?.quantity ?? 0) - 1;
    enterFigure(key, left > 0 ? left : null);
  };

  // While reviewing, closing leaves only the review; otherwise it closes the open line.
  const close = () => (isReviewing ? leaveReview() : openCountLine(null));
  const review = <ReviewButton />;
  return (
    <>
      {!line && !isReviewing && <PageScanner onScan={({ code }) => scanTyped(code)} />}
      <StockWork
        title={t('stock.place.count')}
        pane={
          isReviewing ? (
            <CountReview lines={lines} left={waiting.length} onOpen={choose} />
          ) : (
            line && (
              <CountPad
                key={line.key}
                line={line}
                typing={typing}
                retype={retype}
                counted={counted.get(line.key)}
                onClose={close}
                onNext={next}
                onScan={scanTyped}
              />
            )
          )
        }
        paneLabel={isReviewing ? t('count.reviewTitle') : (line?.name ?? '')}
        onClose={close}
        idle={<Idle left={waiting.length}>{review}</Idle>}
        foot={review}
      >
        <CountList
          toCount={toCount}
          done={done}
          counted={counted}
          query={query}
          lineOf={lineOf}
          chosenId={line?.key}
          onQuery={setQuery}
          onChoose={choose}
          onCamera={scan}
          onCode={scanTyped}
          onMinusOne={takeOneOff}
        />
      </StockWork>
    </>
  );
}

/** A gram more of what is weighed says nothing. */
const isMeasured = ({ units, unit }: StockRow) =>
  units.at(-1)!.decimal || ['g', 'gram', 'ml'].includes(unit?.toLowerCase() ?? '');

/**
 * Used both in the idle pane and at the foot, and reads the counts itself. While counting blind
 * the label leaves the number out, as it would give away that something differs.
 */
function ReviewButton() {
  const t = useT();
  const isBlind = useStockCountBlind();
  const counted = useCounted();
  const isPhone = useIsPhone();
  // Counts lines that differ in quantity or in pieces. A first count has null as expected and is
  // no difference. Booked 12 and found 10, 13 and 12 gives 2.
  const n = [...counted.values()].filter(
    ({ expected, quantity, pieces }) =>
      expected !== null && (expected.quantity !== quantity || expected.pieces !== pieces),
  ).length;
  return (
    <PrimaryCta
      label={n > 0 && !isBlind ? t('count.reviewTpl', { n }) : t('count.review')}
      onPress={() => void reviewCount()}
      style={isPhone && styles.float}
      testID="count-review"
    />
  );
}

/**
 * Fills the pane while no line is open, with the number still to go or the message that all is
 * done. The hint takes up the free height, which pushes the button to the bottom.
 */
function Idle({ left, children }: { left: number; children: ReactNode }) {
  const t = useT();
  return (
    <View style={styles.idle}>
      <Text role="heading" style={styles.title}>
        {left > 0 ? t('count.toGoTpl', { n: left }) : t('count.allDone')}
      </Text>
      <SubText style={styles.hint}>{t(left > 0 ? 'count.idle' : 'count.idleDone')}</SubText>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  idle: { flex: 1, paddingHorizontal: 16, gap: 4, paddingTop: 20, paddingBottom: 12 },
  title: { fontSize: 18, lineHeight: 24, fontWeight: '700' },
  hint: { flex: 1, fontSize: 15, lineHeight: 21 },
  float: { boxShadow: '0px 10px 28px rgba(29,78,216,0.34)' },
});
