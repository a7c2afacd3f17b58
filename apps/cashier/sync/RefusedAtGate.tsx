import { useEffect, useState, useSyncExternalStore } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { isEntryHeld } from '../api/outbox/queue/guard';
import { getLists, subscribe } from '../api/outbox/queue/lists';
import { useT } from '../i18n/I18nProvider';
import { I } from '../kit/icons/I';
import { LargeSheet } from '../kit/modal/LargeSheet';
import { SheetHeader } from '../kit/modal/SheetHeader';
import { GateChip } from '../session/gate/GateBar';
import { openView, useCurrentView } from '../shell/currentView';
import { SyncQueueView } from './SyncQueueView';

const WORDS_FROM = 1000;
const refused = () => getLists().quarantine.filter((entry) => !isEntryHeld(entry)).length;

/** Whoever opens a shift is counting: what the server refused says whether its money lies in the drawer. */
export function RefusedAtGate() {
  const t = useT();
  const { width } = useWindowDimensions();
  const count = useSyncExternalStore(subscribe, refused);
  const [isOpen, setOpen] = useState(false);
  // A notice leads to the view, which nobody sees without a shift.
  const isAskedFor = useCurrentView() === 'sinkron';
  useEffect(() => {
    if (!isAskedFor) return;
    setOpen(true);
    openView('kasir');
  }, [isAskedFor]);
  const close = () => setOpen(false);
  const refusedText = t('toast.writesRefusedTpl', { n: count });
  // Whoever has settled the last one still looks at what waits.
  const title = count > 0 ? refusedText : t('sync.title');
  return (
    <>
      {count > 0 && (
        <GateChip
          icon={I.AlertTri}
          label={refusedText}
          iconOnly={width < WORDS_FROM}
          onPress={() => setOpen(true)}
        />
      )}
      {isOpen && (
        <LargeSheet label={title} onClose={close}>
          <SheetHeader title={title} onClose={close} margin={16} />
          <View style={styles.list}>
            <SyncQueueView />
          </View>
        </LargeSheet>
      )}
    </>
  );
}

const styles = StyleSheet.create({ list: { flex: 1, minHeight: 0 } });
