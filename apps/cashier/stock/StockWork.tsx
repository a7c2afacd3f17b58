import type { ReactNode } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { detailPaneWidthFor } from '../kit/phone/gridLayout';
import { useHasOnePane } from '../kit/phone/useHasOnePane';
import { Sheet } from '../kit/sheet/Sheet';
import { Tray } from '../kit/Tray';
import { PlaceHead } from './PlaceHead';

/** What can be chosen, and beside it what is being done; on the phone that rises from below. */
export function StockWork(props: {
  /** Of a place that leads back to the list; on the tablet the top bar has it. */
  title?: string;
  children: ReactNode;
  /** What was chosen. */
  pane: ReactNode;
  paneLabel: string;
  onClose: () => void;
  /** Stands beside the list while nothing is chosen. */
  idle: ReactNode;
  /** Over the foot of the phone's list. */
  foot?: ReactNode;
}) {
  const hasOnePane = useHasOnePane();
  const { width } = useWindowDimensions();
  return (
    <View style={styles.work}>
      <View style={styles.list}>
        {props.title && <PlaceHead title={props.title} style={styles.head} />}
        <Tray>
          {props.children}
          {hasOnePane && props.foot && <View style={styles.foot}>{props.foot}</View>}
        </Tray>
      </View>
      {hasOnePane ? (
        <Sheet open={Boolean(props.pane)} onClose={props.onClose} label={props.paneLabel}>
          {props.pane}
        </Sheet>
      ) : (
        (props.pane || props.idle) && (
          <View style={{ width: detailPaneWidthFor(width) }}>{props.pane || props.idle}</View>
        )
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  work: { flex: 1, flexDirection: 'row', minHeight: 0 },
  list: { flex: 1, minWidth: 0 },
  head: { paddingLeft: 4 },
  // Stands where the order of the till does.
  foot: { position: 'absolute', left: 12, right: 12, bottom: 8 },
});
