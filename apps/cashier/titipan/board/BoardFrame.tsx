import { type ReactNode, useMemo, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { ChipRow } from '../../kit/controls/ChipRow';
import { FilterChip } from '../../kit/controls/FilterChip';
import { SegmentedTabs } from '../../kit/controls/SegmentedTabs';
import { SearchBox } from '../../kit/form/SearchBox';
import { RAIL_WIDTH } from '../../kit/phone/gridLayout';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { PageScanner } from '../../kit/scan/PageScanner';
import type { KeyScan } from '../../kit/scan/scanListeners';
import { Sheet } from '../../kit/sheet/Sheet';
import { Tray } from '../../kit/Tray';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { BoardList } from './BoardList';
import { collectedToday } from './boardRules';
import type { BoardChip, BoardColumn } from './boardViews';
import { CollectedToday } from './CollectedToday';
import type { GoodsPaperProps } from './GoodsPaper';
import type { Goods } from './goods';
import { saidNumber, type Words } from './goodsWords';

/** Two lists side by side need so much. */
const PAIR_FROM = 700;
const PAPER = 400;
const NARROW_PAPER = 360;
/** Less than this leaves no list beside the paper. */
const BESIDE_FROM = 700;

export interface BoardFrameProps {
  columns: readonly BoardColumn[];
  /** The one that a narrow window opens on, once it is known. */
  firstColumn: string | undefined;
  search: {
    label: string;
    value: string;
    onChange: (query: string) => void;
    onSubmit: (typed: string) => void;
  };
  chips: readonly BoardChip[];
  chosen: Goods | undefined;
  /** What goes with it. */
  alsoIds?: readonly string[];
  onChoose: (id: string) => void;
  /** What was chosen, with the way back from it. On a phone it rises as a sheet. */
  paper: (back: GoodsPaperProps['back']) => ReactNode;
  onClosePaper: () => void;
  onScan?: (scan: KeyScan) => void;
  /** Of these, whoever came today is there to read while nothing is chosen. */
  orders: readonly Goods[];
  words: Words;
}

/** Things to fetch: what must be done, what waits, and at the right the one that somebody asks about. */
export function BoardFrame(props: BoardFrameProps) {
  const t = useT();
  const isPhone = useIsPhone();
  const { width, height } = useWindowDimensions();
  const isBeside = !isPhone && width >= BESIDE_FROM;
  const paperWidth = width >= 1280 ? PAPER : width >= 1000 ? NARROW_PAPER : 320;
  const { chosen, orders, words, onClosePaper } = props;
  const [seesToday, seeToday] = useState(false);
  const today = useMemo(() => collectedToday(orders, words.time), [orders, words.time]);
  const idle = { label: t('titipanBoard.collectedToday'), count: today.length };
  const hasPaper = chosen !== undefined || seesToday;
  const room = width - (isPhone ? 0 : RAIL_WIDTH) - (isBeside ? paperWidth : 0);
  // A sheet that was opened from the board leads back to the board.
  const back = isBeside || seesToday ? idle : { label: t('common.back') };
  // On a phone the paper lies above the board.
  const scanner = props.onScan && <PageScanner onScan={props.onScan} />;
  const paper = (
    <>
      {scanner}
      {chosen ? (
        props.paper({ ...back, onPress: onClosePaper })
      ) : (
        <CollectedToday goods={today} words={words} onChoose={props.onChoose} />
      )}
    </>
  );
  return (
    <View style={styles.work}>
      {scanner}
      <Tray isPadded style={styles.tray}>
        <Board
          {...props}
          onChoose={(id) => {
            props.onChoose(id);
            seeToday(false);
          }}
          hasBoth={room >= PAIR_FROM}
          idle={!isBeside && today.length > 0 ? { ...idle, onPress: () => seeToday(true) } : null}
        />
      </Tray>
      {isBeside ? (
        <View style={[styles.paper, { width: paperWidth }]}>{paper}</View>
      ) : (
        <Sheet
          open={hasPaper}
          onClose={() => {
            seeToday(false);
            onClosePaper();
          }}
          label={chosen ? saidNumber(chosen) : idle.label}
        >
          <View style={{ height: height * 0.86, flexShrink: 1 }}>{hasPaper && paper}</View>
        </Sheet>
      )}
    </View>
  );
}

function Board(
  props: BoardFrameProps & {
    hasBoth: boolean;
    /** To what has no room beside the lists. */
    idle: Pick<BoardChip, 'label' | 'count' | 'onPress'> | null;
  },
) {
  const theme = useThemeOnly();
  const { columns, search, chips, alsoIds, onChoose, hasBoth, idle } = props;
  const chosenId = props.chosen?.order_id ?? null;
  const [shown, show] = useState(props.firstColumn);
  if (!shown && props.firstColumn) show(props.firstColumn);
  const dots = { rose: theme.tonesRose.border, gold: theme.tonesGold.border };
  const open = columns.find(({ key }) => key === shown) ?? columns[0]!;
  const asked = [search.value, ...chips.flatMap(({ key, isActive }) => (isActive ? key : []))].join(' ');
  // Whoever looks for something looks everywhere.
  const isAsked = search.value !== '' || chips.some(({ isActive }) => isActive);
  const count = ({ sections }: BoardColumn) => sections.reduce((sum, { rows }) => sum + rows.length, 0);
  return (
    <>
      <View style={styles.tools}>
        <View style={hasBoth ? styles.half : styles.whole}>
          <SearchBox
            label={search.label}
            value={search.value}
            onChange={search.onChange}
            onSubmit={search.onSubmit}
          />
        </View>
        {(chips.length > 0 || idle) && (
          // Three need more room than the list below them.
          <ChipRow style={hasBoth && chips.length < 3 ? styles.chips : styles.strip}>
            {chips.map(({ key, dot, isActive, ...chip }) => (
              <FilterChip key={key} {...chip} dot={dots[dot]} active={isActive} testID={`chip-${key}`} />
            ))}
            {idle && <FilterChip {...idle} active={false} testID="chip-today" />}
          </ChipRow>
        )}
      </View>
      {!hasBoth && !isAsked && (
        <SegmentedTabs
          fullWidth
          segments={columns.map((column) => ({
            id: column.key,
            label: column.label,
            note: String(count(column)),
          }))}
          value={open.key}
          onChange={show}
        />
      )}
      <View style={styles.columns}>
        {hasBoth ? (
          columns.map((column) => (
            <BoardList
              key={column.key}
              column={column}
              chosenId={chosenId}
              alsoIds={alsoIds}
              onChoose={onChoose}
              asked={asked}
            />
          ))
        ) : (
          <BoardList
            column={isAsked ? { ...open, sections: columns.flatMap(({ sections }) => sections) } : open}
            chosenId={chosenId}
            alsoIds={alsoIds}
            onChoose={onChoose}
            asked={asked}
          />
        )}
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  work: { flex: 1, flexDirection: 'row', minHeight: 0 },
  tray: { gap: 8, paddingBottom: 0 },
  paper: { flexShrink: 0, minHeight: 0 },
  tools: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, columnGap: 16 },
  half: { flex: 1, minWidth: 0, height: 44 },
  // Without the short form, which loses against what the row says of itself.
  chips: { flexGrow: 1, flexShrink: 1, flexBasis: 0, minWidth: 0, height: 44 },
  // In a line that wraps it would be as wide as its chips, with nothing to swipe.
  strip: { maxWidth: '100%' },
  whole: { flexGrow: 1, minWidth: 220, height: 44 },
  columns: { flex: 1, minHeight: 0, flexDirection: 'row', gap: 16 },
});
