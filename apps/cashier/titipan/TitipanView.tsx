import { titipanNavName } from '@meradin/domain/outlet/serviceFeatures';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useCallback, useMemo, useState } from 'react';
import { useTillOutlet } from '../api/outlet/useTillOutlet';
import { useTitipanSettings } from '../api/titipan/useTitipanSettings';
import { useT } from '../i18n/I18nProvider';
import { BoardBar } from './board/BoardBar';
import { BoardFrame } from './board/BoardFrame';
import { type BoardFilter, columnsOf, filterColumns, isFoundBy, lateFor } from './board/boardRules';
import type { BoardChip } from './board/boardViews';
import { type Goods, isOpenGoods, leftShort, owedBack } from './board/goods';
import { useColumns } from './board/useColumns';
import { useGoods } from './board/useGoods';
import { type Moving, useMoves } from './board/useMoves';
import { useNextStep } from './board/useNextStep';
import { useOnlyFound } from './board/useOnlyFound';
import { useOpenOrder } from './board/useOpenOrder';
import { useWords } from './board/useWords';
import { HandoverPaper } from './handover/HandoverPaper';
import { MoveInSheet } from './moveIn/MoveInSheet';
import { useNeeds } from './needs/useNeeds';
import { type OrderSheet, OrderSheets } from './OrderSheets';
import { useReprint } from './papers/useReprint';

/** What customers have left here: what must be done, and what waits for them. */
export function TitipanView() {
  const outlet = useTillOutlet();
  return outlet ? <GoodsBoard key={outlet.id} outlet={outlet} /> : null;
}

const NONE: readonly Goods[] = [];

function GoodsBoard({ outlet }: { outlet: Outlet }) {
  const t = useT();
  const settings = useTitipanSettings(outlet.id);
  const goods = useGoods(outlet.id);
  const [query, setQuery] = useState('');
  const [filter, setFilter] = useState<BoardFilter>(null);
  /** Of the order that it was opened for, and of no other. */
  const [sheet, setSheet] = useState<{ of: string; kind: OrderSheet } | null>(null);
  const [isMoving, moveIn] = useState(false);

  const words = useWords(outlet, settings);
  const { move, once, placed } = useMoves();
  const all = useMemo(() => columnsOf(placed(goods ?? [])), [goods, placed]);
  const shown = useMemo(
    () => filterColumns(all, query, filter, words.time),
    [all, query, filter, words.time],
  );
  const needs = useNeeds(goods ?? NONE, { outletId: outlet.id, onReprint: useReprint(outlet, settings) });
  const next = useNextStep(settings, { move, once }, words);
  const columns = useColumns(shown, {
    query,
    filter,
    goods,
    words,
    stepOf: next.stepOf,
    once,
    onMoveIn: useCallback(() => moveIn(true), []),
  });
  const { chosenId, chosen, choose, close, goneOf, pressMain, search } = useOpenOrder({
    all: goods ?? NONE,
    query,
    onQuery: (text) => {
      setQuery(text);
      // Whoever looks for something looks everywhere.
      if (text !== '') setFilter(null);
    },
    isFoundBy,
    onlyId: useOnlyHere(query, shown),
  });

  const late = all.ready.filter((each) => lateFor(each, words.time) > 0).length;
  const owed = (goods ?? []).filter((each) => owedBack(each) > 0).length;
  // The last of them is settled: what it hid is there again.
  if ((filter === 'late' && late === 0) || (filter === 'overpaid' && owed === 0)) setFilter(null);
  const chip = (key: 'late' | 'overpaid', dot: BoardChip['dot'], label: string, count: number) => ({
    key,
    dot,
    label,
    count,
    isActive: filter === key,
    onPress: () => setFilter(filter === key ? null : key),
  });
  const chips: BoardChip[] = [
    ...needs.chips,
    chip('late', 'rose', t('titipanBoard.longOnShelf'), late),
    chip('overpaid', 'gold', t('titipanBoard.overpaid'), owed),
  ];
  const openSheet = (kind: OrderSheet | null) => setSheet(chosenId && kind ? { of: chosenId, kind } : null);

  return (
    <>
      <BoardFrame
        columns={columns}
        // While nothing waits, what was just taken in is looked for.
        firstColumn={goods ? (all.ready.length > 0 ? 'shelf' : 'work') : undefined}
        search={{ label: t('titipanBoard.search'), ...search }}
        chips={chips.filter(({ count }) => count > 0)}
        chosen={chosen}
        onChoose={choose}
        onClosePaper={close}
        orders={all.collected}
        words={words}
        paper={(back) =>
          chosen && (
            <HandoverPaper
              key={chosenId}
              goods={chosen}
              words={words}
              pressMain={pressMain}
              back={back}
              next={next.stepOf(chosen) ?? undefined}
              onMenu={() => openSheet('menu')}
              onGiveBack={() => openSheet('return')}
              onGone={goneOf(chosenId)}
            />
          )
        }
      />
      {next.sheets}
      {chosen && (
        <OrderSheets
          key={chosenId}
          goods={chosen}
          words={words}
          outlet={outlet}
          settings={settings}
          onOpen={openSheet}
          open={sheet?.of === chosenId ? sheet.kind : null}
          onGone={goneOf(chosenId)}
          onStanding={choose}
          onNotReady={() => void move({ goods: chosen, to: 'notReady' })}
          onWorkers={(workers) => void move({ goods: chosen, to: chosen.status as Moving['to'] }, workers)}
        />
      )}
      {needs.sheet}
      {isMoving && (
        <MoveInSheet outlet={outlet} settings={settings} goods={goods ?? []} onClose={() => moveIn(false)} />
      )}
    </>
  );
}

/** The only order that a search has found, if it is still here. */
function useOnlyHere(query: string, shown: ReturnType<typeof filterColumns>): string | undefined {
  const here = [...shown.received, ...shown.started, ...shown.ready];
  // Money of an order that has left is told in the list: another one of theirs doesn't open over it.
  const unsettled = shown.collected.filter((each) => owedBack(each) > 0 || leftShort(each) > 0);
  const foundId = useOnlyFound(query, [...here, ...unsettled]);
  return here.find(({ order_id }) => order_id === foundId)?.order_id;
}

/** How much there is in the shop. */
export function TitipanBar() {
  const t = useT();
  const outlet = useTillOutlet();
  const open = useGoods(outlet?.id ?? '')?.filter(isOpenGoods).length;
  return (
    <BoardBar
      title={t(`retail.sidebar.titipan.${titipanNavName(outlet?.business_type)}`)}
      open={open === undefined ? undefined : t('titipanBoard.inShopTpl', { n: open })}
    />
  );
}
