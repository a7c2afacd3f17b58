import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import { RAIL_WIDTH } from '../../kit/phone/gridLayout';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { CallPane } from '../../service/queue/CallPane';
import { QueueList } from '../../service/queue/QueueList';
import { useSellMode } from '../../service/queue/queueMode';
import { useWaiting } from '../../service/queue/useWaiting';
import { ProductPane } from '../menu/ProductPane';
import { TicketPane } from '../order/TicketPane';
import { useKnowsPrices } from '../useKnowsPrices';
import { ChairsOfDay } from './ChairsOfDay';
import { openQueueTicket } from './openQueueTicket';

const WIDE_FROM = 1200;

/** The chairs on top; below them what can be sold or who waits, and beside it the ticket or the next call. */
export function ServiceSell() {
  const { width } = useWindowDimensions();
  const theme = useThemeOnly();
  const mode = useSellMode();
  const paper = width >= WIDE_FROM ? 400 : 360;
  const isQueue = mode === 'queue';
  return (
    <View style={styles.work}>
      <View style={[styles.tray, { backgroundColor: theme.frameBg }]}>
        <ChairsOfDay />
        <View style={[styles.fill, isQueue && styles.hidden]}>
          <ProductPane startWidth={width - RAIL_WIDTH - paper} />
        </View>
        {isQueue && <Waiting />}
      </View>
      <Paper width={paper} isQueue={isQueue} />
    </View>
  );
}

const Waiting = () => <QueueList waiting={useWaiting()} />;

/** The next call beside the queue; without anybody to call, the ticket stays. */
function Paper({ width, isQueue }: { width: number; isQueue: boolean }) {
  const waiting = useWaiting(isQueue);
  const outletId = useTillPairing()?.outletId ?? '';
  const isKnown = useKnowsPrices();
  const calls = isQueue && waiting.chosen !== null;
  return (
    <>
      <View style={[{ width }, calls && styles.hidden]}>{isKnown && <TicketPane width={width} />}</View>
      {calls && (
        <View style={{ width }}>
          <CallPane waiting={waiting} onOpen={(entry, person) => openQueueTicket(outletId, entry, person)} />
        </View>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  work: { flex: 1, flexDirection: 'row', minHeight: 0 },
  tray: { flex: 1, minWidth: 0, borderTopLeftRadius: 22, borderTopRightRadius: 22, overflow: 'hidden' },
  fill: { flex: 1, minHeight: 0 },
  hidden: { display: 'none' },
});
