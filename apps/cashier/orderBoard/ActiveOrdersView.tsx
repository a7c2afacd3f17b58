/*
 * Draws the page of running orders. The cards come from useOrderBoard and go, whole or narrowed by
 * the filter, to lanes, to a list or, for 'batal', make way for today's cancelled orders. Filter,
 * layout and the opened card are kept here: BoardHead changes the first two through its callbacks,
 * while setOpened goes to useCardActions, whose handlers are spread onto the cards. The measured
 * width decides whether lanes are offered and how many columns the list gets.
 */
import { type ReactNode, useEffect, useState } from 'react';
import { StyleSheet, useWindowDimensions } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { LoadFrame } from '../kit/load/LoadFrame';
import { SkeletonRows } from '../kit/settings/SkeletonRows';
import { Tray } from '../kit/Tray';
import { InTopBar } from '../shell/tablet/InTopBar';
import { useMinuteNow } from '../sync/useMinuteNow';
import { BoardEmpty } from './BoardEmpty';
import { type BoardFilter, BoardHead } from './BoardHead';
import { BoardLanes, BoardList } from './BoardLanes';
import type { BoardCard } from './boardCards';
import { CancelledOrders } from './CancelledOrders';
import { markOrdersSeen } from './newOrders';
import { OrderSheet } from './OrderSheet';
import { loadOrdersLayout, saveOrdersLayout } from './ordersLayout';
import { useCancelledToday } from './useCancelledToday';
import { useCardActions } from './useCardActions';
import { useOrderBoard } from './useOrderBoard';

const PAGE_PAD = 16;
/**
 * The list takes as many columns as whole cards of this width fit, and at least one: a page 1000
 * wide leaves 968 after the padding, which gives 3, and one 300 wide still gives 1.
 */
const CARD_MIN = 300;
/** Four columns in which a dish still fits on a line. */
const LANES_MIN = 1000;

/** What the kitchen cooks, what is ready, and who has yet to pay. */
export function ActiveOrdersView() {
  const now = useMinuteNow(true);
  // Runs once when the page mounts, not again for cards that arrive later.
  useEffect(markOrdersSeen, []);
  const board = useOrderBoard();
  const { cards, usesKds, outletId } = board;
  // The window's width only serves the first draw. After that the Tray reports its own width
  // through onLayout, which may be less than the window's.
  const [width, setWidth] = useState(useWindowDimensions().width);
  const [layout, setLayout] = useState(() => loadOrdersLayout(outletId));
  const [filter, setFilter] = useState<BoardFilter>('semua');
  // The card as it was when it was opened. The sheet gets openedNow instead, looked up in the
  // present cards by key and then by bill, so it disappears by itself once the bill has no card
  // left.
  const [opened, setOpened] = useState<BoardCard | null>(null);
  // A card that goes may have been cancelled.
  const cancelled = useCancelledToday(
    outletId,
    `${filter === 'batal'} ${cards.map(({ key }) => key).join()}`,
  );
  const actions = useCardActions(outletId, setOpened);

  const room = width - 2 * PAGE_PAD;
  // A width of 1032 leaves exactly 1000 and allows lanes; 1031 doesn't. A chosen 'cols' stays in
  // the state meanwhile, so the lanes come back when there is room again.
  const canHaveLanes = usesKds && room >= LANES_MIN;
  const inLanes = canHaveLanes && layout === 'cols';
  const shown = filter === 'semua' ? cards : cards.filter(({ status }) => status === filter);
  // It goes on while it is looked at, and another till may take the payment.
  const openedNow =
    opened &&
    (cards.find(({ key }) => key === opened.key) ?? cards.find(({ bill }) => bill.id === opened.bill.id));
  return (
    <Tray isPadded onLayout={({ nativeEvent }) => setWidth(Math.round(nativeEvent.layout.width))}>
      <InTopBar>
        <BoardHead
          cards={cards}
          cancelled={cancelled.count}
          byStatus={usesKds && !inLanes}
          filter={filter}
          onFilter={setFilter}
          layout={canHaveLanes ? layout : null}
          onLayout={(next) => {
            // Lanes show all states and hide the status chips, so a status filter left on would
            // have no chip to show it. Coming from 'batal', this also leads back to the board.
            setFilter('semua');
            setLayout(next);
            saveOrdersLayout(outletId, next);
          }}
        />
      </InTopBar>
      {filter === 'batal' ? (
        <CancelledOrders today={cancelled} now={now} />
      ) : (
        <Loaded board={board}>
          {inLanes ? (
            <BoardLanes cards={cards} now={now} {...actions} />
          ) : shown.length === 0 ? (
            <BoardEmpty filtered />
          ) : (
            <BoardList
              cards={shown}
              filter={filter}
              tellsStatus={usesKds && filter === 'semua'}
              columns={Math.max(1, Math.floor(room / CARD_MIN))}
              now={now}
              {...actions}
            />
          )}
        </Loaded>
      )}
      {openedNow && (
        <OrderSheet card={openedNow} onResume={actions.onResume} onClose={() => setOpened(null)} />
      )}
    </Tray>
  );
}

/**
 * Its empty state is for a board without any cards. A filter that matches none is handled by the
 * caller, which draws BoardEmpty with `filtered`.
 */
function Loaded({ board, children }: { board: ReturnType<typeof useOrderBoard>; children: ReactNode }) {
  const t = useT();
  return (
    <LoadFrame
      testID="order-board"
      state={board.state}
      savedAt={board.savedAt}
      errorText={t('orders.loadError')}
      onRetry={() => void board.reload()}
      skeleton={<SkeletonRows rows={4} height={140} />}
      empty={<BoardEmpty />}
      style={styles.board}
    >
      {children}
    </LoadFrame>
  );
}

const styles = StyleSheet.create({
  board: { flex: 1, minHeight: 0 },
});
