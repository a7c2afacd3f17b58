import { useEffect, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { translateApiError } from '../api/http/translateApiError';
import { moveKitchenLines } from '../api/kitchenMoves';
import type { ActiveTab } from '../api/tabsView';
import { useT } from '../i18n/I18nProvider';
import { LoadFrame } from '../kit/load/LoadFrame';
import { SkeletonRows } from '../kit/settings/SkeletonRows';
import { useThemeOnly } from '../kit/theme/useTheme';
import { useToast } from '../kit/toast/useToast';
import { openView } from '../shell/currentView';
import { useMinuteClock } from '../sync/useMinuteClock';
import { resumeTab } from '../till/bills/resumeTab';
import { BoardEmpty } from './BoardEmpty';
import { type BoardFilter, BoardHead } from './BoardHead';
import { BoardLanes, BoardList } from './BoardLanes';
import { ADVANCE, advanceableLineIds, type BoardCard } from './boardCards';
import { markOrdersSeen } from './newOrders';
import { OrderSheet } from './OrderSheet';
import { loadOrdersLayout, saveOrdersLayout } from './ordersLayout';
import { useOrderBoard } from './useOrderBoard';

const PAGE_PAD = 16;
const CARD_MIN = 300;
/** Four columns in which a dish still fits on a line. */
const LANES_MIN = 880;

/** What the kitchen cooks, what is ready, and who has yet to pay. */
export function ActiveOrdersView() {
  const t = useT();
  const theme = useThemeOnly();
  const toast = useToast();
  const now = useMinuteClock(true);
  useEffect(markOrdersSeen, []);
  const { cards, state, savedAt, reload, usesKds, outletId } = useOrderBoard();
  const [width, setWidth] = useState(useWindowDimensions().width);
  const [layout, setLayout] = useState(() => loadOrdersLayout(outletId));
  const [filter, setFilter] = useState<BoardFilter>('semua');
  const [opened, setOpened] = useState<BoardCard | null>(null);

  const room = width - 2 * PAGE_PAD;
  const canHaveLanes = usesKds && room >= LANES_MIN;
  const inLanes = canHaveLanes && layout === 'cols';
  const shown = inLanes || filter === 'semua' ? cards : cards.filter(({ status }) => status === filter);

  const actions = {
    onOpen: setOpened,
    onAdvance: (card: BoardCard) => {
      if (card.status === 'tersaji') return;
      const { to } = ADVANCE[card.status];
      moveKitchenLines(outletId, advanceableLineIds(card), to).catch((error) =>
        toast.show(translateApiError(error, t, 'orders.board.moveFailed'), { tone: 'warn' }),
      );
    },
    onResume: (bill: ActiveTab) => {
      setOpened(null);
      if (resumeTab(bill)) toast.show(t('till.putAside'));
      openView('kasir');
    },
  };
  return (
    <View
      onLayout={({ nativeEvent }) => setWidth(Math.round(nativeEvent.layout.width))}
      style={[styles.page, { backgroundColor: theme.frameBg }]}
    >
      <BoardHead
        cards={cards}
        filter={usesKds && !inLanes ? filter : null}
        onFilter={setFilter}
        layout={canHaveLanes ? layout : null}
        onLayout={(next) => {
          setLayout(next);
          saveOrdersLayout(outletId, next);
        }}
      />
      <LoadFrame
        testID="order-board"
        state={state}
        savedAt={savedAt}
        errorText={t('orders.loadError')}
        onRetry={() => void reload()}
        skeleton={<SkeletonRows rows={4} height={140} />}
        empty={<BoardEmpty />}
        style={styles.board}
      >
        {inLanes ? (
          <BoardLanes cards={cards} now={now} {...actions} />
        ) : shown.length === 0 ? (
          <BoardEmpty filtered />
        ) : (
          <BoardList
            cards={shown}
            tellsStatus={usesKds && filter === 'semua'}
            columns={Math.max(1, Math.floor(room / CARD_MIN))}
            now={now}
            {...actions}
          />
        )}
      </LoadFrame>
      {opened && <OrderSheet card={opened} onResume={actions.onResume} onClose={() => setOpened(null)} />}
    </View>
  );
}

const styles = StyleSheet.create({
  page: {
    flex: 1,
    minHeight: 0,
    gap: 12,
    paddingTop: 16,
    paddingHorizontal: PAGE_PAD,
    borderTopLeftRadius: 22,
    borderTopRightRadius: 22,
  },
  board: { flex: 1, minHeight: 0 },
});
