import { useMemo, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { serverDown, useConnectivity, useOnlineStatus } from '../api/online/onlineStatus';
import { clearOwnQuarantine } from '../api/outbox/quarantine';
import { cancelEntry } from '../api/outbox/queue';
import { useT } from '../i18n/I18nProvider';
import { ModalSheet } from '../kit/modal/ModalSheet';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { useToast } from '../kit/toast/useToast';
import { boardLayout, PANEL_W } from './boardLayout';
import { CannotSaveBanner } from './CannotSaveBanner';
import { DeleteQueuedSheet } from './DeleteQueuedSheet';
import { type DeleteTarget, deleteOne, deleteTargetFor } from './deleteTarget';
import { EmptyBoard } from './EmptyBoard';
import { EntryActions, EntryDetail, hasActions } from './EntryDetail';
import { entryFacts } from './entryFacts';
import { SendNowButton } from './SendNowButton';
import { SyncHeader } from './SyncHeader';
import { SyncLanes } from './SyncLanes';
import { SyncPanel } from './SyncPanel';
import type { SyncBoard } from './syncBoard';
import { UnreadableBanner } from './UnreadableBanner';
import { useEntryLook } from './useEntryLook';
import { useSyncActions } from './useSyncActions';
import { useSyncBoard } from './useSyncBoard';

const entriesOf = (board: SyncBoard) =>
  board.lanes.flatMap((lane) => lane.cards.flatMap((card) => (card.kind === 'entry' ? [card.entry] : [])));

/** All that this device still holds for the server: what it is, why it waits, and what to do about it. */
export function SyncQueueView() {
  const [selectedKey, select] = useState<string | null>(null);
  const board = useSyncBoard(selectedKey);
  return board && <Board board={board} onSelect={select} />;
}

function Board({ board, onSelect }: { board: SyncBoard; onSelect: (key: string | null) => void }) {
  const t = useT();
  const theme = useThemeOnly();
  const toast = useToast();
  const look = useEntryLook();
  const { busy, sendAll, resend } = useSyncActions();
  const online = useOnlineStatus() === 'online';
  useConnectivity();
  const [width, setWidth] = useState(useWindowDimensions().width);
  const [deleting, setDeleting] = useState<DeleteTarget | null>(null);

  const layout = useMemo(() => boardLayout(width, board.lanes.length), [width, board.lanes.length]);
  const narrow = !layout.panelBeside;
  const { selected } = board;
  const card = selected?.kind === 'entry' ? selected : null;
  const facts = card && entryFacts(card.entry, look, t);
  const isEmpty = board.state === 'empty';
  const clearRejected = () => {
    const rejected = board.lanes.filter(({ id }) => id === 'rejected');
    setDeleting({ kind: 'all', entries: entriesOf({ ...board, lanes: rejected }) });
  };
  const actions = card && {
    card,
    busy,
    onResend: () => void resend(card.entry),
    onDelete: () => setDeleting(deleteTargetFor(card.entry, entriesOf(board))),
  };

  async function remove(target: DeleteTarget) {
    const gone = await (target.kind === 'all'
      ? clearOwnQuarantine(target.entries)
      : deleteOne(target, ({ clientEventId, kind }) => cancelEntry(clientEventId, { kind })));
    setDeleting(null);
    onSelect(null);
    toast.show(t('sync.delete.doneTpl', { n: gone }));
  }

  const status = { board, online, serverDown: serverDown(), narrow, busy, onSend: sendAll };
  return (
    <View
      onLayout={({ nativeEvent }) => setWidth(Math.round(nativeEvent.layout.width))}
      style={[styles.page, { backgroundColor: theme.surface }]}
    >
      <View style={[styles.tray, { backgroundColor: theme.frameBg }]}>
        <SyncHeader {...status} isMain={!isEmpty && card?.lane !== 'rejected'} />
        <CannotSaveBanner />
        <UnreadableBanner />
        {isEmpty ? (
          <EmptyBoard />
        ) : (
          <SyncLanes
            layout={layout}
            board={board}
            look={look}
            serverDown={serverDown()}
            onClearRejected={narrow ? undefined : clearRejected}
            onSelect={onSelect}
          />
        )}
        {narrow && !isEmpty && (
          <SendNowButton isMain size="lg" busy={busy} onPress={sendAll} style={styles.send} />
        )}
      </View>
      {layout.panelBeside && !isEmpty && (
        <View style={styles.panel}>
          <SyncPanel
            {...(actions ?? { card: null, busy, onResend: () => {}, onDelete: () => {} })}
            facts={facts}
            isHeld={selected?.kind === 'held' || ['onlyHeld', 'noBusiness'].includes(board.state)}
          />
        </View>
      )}
      {narrow && (
        <ModalSheet
          open={selected !== null}
          title={facts?.title ?? t('sync.lane.held')}
          onClose={() => onSelect(null)}
          footer={actions && hasActions(actions.card) && <EntryActions {...actions} />}
        >
          {card && facts ? (
            <EntryDetail card={card} facts={facts} />
          ) : (
            <Text>{t('sync.panel.heldBody')}</Text>
          )}
        </ModalSheet>
      )}
      <DeleteQueuedSheet target={deleting} onCancel={() => setDeleting(null)} onConfirmed={remove} />
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, flexDirection: 'row', minHeight: 0 },
  tray: {
    flex: 1,
    minWidth: 0,
    gap: 12,
    paddingTop: 16,
    paddingHorizontal: 16,
    borderTopLeftRadius: 22,
    borderTopRightRadius: 22,
    overflow: 'hidden',
  },
  panel: { width: PANEL_W },
  send: { marginBottom: 12 },
});
