import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useEffect, useMemo, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { translateApiError } from '../api/http/translateApiError';
import { resolveOrderId } from '../api/outbox/ids/serverIds';
import { useTillOutlet } from '../api/outlet/useTillOutlet';
import { markPreorderReady, unmarkPreorder } from '../api/preorder/preorders';
import { getActiveTenant } from '../api/storage/activeTenant';
import { useTitipanSettings } from '../api/titipan/useTitipanSettings';
import { useT } from '../i18n/I18nProvider';
import { ECHO_MS } from '../kit/modal/useIsSeen';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { useToast } from '../kit/toast/useToast';
import { createStore, useStore } from '../platform/createStore';
import { openView } from '../shell/currentView';
import { BoardFrame } from '../titipan/board/BoardFrame';
import { collectedToday } from '../titipan/board/boardRules';
import type { BoardChip } from '../titipan/board/boardViews';
import { CollectedToday } from '../titipan/board/CollectedToday';
import { goodsById, isOpenGoods, owedBack } from '../titipan/board/goods';
import { saidNumber } from '../titipan/board/goodsWords';
import { useWords } from '../titipan/board/useWords';
import { NeedsSheet } from '../titipan/needs/NeedsSheet';
import { useNeeds } from '../titipan/needs/useNeeds';
import { useReprintBy } from '../titipan/papers/useReprint';
import { canTell, tellAction } from './board/contact';
import { ordersOf, type Preorder } from './board/preorder';
import {
  isFoundBy,
  listsOf,
  type PreorderActs,
  type PreorderLists,
  sectionsOf,
} from './board/preorderSections';
import { usePreorders } from './board/usePreorders';
import { useReturnedTwice } from './endings/useReturnedTwice';
import { type Asked, PreorderSheets } from './PreorderSheets';
import { reprintPreorderNota } from './papers/printNotas';
import { PickupPaper } from './pickup/PickupPaper';

/** Kept beside the board: whoever answers a notice from elsewhere finds the sheet open here. */
const askedFor = createStore<Asked | null>(null);

/** What customers have ordered: what must come, who can take something now, and who gets money back. */
export function PreorderView() {
  const outlet = useTillOutlet();
  return outlet ? <PreorderBoard key={outlet.id} outlet={outlet} /> : null;
}

function PreorderBoard({ outlet }: { outlet: Outlet }) {
  const t = useT();
  const toast = useToast();
  const settings = useTitipanSettings(outlet.id);
  const words = useWords(outlet, settings);
  const preorders = usePreorders(outlet.id);
  const [query, setQuery] = useState('');
  const [filter, setFilter] = useState<'late' | 'action' | 'short' | null>(null);
  const [chosenId, choose] = useState<string | null>(null);
  /** Just parted from the rest, which stays. */
  const [aloneId, leaveAlone] = useState<string | null>(null);
  const asked = useStore(askedFor);
  const ask = askedFor.set;
  useEffect(() => () => askedFor.set(null), []);
  const pressMain = useRef<() => void>(undefined);
  const all = preorders ?? [];
  const scope = useMemo(() => ({ tenantId: getActiveTenant() ?? '', outletId: outlet.id }), [outlet.id]);
  const { needs: unsettled, dismiss } = useNeeds(preorders, scope);
  const twice = useReturnedTwice(outlet.id, words);
  const needs = [...unsettled, ...twice];
  const [isNeeding, showNeeds] = useState(false);
  const [seesToday, seeToday] = useState(false);
  const reprint = useReprintBy((row) => reprintPreorderNota(row, all, { outlet, settings }));

  const movedAt = useRef(Number.NEGATIVE_INFINITY);
  const acts = useMemo(
    (): PreorderActs => ({
      markReady: async (preorder) => {
        // A second tap must not hit the neighbour that has just moved up.
        const nota = saidNumber(preorder);
        if (performance.now() - movedAt.current < ECHO_MS) {
          toast.show(t('preorderBoard.tapAgain', { nota }), { tone: 'info' });
          return;
        }
        try {
          const outcome = await markPreorderReady(preorder, preorder.goods_qty);
          const isIgnored = outcome === 'newer_mark' || outcome === 'closed';
          const about = { nota, name: preorder.customer_name };
          const tell = () => {
            openView('preorder');
            ask({ sheet: 'tell', id: preorder.order_id, news: 'ready' });
          };
          toast.show(t(isIgnored ? 'preorderBoard.markIgnored' : 'preorderBoard.marked', about), {
            tone: isIgnored ? 'warn' : 'success',
            ...(!isIgnored && canTell(preorder) && tellAction(t, tell)),
          });
        } catch (error) {
          toast.show(translateApiError(error, t, 'titipanHandover.failed'), { tone: 'danger', wrap: true });
        } finally {
          movedAt.current = performance.now();
        }
      },
      unmark: async (preorder) => {
        try {
          await unmarkPreorder(preorder);
          toast.show(t('preorderBoard.unmarked', { nota: saidNumber(preorder) }));
        } catch (error) {
          toast.show(translateApiError(error, t, 'titipanHandover.failed'), { tone: 'danger', wrap: true });
        }
      },
      putOff: ({ order_id }) => ask({ sheet: 'date', id: order_id }),
    }),
    [t, toast],
  );

  const lists = useMemo(() => listsOf(preorders ?? []), [preorders]);
  const shown = useMemo((): PreorderLists => {
    const found = (key: keyof PreorderLists) =>
      filter && filter !== key ? [] : lists[key].filter((each) => isFoundBy(each, query, words.locale));
    return {
      late: found('late'),
      come: found('come'),
      waiting: found('waiting'),
      ready: found('ready'),
      action: found('action'),
      short: found('short'),
      // Who has fetched something is only there for whoever looks for them.
      gone: query.trim() === '' ? [] : found('gone'),
    };
  }, [lists, query, filter, words.locale]);
  const sections = useMemo(() => sectionsOf(shown, words, acts), [shown, words, acts]);

  const hits = [
    ...shown.late,
    ...shown.come,
    ...shown.waiting,
    ...shown.ready,
    ...shown.action,
    ...shown.short,
  ];
  const onlyId = query.trim().length >= 3 && hits.length === 1 ? hits[0]!.order_id : undefined;
  useEffect(() => {
    if (onlyId) choose((id) => (id && resolveOrderId(id) === onlyId ? id : onlyId));
  }, [onlyId]);
  const chosen = goodsById(all, chosenId);
  // What is being decided stays in sight, also when the board has it no more: its answer may have got lost.
  const decided = useRef<Preorder>(undefined);
  const known = decided.current?.order_id === asked?.id ? decided.current : undefined;
  const subject = goodsById(all, asked?.id) ?? known;
  decided.current = subject;
  const together = useMemo(
    () =>
      chosen && isOpenGoods(chosen)
        ? ordersOf(preorders ?? [], chosen).flatMap((each) => (each.status === 'ready' ? each.order_id : []))
        : [],
    [preorders, chosen],
  );
  const close = () => {
    choose(null);
    setQuery('');
  };

  const today = collectedToday(
    { received: [], started: [], ready: [], collected: all.filter(({ status }) => status === 'collected') },
    words.time,
  );
  // The last of them is settled: what it hid is there again.
  if (filter && lists[filter].length === 0) setFilter(null);
  const chip = (key: 'late' | 'action' | 'short', dot: BoardChip['dot']): BoardChip[] => {
    const count = lists[key].length;
    const onPress = () => setFilter(filter === key ? null : key);
    const about = { key, dot, count, onPress, isActive: filter === key };
    return count > 0
      ? [{ ...about, label: t(key === 'short' ? 'titipanBoard.goneUnpaid' : `preorderBoard.list.${key}`) }]
      : [];
  };
  const empty = (key: string) =>
    t(query === '' ? key : hits.length > 0 ? 'preorderBoard.elsewhere' : 'titipanBoard.noFind');

  return (
    <>
      <BoardFrame
        columns={[
          {
            key: 'coming',
            label: t('preorderBoard.coming'),
            sections: sections.coming,
            empty: empty('preorderBoard.noneComing'),
          },
          {
            key: 'shelf',
            label: t('titipanBoard.shelf'),
            sections: sections.shelf,
            empty: empty('titipanBoard.noShelf'),
          },
        ]}
        firstColumn={preorders ? (lists.ready.length > 0 ? 'shelf' : 'coming') : undefined}
        search={{
          label: t('preorderBoard.search'),
          value: query,
          onChange: setQuery,
          // What somebody looked for before stays open beside it, and isn't meant.
          onSubmit: () => chosen && isFoundBy(chosen, query, words.locale) && pressMain.current?.(),
        }}
        chips={[
          ...chip('late', 'rose'),
          ...chip('action', 'gold'),
          ...chip('short', 'gold'),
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
        ]}
        chosenId={chosen?.order_id ?? null}
        alsoIds={together}
        onChoose={(id) => {
          choose(id);
          leaveAlone(null);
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
            <PickupPaper
              key={chosenId}
              chosen={chosen}
              isAlone={chosenId === aloneId}
              all={all}
              words={words}
              acts={acts}
              pressMain={pressMain}
              back={back}
              onMenu={() => ask({ sheet: 'menu', id: chosen.order_id })}
              onRefund={() => ask({ sheet: 'cancel', id: chosen.order_id })}
              onGiveBack={() => ask({ sheet: 'return', id: chosen.order_id })}
              onGone={(overpaid) => {
                close();
                if (overpaid) ask({ sheet: 'return', id: overpaid.order_id, back: owedBack(overpaid) });
              }}
            />
          ) : (
            <CollectedToday goods={today} words={words} onChoose={choose} />
          )
        }
      />
      {isNeeding && needs.length > 0 && (
        <NeedsSheet
          needs={needs}
          all={all}
          scope={scope}
          onReprint={reprint}
          onDismiss={(id) => void dismiss(id)}
          onClose={() => showNeeds(false)}
        />
      )}
      {asked && subject && (
        <PreorderSheets
          outlet={outlet}
          asked={asked}
          preorder={subject}
          all={all}
          words={words}
          acts={acts}
          onAsk={(sheet, news) => {
            // A notice outlives the board that it came from.
            if (news) openView('preorder');
            ask({ sheet, id: subject.order_id, ...(news && { news }) });
          }}
          onClose={() => ask(null)}
          onGone={close}
          onChoose={choose}
          onSplit={(id) => {
            choose(id);
            leaveAlone(id);
          }}
        />
      )}
    </>
  );
}

/** The top bar of the tablet: how much customers still have to fetch. */
export function PreorderBar() {
  const t = useT();
  const theme = useThemeOnly();
  const outlet = useTillOutlet();
  const open = usePreorders(outlet?.id ?? '')?.filter(isOpenGoods).length;
  return (
    <View>
      <Text role="heading" style={styles.title}>
        {t('retail.sidebar.navPreorder')}
      </Text>
      {open !== undefined && (
        <Text style={[styles.count, { color: theme.textSub }]}>
          {t('preorderBoard.openTpl', { n: open })}
        </Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  title: { fontSize: 18, lineHeight: 24, fontWeight: '700' },
  count: { fontSize: 13, lineHeight: 17 },
});
