import { titipanNavName } from '@meradin/domain/outlet/serviceFeatures';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useEffect, useMemo, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { resolveOrderId } from '../api/outbox/ids/serverIds';
import { useTillOutlet } from '../api/outlet/useTillOutlet';
import { getActiveTenant } from '../api/storage/activeTenant';
import { useTitipanSettings } from '../api/titipan/useTitipanSettings';
import { useT } from '../i18n/I18nProvider';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { useServiceStaff } from '../service/people/useServiceStaff';
import { BoardFrame } from './board/BoardFrame';
import {
  type BoardFilter,
  collectedToday,
  columnsOf,
  filterColumns,
  isFoundBy,
  lateFor,
} from './board/boardRules';
import type { BoardChip, BoardColumn } from './board/boardViews';
import { CollectedToday } from './board/CollectedToday';
import { type Goods, goodsById, isOpenGoods, owedBack } from './board/goods';
import { byWaiting, saidNumber, shelfRow, wordedOnce, workRow, workSections } from './board/goodsWords';
import { useGoods } from './board/useGoods';
import { type Moving, useMoves, type WorkGoods } from './board/useMoves';
import { useWords } from './board/useWords';
import { WorkersSheet } from './board/WorkersSheet';
import { isUnagreed, UnagreedSheet } from './changes/UnagreedSheet';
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
  const team = useServiceStaff();
  const [query, setQuery] = useState('');
  const [filter, setFilter] = useState<BoardFilter>(null);
  const [chosenId, choose] = useState<string | null>(null);
  const [asked, ask] = useState<Moving | null>(null);
  /** Of the order that it was opened for, and of no other. */
  const [sheet, setSheet] = useState<{ of: string; kind: OrderSheet } | null>(null);
  const [unagreed, warn] = useState<Moving | null>(null);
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

  // Once somebody has begun, they have decided.
  const start = (moving: Moving) =>
    moving.to === 'started' && isUnagreed(moving.goods) ? warn(moving) : begin(moving);
  const begin = (moving: Moving) => {
    // Where the outlet wants to know it, and somebody could be meant.
    const asksWho = settings?.ask_worker_at_start && moving.goods.status === 'received';
    const [only] = team.working;
    if (!asksWho || !only) return void move(moving);
    if (team.working.length > 1) return ask(moving);
    return void move(moving, [{ staff_id: only.id, name: only.shortName.slice(0, 20), kind: 'utama' }]);
  };
  const nextOf = (each: Goods): Moving | null =>
    each.status === 'received'
      ? { goods: each, to: 'started' }
      : each.status === 'started'
        ? { goods: each, to: 'ready' }
        : null;
  const actOf = (each: Goods) => {
    const next = nextOf(each);
    return (
      next && {
        label: t(next.to === 'started' ? 'titipanBoard.start' : 'titipanBoard.ready'),
        run: () => once(each.order_id, () => start(next)),
      }
    );
  };
  const startNow = useRef(actOf);
  startNow.current = actOf;

  const rowOf = useMemo(() => {
    const act = (each: Goods) => {
      const now = startNow.current(each);
      return now ? { label: now.label, run: () => startNow.current(each)?.run() } : undefined;
    };
    const ready = (each: WorkGoods, undo: (() => void) | null) => ({
      when: words.t('titipanBoard.ready'),
      ground: undefined,
      act: undo ? { label: words.t('titipanBoard.undo'), run: () => once(each.order_id, undo) } : undefined,
    });
    return {
      work: wordedOnce((each: WorkGoods) => ({
        ...workRow(each, words, act(each)),
        ...(each.undo !== undefined && ready(each, each.undo)),
      })),
      shelf: wordedOnce((each) => shelfRow(each, words)),
    };
  }, [words, once]);
  const isKnown = goods !== null;
  const isFirst = goods?.length === 0;
  const columns = useMemo((): BoardColumn[] => {
    const shelf = [...shown.ready].sort(byWaiting);
    const found = query === '' && filter === null ? [] : shown.collected;
    const isFound = Object.values(shown).some((list) => list.length > 0);
    // Beside a hit, an empty list needs no word.
    const empty = (key: string) => (query === '' ? t(key) : isFound ? '' : t('titipanBoard.noFind'));
    return [
      {
        key: 'work',
        label: t('titipanBoard.work'),
        // What was collected stays on the board, so that an empty one has never had anything.
        empty: isKnown ? empty(isFirst ? 'titipanBoard.first' : 'titipanBoard.noWork') : '',
        sections: workSections([...shown.received, ...shown.started], words, rowOf.work),
      },
      {
        key: 'shelf',
        label: t('titipanBoard.shelf'),
        empty: empty('titipanBoard.noShelf'),
        // A shop that has just begun has a short list, and a book full of paper.
        ...(query === '' &&
          filter === null && { foot: { label: t('pindahan.title'), onPress: () => moveIn(true) } }),
        sections: [
          {
            key: 'ready',
            title: t('titipanBoard.waiting'),
            rows: shelf.map(rowOf.shelf),
          },
          {
            key: 'gone',
            title: t('titipanBoard.gone'),
            rows: found.filter(({ status }) => status === 'collected').map(rowOf.shelf),
          },
          {
            key: 'cancelled',
            title: t('titipanBoard.cancelled'),
            rows: found.filter(({ status }) => status === 'cancelled').map(rowOf.shelf),
          },
        ],
      },
    ];
  }, [shown, words, rowOf, query, filter, isKnown, isFirst, t]);

  const hits = [...shown.received, ...shown.started, ...shown.ready];
  const only = query.trim().length >= 3 && hits.length === 1 ? hits[0] : undefined;
  const onlyId = only?.order_id;
  // It stays open when it leaves the list: whoever has paid for it still waits for the change.
  useEffect(() => {
    if (onlyId) choose((id) => (id && resolveOrderId(id) === onlyId ? id : onlyId));
  }, [onlyId]);
  const chosen = goodsById(goods ?? [], chosenId);
  const open = (id: string) => {
    choose(id);
    seeToday(false);
  };
  const close = () => {
    choose(null);
    setQuery('');
  };
  const shownId = useRef(chosenId);
  shownId.current = chosenId;
  /** The answer may come when the next customer's order is open already. */
  const goneOf = (id: string | null) => () => {
    if (shownId.current === id) close();
  };

  const late = all.ready.filter((each) => lateFor(each, words.time) > 0).length;
  const owed = (goods ?? []).filter((each) => owedBack(each) > 0).length;
  // The last of them is settled: what it hid is there again.
  if ((filter === 'late' && late === 0) || (filter === 'overpaid' && owed === 0)) setFilter(null);
  const chip = (
    key: 'late' | 'overpaid',
    label: string,
    count: number,
    dot: BoardChip['dot'],
  ): BoardChip[] =>
    count > 0
      ? [
          {
            key,
            label,
            count,
            dot,
            isActive: filter === key,
            onPress: () => setFilter(filter === key ? null : key),
          },
        ]
      : [];
  const openSheet = (kind: OrderSheet | null) => setSheet(chosenId && kind ? { of: chosenId, kind } : null);
  const today = useMemo(() => collectedToday(all, words.time), [all, words.time]);
  const next = chosen && actOf(chosen);

  return (
    <>
      <BoardFrame
        columns={columns}
        // While nothing waits, what was just taken in is looked for.
        firstColumn={goods ? (all.ready.length > 0 ? 'shelf' : 'work') : undefined}
        search={{
          label: t('titipanBoard.search'),
          value: query,
          onChange: setQuery,
          // The order that somebody looked for before stays open beside it, and isn't meant.
          onSubmit: () => chosen && isFoundBy(chosen, query) && pressMain.current?.(),
        }}
        chips={[
          ...(needs.length > 0
            ? [
                {
                  key: 'needs',
                  label: t('titipanBoard.needsAction'),
                  count: needs.length,
                  dot: 'rose' as const,
                  isActive: isNeeding,
                  onPress: () => showNeeds(true),
                },
              ]
            : []),
          ...chip('late', t('titipanBoard.longOnShelf'), late, 'rose'),
          ...chip('overpaid', t('titipanBoard.overpaid'), owed, 'gold'),
        ]}
        chosenId={chosen?.order_id ?? null}
        onChoose={open}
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
              next={next ?? undefined}
              onMenu={() => openSheet('menu')}
              onGiveBack={() => openSheet('return')}
              onGone={goneOf(chosenId)}
            />
          ) : (
            <CollectedToday goods={today} words={words} onChoose={choose} />
          )
        }
      />
      {asked && (
        <WorkersSheet
          title={`${saidNumber(asked.goods)} ${asked.goods.customer_name}`}
          workers={asked.goods.people ?? []}
          label={t(asked.to === 'started' ? 'titipanBoard.start' : 'titipanBoard.ready')}
          onPick={(workers) => void move(asked, workers)}
          onClose={() => ask(null)}
        />
      )}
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
          onNotReady={() => void move({ goods: chosen, to: 'notReady' })}
          onWorkers={(workers) => void move({ goods: chosen, to: chosen.status as Moving['to'] }, workers)}
        />
      )}
      {unagreed && (
        <UnagreedSheet
          goods={unagreed.goods}
          words={words}
          onGo={() => begin(unagreed)}
          onClose={() => warn(null)}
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
