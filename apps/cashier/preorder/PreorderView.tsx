/*
 * Draws the preorder board of the till's outlet: two columns of orders, the paper of the chosen
 * one, and whatever sheet is open above it. The search narrows the sections, useOpenOrder keeps
 * track of the chosen order, and a scanned nota number sets both at once. The open sheet lives in
 * a module store and not in the component, so notices shown elsewhere can set it. A small bar with
 * the count of open orders reads the same list.
 */
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useEffect, useMemo, useRef, useState } from 'react';
import { useTillOutlet } from '../api/outlet/useTillOutlet';
import { useTitipanSettings } from '../api/titipan/useTitipanSettings';
import { useT } from '../i18n/I18nProvider';
import { releaseFocus } from '../kit/releaseFocus';
import type { KeyScan } from '../kit/scan/scanListeners';
import { useToast } from '../kit/toast/useToast';
import { createStore, useStore } from '../platform/createStore';
import { openView } from '../shell/currentView';
import { BoardBar } from '../titipan/board/BoardBar';
import { BoardFrame } from '../titipan/board/BoardFrame';
import { goodsById, isOpenGoods, owedBack } from '../titipan/board/goods';
import { useOpenOrder } from '../titipan/board/useOpenOrder';
import { useWords } from '../titipan/board/useWords';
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

/**
 * Defined once outside the component, so usePreorderActs gets the same object on every render.
 * Both write to the store alone and need nothing from a mounted board.
 */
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
  // The key makes a new board for another outlet, so the search, the chosen order and aloneId
  // don't carry over.
  return outlet ? <PreorderBoard key={outlet.id} outlet={outlet} /> : null;
}

/**
 * One shared empty list: a new [] on each render would look like changed orders to hooks that
 * compare by identity.
 */
const NONE: readonly Preorder[] = [];

function PreorderBoard({ outlet }: { outlet: Outlet }) {
  const t = useT();
  const toast = useToast();
  const settings = useTitipanSettings(outlet.id);
  const words = useWords(outlet, settings);
  const preorders = usePreorders(outlet.id);
  /** Just parted from the rest, which stays. */
  const [aloneId, leaveAlone] = useState<string | null>(null);
  const asked = useStore(askedFor);
  const ask = askedFor.set;
  // Clears the sheet only when the board goes away, not when it appears. A request set just before
  // the board mounts survives, and one left open doesn't pop up on the next visit.
  useEffect(() => () => askedFor.set(null), []);
  const all = preorders ?? NONE;
  const needs = useNeeds(all, {
    outletId: outlet.id,
    also: useReturnedTwice(outlet.id, words),
    onReprint: useReprintBy((row) => reprintPreorderNota(row, all, { outlet, settings })),
  });

  const acts = usePreorderActs(ACTS);
  const { query, setQuery, sections, onlyId, empty, ...lists } = usePreorderSearch(preorders, words, acts);
  const { chosenId, chosen, choose, close, goneOf, pressMain, search } = useOpenOrder({
    all,
    query,
    onQuery: setQuery,
    isFoundBy: (each, text) => isFoundBy(each, text, words.locale),
    onlyId,
  });
  // What is being decided stays in sight, also when the board has it no more: its answer may have got lost.
  const decided = useRef<Preorder>(undefined);
  // The remembered row serves only while the same id is asked for. Without this test, a sheet for
  // an order that the board doesn't have would open with the previous order's row.
  const known = decided.current?.order_id === asked?.id ? decided.current : undefined;
  const subject = goodsById(all, asked?.id) ?? known;
  decided.current = subject;
  // The ids of this customer's orders that can go along now: ready, and not on another name. Empty
  // while nothing is chosen or the chosen order is closed.
  const together = useMemo(
    () =>
      chosen && isOpenGoods(chosen)
        ? ordersOf(preorders ?? [], chosen).flatMap((each) =>
            each.status === 'ready' && !isOnOtherName(each, chosen) ? each.order_id : [],
          )
        : [],
    [preorders, chosen],
  );
  /** No hand types a whole number: it was scanned, perhaps behind the last one. */
  const openNota = (text: string): boolean => {
    const typed = text.trim().toUpperCase();
    const isWhole = ({ nota_number }: Preorder) => typed === nota_number.toUpperCase();
    // An exact match goes first, since one number may be the tail of another. The second search
    // handles two scans run together: "PRE-A-0001PRE-A-0002" ends with PRE-A-0002 and opens that
    // order.
    const nota = all.find(isWhole) ?? all.find((each) => typed.endsWith(each.nota_number.toUpperCase()));
    if (!nota) return false;
    // Puts the bare number in the search field, which also removes an earlier scan that stood
    // before it.
    setQuery(nota.nota_number);
    choose(nota.order_id);
    return true;
  };
  const scan = ({ code, wasTyped }: KeyScan) => {
    if (openNota(code)) return;
    // The goods themselves close no paper: a name or their numbers may be typed there.
    if (wasTyped) releaseFocus();
    else toast.show(t('titipanBoard.noFind'), { tone: 'warn' });
  };

  // Until the orders have loaded, firstColumn stays undefined; after that it is the shelf if
  // something is ready, and otherwise the coming column. A sheet needs both a request and a row to
  // show, so a request whose order isn't known yet waits unseen.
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
        firstColumn={preorders ? (lists.hasReady ? 'shelf' : 'coming') : undefined}
        search={{
          label: t('preorderBoard.search'),
          ...search,
          // A scanner's Enter only looks for it.
          onSubmit: (typed) => openNota(typed) || search.onSubmit(),
        }}
        onScan={scan}
        chips={[...lists.chips, ...needs.chips]}
        chosen={chosen}
        alsoIds={together}
        onChoose={(id) => {
          choose(id);
          // Picking a row on the board ends the separation, so a part that was split off is no
          // longer shown alone when it is opened again.
          leaveAlone(null);
        }}
        onClosePaper={close}
        orders={all}
        words={words}
        paper={(back) =>
          chosen && (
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
                // The return sheet is asked for after the paper is done with, and only for an
                // order that was overpaid. The amount is counted from the row handed over here,
                // not from the board's list.
                goneOf(chosenId)();
                if (overpaid) ask({ sheet: 'return', id: overpaid.order_id, back: owedBack(overpaid) });
              }}
            />
          )
        }
      />
      {needs.sheet}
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
            // Replaces the whole request, so a back amount from an earlier one is dropped. The
            // news key is left out when there is none.
            ask({ sheet, id: subject.order_id, ...(news && { news }) });
          }}
          onClose={() => ask(null)}
          onGone={close}
          onChoose={choose}
          onSplit={(id) => {
            // Opens the order that was split off and remembers its id, so that its paper gets
            // isAlone. The board's own onChoose would have cleared that mark.
            choose(id);
            leaveAlone(id);
          }}
        />
      )}
    </>
  );
}

/** How much customers still have to fetch. */
export function PreorderBar() {
  const t = useT();
  // Stays undefined until there is a list, so the bar gets no text at first instead of a count of
  // zero.
  const open = usePreorders(useTillOutlet()?.id ?? '')?.filter(isOpenGoods).length;
  return (
    <BoardBar
      title={t('retail.sidebar.navPreorder')}
      open={open === undefined ? undefined : t('preorderBoard.openTpl', { n: open })}
    />
  );
}
