import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useEffect, useMemo, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { resolveOrderId } from '../api/outbox/ids/serverIds';
import { useTillOutlet } from '../api/outlet/useTillOutlet';
import { getActiveTenant } from '../api/storage/activeTenant';
import { useTitipanSettings } from '../api/titipan/useTitipanSettings';
import { useT } from '../i18n/I18nProvider';
import { releaseFocus } from '../kit/releaseFocus';
import { PageScanner } from '../kit/scan/PageScanner';
import type { KeyScan } from '../kit/scan/scanListeners';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { useToast } from '../kit/toast/useToast';
import { createStore, useStore } from '../platform/createStore';
import { openView } from '../shell/currentView';
import { BoardFrame } from '../titipan/board/BoardFrame';
import { collectedToday } from '../titipan/board/boardRules';
import { CollectedToday } from '../titipan/board/CollectedToday';
import { goodsById, isOpenGoods, owedBack } from '../titipan/board/goods';
import { saidNumber } from '../titipan/board/goodsWords';
import { useWords } from '../titipan/board/useWords';
import { NeedsSheet } from '../titipan/needs/NeedsSheet';
import { useNeeds } from '../titipan/needs/useNeeds';
import { useReprintBy } from '../titipan/papers/useReprint';
import { isOnOtherName, ordersOf, type Preorder } from './board/preorder';
import { isFoundBy } from './board/preorderSections';
import { usePreorderActs } from './board/usePreorderActs';
import { usePreorderSearch } from './board/usePreorderSearch';
import { usePreorders } from './board/usePreorders';
import { useReturnedTwice } from './endings/useReturnedTwice';
import { type Asked, PreorderSheets } from './PreorderSheets';
import { reprintPreorderNota } from './papers/printNotas';
import { PickupPaper } from './pickup/PickupPaper';

/** Kept beside the board: whoever answers a notice from elsewhere finds the sheet open here. */
const askedFor = createStore<Asked | null>(null);

const ACTS = {
  // Its notice outlives the board.
  onTell: ({ order_id }: Preorder) => {
    openView('preorder');
    askedFor.set({ sheet: 'tell', id: order_id, news: 'ready' });
  },
  onPutOff: ({ order_id }: Preorder) => askedFor.set({ sheet: 'date', id: order_id }),
};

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

  const acts = usePreorderActs(ACTS);
  const search = usePreorderSearch(preorders, words, acts);
  const { sections, onlyId, empty } = search;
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
        ? ordersOf(preorders ?? [], chosen).flatMap((each) =>
            each.status === 'ready' && !isOnOtherName(each, chosen) ? each.order_id : [],
          )
        : [],
    [preorders, chosen],
  );
  const close = () => {
    choose(null);
    search.setQuery('');
  };
  const lookFor = (text: string) => {
    search.setQuery(text);
    // It is the last customer's. What was just paid stays open: nobody has typed anything else.
    if (chosen && !isFoundBy(chosen, text, words.locale)) choose(null);
  };
  /** No hand types a whole number: it was scanned, perhaps behind the last one. */
  const openNota = (text: string): boolean => {
    const typed = text.trim().toUpperCase();
    const isWhole = ({ nota_number }: Preorder) => typed === nota_number.toUpperCase();
    const nota = all.find(isWhole) ?? all.find((each) => typed.endsWith(each.nota_number.toUpperCase()));
    if (!nota) return false;
    search.setQuery(nota.nota_number);
    choose(nota.order_id);
    return true;
  };
  const scan = ({ code, wasTyped }: KeyScan) => {
    if (openNota(code)) return;
    // The goods themselves close no paper: a name or their numbers may be typed there.
    if (wasTyped) releaseFocus();
    else toast.show(t('titipanBoard.noFind'), { tone: 'warn' });
  };
  const scanner = <PageScanner onScan={scan} />;

  const today = collectedToday(
    { received: [], started: [], ready: [], collected: all.filter(({ status }) => status === 'collected') },
    words.time,
  );
  return (
    <>
      {scanner}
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
        firstColumn={preorders ? (search.hasReady ? 'shelf' : 'coming') : undefined}
        search={{
          label: t('preorderBoard.search'),
          value: search.query,
          onChange: lookFor,
          onSubmit: (typed) => {
            // A scanner's Enter only looks for it.
            if (openNota(typed)) return;
            // What was opened from today's list beside a search isn't meant.
            if (chosen && isFoundBy(chosen, search.query, words.locale)) pressMain.current?.();
          },
        }}
        chips={[
          ...search.chips,
          ...(needs.length > 0
            ? [
                {
                  key: 'needs',
                  label: t('titipanBoard.needsAction'),
                  count: needs.length,
                  dot: 'rose' as const,
                  isActive: false,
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
        paper={(back) => (
          <>
            {/* On a phone it lies above the board. */}
            {scanner}
            {chosen ? (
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
            )}
          </>
        )}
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
