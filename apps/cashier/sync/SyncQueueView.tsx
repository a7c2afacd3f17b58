/*
 * Puts the sync screen together and keeps its two pieces of state, the key of the picked card and
 * the width of the page. Width and number of lanes give the layout, and the layout decides whether
 * the detail of the picked card goes into a panel or a sheet. Sending and deleting come from hooks
 * and are handed down as callbacks, so header, lanes and detail act on the same queue.
 */
import { useCallback, useMemo, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { serverDown, useConnectivity, useOnlineStatus } from '../api/online/onlineStatus';
import { isTooLate } from '../api/outbox/queue/kinds';
import { useT } from '../i18n/I18nProvider';
import { ModalSheet } from '../kit/modal/ModalSheet';
import { Tray } from '../kit/Tray';
import { useThemeOnly } from '../kit/theme/useTheme';
import { useHeldOwnerAccess } from '../session/workplace/useHeldOwnerAccess';
import { boardLayout, PANEL_W } from './boardLayout';
import { CannotSaveBanner } from './CannotSaveBanner';
import { cardDetail, onlyHeldDetail } from './cardDetail';
import { EmptyBoard } from './EmptyBoard';
import { laneHint } from './laneTexts';
import { SendNowButton } from './SendNowButton';
import { SyncHeader } from './SyncHeader';
import { SyncLanes } from './SyncLanes';
import { NothingPicked, SyncPanel } from './SyncPanel';
import { type BoardLane, cardOf, entriesOf, type SyncBoard } from './syncBoard';
import { UncertainBanner } from './UncertainBanner';
import { UnreadableBanner } from './UnreadableBanner';
import { useDeleteQueued } from './useDeleteQueued';
import { useEntryLook } from './useEntryLook';
import { useSyncActions } from './useSyncActions';
import { useSyncBoard } from './useSyncBoard';
import { useUncertain } from './useUncertain';

/** All that this device still holds for the server: what it is, why it waits, and what to do about it. */
export function SyncQueueView() {
  // Board mounts only once there is a board, so its hooks and its state can take one for granted.
  const board = useSyncBoard();
  return board && <Board board={board} />;
}

function Board({ board }: { board: SyncBoard }) {
  const t = useT();
  const theme = useThemeOnly();
  const look = useEntryLook();
  const actions = useSyncActions();
  const uncertain = useUncertain();
  const online = useOnlineStatus() === 'online';
  // Called for the renders it causes; its value is dropped. serverDown() is a plain read and would
  // not by itself make this view draw again.
  useConnectivity();
  const down = serverDown();
  // The window's width is just the first guess: useState ignores it after the first render, and
  // onLayout then sets the width that the page really has.
  const [width, setWidth] = useState(useWindowDimensions().width);
  const [selectedKey, select] = useState<string | null>(null);
  const { lanes, state } = board;

  // For a page of 1024, the panel leaves 1024 - 32 - 396 = 596. Two lanes fit in a row at (596 -
  // 16) / 2 = 290 each; three would need 3 × 196 + 32 = 620, so they are stacked in one list, 420
  // wide.
  const layout = useMemo(() => boardLayout(width, lanes.length), [width, lanes.length]);
  const narrow = !layout.panelBeside;
  const isEmpty = state === 'empty';
  // One entry that isn't too late is enough to offer sending; with none, the narrow page has no
  // send button and the header's isn't the main one.
  const canSend = useMemo(() => entriesOf(lanes).some((entry) => !isTooLate(entry)), [lanes]);
  // A hook can't be called conditionally, so it is told whether there is a held lane instead.
  const heldAccess = useHeldOwnerAccess(lanes.some(({ id }) => id === 'held'));
  const hintOf = useCallback(
    (lane: BoardLane) => laneHint(lane, t, { serverDown: down, heldAccess }),
    [t, down, heldAccess],
  );
  // Looked up by key in the current board, so the detail follows the card when its state changes,
  // instead of showing it as it was when picked.
  const card = useMemo(() => cardOf(board, selectedKey), [board, selectedKey]);
  const deletion = useDeleteQueued(lanes, () => select(null));
  const detail = card && cardDetail(card, t, { look, heldAccess, ...actions, onDelete: deletion.askOne });
  // The fallback is for the panel alone. The sheet uses detail, because a fallback there would
  // open it unasked, and closing it by select(null) would change nothing.
  const panel = detail ?? onlyHeldDetail(board, t, heldAccess);

  const status = {
    board,
    online,
    serverDown: down,
    narrow,
    busy: actions.busy,
    onSend: actions.sendAll,
    uncertain: uncertain.length,
  };
  // One main action at a time: the header's button steps back while a rejected entry is picked.
  // EmptyBoard also waits until nothing is uncertain, so that it doesn't contradict the banner
  // above it.
  return (
    <View
      onLayout={({ nativeEvent }) => setWidth(Math.round(nativeEvent.layout.width))}
      style={[styles.page, { backgroundColor: theme.surface }]}
    >
      <Tray isPadded>
        {!(isEmpty && narrow) && (
          <SyncHeader {...status} isMain={canSend && !(card?.kind === 'entry' && card.lane === 'rejected')} />
        )}
        <CannotSaveBanner />
        <UnreadableBanner />
        <UncertainBanner places={uncertain} />
        {isEmpty ? (
          uncertain.length === 0 && <EmptyBoard />
        ) : (
          <SyncLanes
            layout={layout}
            board={board}
            look={look}
            hintOf={hintOf}
            selectedKey={selectedKey}
            onClearRejected={narrow ? undefined : deletion.askRejected}
            onSelect={select}
          />
        )}
        {narrow && canSend && (
          <SendNowButton isMain size="lg" busy={actions.busy} onPress={actions.sendAll} style={styles.send} />
        )}
      </Tray>
      {!narrow && !isEmpty && (
        <View style={styles.panel}>{panel ? <SyncPanel {...panel} /> : <NothingPicked />}</View>
      )}
      {narrow && detail && (
        <ModalSheet title={detail.title} onClose={() => select(null)} footer={detail.actions}>
          {detail.body}
        </ModalSheet>
      )}
      {deletion.sheet}
    </View>
  );
}

/**
 * boardLayout subtracts the same PANEL_W from the room for the lanes; a different width here would
 * make them overflow or leave a gap.
 */
const styles = StyleSheet.create({
  page: { flex: 1, flexDirection: 'row', minHeight: 0 },
  panel: { width: PANEL_W },
  send: { marginBottom: 12 },
});
