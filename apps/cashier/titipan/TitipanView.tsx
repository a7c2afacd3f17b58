import { titipanNavName } from '@meradin/domain/outlet/serviceFeatures';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useCallback, useEffect, useMemo, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { resolveOrderId } from '../api/outbox/ids/serverIds';
import { useTillOutlet } from '../api/outlet/useTillOutlet';
import { getActiveTenant } from '../api/storage/activeTenant';
import { useTitipanSettings } from '../api/titipan/useTitipanSettings';
import { useT } from '../i18n/I18nProvider';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { BoardFrame } from './board/BoardFrame';
import {
  type BoardFilter,
  collectedToday,
  columnsOf,
  filterColumns,
  isFoundBy,
  lateFor,
} from './board/boardRules';
import type { BoardChip } from './board/boardViews';
import { CollectedToday } from './board/CollectedToday';
import { goodsById, isOpenGoods, leftShort, owedBack } from './board/goods';
import { saidNumber } from './board/goodsWords';
import { useColumns } from './board/useColumns';
import { useGoods } from './board/useGoods';
import { type Moving, useMoves } from './board/useMoves';
import { useNextStep } from './board/useNextStep';
import { useOnlyFound } from './board/useOnlyFound';
import { useWords } from './board/useWords';
import { HandoverPaper } from './handover/HandoverPaper';
import { MoveInSheet } from './moveIn/MoveInSheet';
import { NeedsSheet } from './needs/NeedsSheet';
import { useNeeds } from './needs/useNeeds';
import { type OrderSheet, OrderSheets } from './OrderSheets';
import { useReprint } from './papers/useReprint';

/** What customers have left here: what must be done, and what waits for them. */
export function TitipanView() {
  const outlet = useTillOutlet();
  return outlet ? <GoodsBoard key={outlet.id} outlet={outlet} /> : null;
}

function GoodsBoard({ outlet }: { outlet: Outlet }) {
  const t = useT();
  const settings = useTitipanSettings(outlet.id);
  const goods = useGoods(outlet.id);
  const [query, setQuery] = useState('');
  const [filter, setFilter] = useState<BoardFilter>(null);
  /** Of the order that it was opened for, and of no other. */
  const [sheet, setSheet] = useState<{ of: string; kind: OrderSheet } | null>(null);
  const [isNeeding, showNeeds] = useState(false);
  const [isMoving, moveIn] = useState(false);
  const [seesToday, seeToday] = useState(false);
  const pressMain = useRef<() => void>(undefined);

  const words = useWords(outlet, settings);
  const { move, once, placed } = useMoves();
  const all = useMemo(() => columnsOf(placed(goods ?? [])), [goods, placed]);
  const shown = useMemo(
    () => filterColumns(all, query, filter, words.time),
    [all, query, filter, words.time],
  );
  const reprint = useReprint(outlet, settings);
  const scope = useMemo(() => ({ tenantId: getActiveTenant() ?? '', outletId: outlet.id }), [outlet.id]);
  const { needs, dismiss } = useNeeds(goods, scope);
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
  const { chosenId, choose, close, goneOf } = useChosenGoods(query, shown, () => setQuery(''));
  const chosen = goodsById(goods ?? [], chosenId);
  const lookFor = (text: string) => {
    setQuery(text);
    // Whoever looks for something looks everywhere.
    if (text !== '') setFilter(null);
    // It is the last customer's. What was just paid stays open: nobody has typed anything else.
    if (chosen && !isFoundBy(chosen, text)) choose(null);
  };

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
    {
      key: 'needs',
      label: t('titipanBoard.needsAction'),
      count: needs.length,
      dot: 'rose',
      isActive: false,
      onPress: () => showNeeds(true),
    },
    chip('late', 'rose', t('titipanBoard.longOnShelf'), late),
    chip('overpaid', 'gold', t('titipanBoard.overpaid'), owed),
  ];
  const openSheet = (kind: OrderSheet | null) => setSheet(chosenId && kind ? { of: chosenId, kind } : null);
  const today = useMemo(() => collectedToday(all, words.time), [all, words.time]);

  return (
    <>
      <BoardFrame
        columns={columns}
        // While nothing waits, what was just taken in is looked for.
        firstColumn={goods ? (all.ready.length > 0 ? 'shelf' : 'work') : undefined}
        search={{
          label: t('titipanBoard.search'),
          value: query,
          onChange: lookFor,
          // What was opened from today's list beside a search isn't meant.
          onSubmit: () => chosen && isFoundBy(chosen, query) && pressMain.current?.(),
        }}
        chips={chips.filter(({ count }) => count > 0)}
        chosenId={chosen?.order_id ?? null}
        onChoose={(id) => {
          choose(id);
          seeToday(false);
        }}
        paperLabel={chosen ? saidNumber(chosen) : t('titipanBoard.collectedToday')}
        onClosePaper={close}
        idle={{
          label: t('titipanBoard.collectedToday'),
          count: today.length,
          isOpen: seesToday,
          onOpen: seeToday,
        }}
        paper={(back) =>
          chosen ? (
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
          ) : (
            <CollectedToday goods={today} words={words} onChoose={choose} />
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
      {isNeeding && needs.length > 0 && (
        <NeedsSheet
          needs={needs}
          all={goods ?? []}
          scope={scope}
          onReprint={(each) => void reprint(each)}
          onDismiss={(id) => void dismiss(id)}
          onClose={() => showNeeds(false)}
        />
      )}
      {isMoving && (
        <MoveInSheet outlet={outlet} settings={settings} goods={goods ?? []} onClose={() => moveIn(false)} />
      )}
    </>
  );
}

/** The order that lies open: pressed, or the only one that a search has found. */
function useChosenGoods(query: string, shown: ReturnType<typeof filterColumns>, onClose: () => void) {
  const [chosenId, choose] = useState<string | null>(null);
  const here = [...shown.received, ...shown.started, ...shown.ready];
  // Money of an order that has left is told in the list: another one of theirs doesn't open over it.
  const unsettled = shown.collected.filter((each) => owedBack(each) > 0 || leftShort(each) > 0);
  const foundId = useOnlyFound(query, [...here, ...unsettled]);
  const onlyId = here.find(({ order_id }) => order_id === foundId)?.order_id;
  // It stays open when it leaves the list: whoever has paid for it still waits for the change.
  useEffect(() => {
    if (onlyId) choose((id) => (id && resolveOrderId(id) === onlyId ? id : onlyId));
  }, [onlyId]);
  const close = () => {
    choose(null);
    onClose();
  };
  const shownId = useRef(chosenId);
  shownId.current = chosenId;
  /** The answer may come when the next customer's order is open already. */
  const goneOf = (id: string | null) => () => {
    if (shownId.current === id) close();
  };
  return { chosenId, choose, close, goneOf };
}

/** The top bar of the tablet: how much there is in the shop. */
export function TitipanBar() {
  const t = useT();
  const theme = useThemeOnly();
  const outlet = useTillOutlet();
  const goods = useGoods(outlet?.id ?? '');
  const open = goods?.filter(isOpenGoods).length;
  return (
    <View>
      <Text role="heading" style={styles.title}>
        {t(`retail.sidebar.titipan.${titipanNavName(outlet?.business_type)}`)}
      </Text>
      {open !== undefined && (
        <Text style={[styles.count, { color: theme.textSub }]}>
          {t('titipanBoard.inShopTpl', { n: open })}
        </Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  title: { fontSize: 18, lineHeight: 24, fontWeight: '700' },
  count: { fontSize: 13, lineHeight: 17 },
});
