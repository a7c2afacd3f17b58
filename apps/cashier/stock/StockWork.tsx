import type { ReactNode } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { I } from '../kit/icons/I';
import { Press } from '../kit/Press';
import { detailPaneWidthFor } from '../kit/phone/gridLayout';
import { useHasOnePane } from '../kit/phone/useHasOnePane';
import { useIsPhone } from '../kit/phone/useIsPhone';
import { Sheet } from '../kit/sheet/Sheet';
import { Tray } from '../kit/Tray';
import { Text } from '../kit/text/Text';
import { getView, leaveView } from '../shell/currentView';
import { openStockPlace } from './stockPlace';

/** The list is one step back; a report leads back to where it was opened. */
const goBack = () => (getView() === 'stok' ? openStockPlace('shelf') : leaveView());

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
  const t = useT();
  const isPhone = useIsPhone();
  const hasOnePane = useHasOnePane();
  const { width } = useWindowDimensions();
  return (
    <View style={styles.work}>
      <View style={styles.list}>
        {isPhone && props.title && (
          <View style={styles.head}>
            <Press label={t('common.back')} onPress={goBack} style={styles.back}>
              <I.ArrowL />
            </Press>
            <Text role="heading" style={styles.title}>
              {props.title}
            </Text>
          </View>
        )}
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
  head: { height: 52, flexDirection: 'row', alignItems: 'center', paddingLeft: 4 },
  back: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  title: { fontSize: 18, lineHeight: 22, fontWeight: '700' },
  // Stands where the order of the till does.
  foot: { position: 'absolute', left: 12, right: 12, bottom: 8 },
});
