import { useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { I } from '../../kit/icons/I';
import { Sheet } from '../../kit/sheet/Sheet';
import { Tray } from '../../kit/Tray';
import { CallPane } from '../../service/queue/CallPane';
import { QueueList } from '../../service/queue/QueueList';
import { useWaiting } from '../../service/queue/useWaiting';
import { openSheet } from '../sheets';
import { openQueueTicket } from './openQueueTicket';

const FOOT = 84;

/** Who waits; the next call rises over them. */
export function PhoneQueue() {
  const t = useT();
  const { height } = useWindowDimensions();
  const outletId = useTillPairing()?.outletId ?? '';
  const waiting = useWaiting();
  const [isOpen, setOpen] = useState(false);
  // Else whoever comes after the last one would be called at once.
  if (isOpen && waiting.chosen === null) setOpen(false);
  return (
    <Tray>
      <QueueList waiting={waiting} endRoom={FOOT} onChoose={() => setOpen(true)} />
      <View style={styles.foot}>
        <GhostButton icon={I.Plus} onPress={() => openSheet({ kind: 'joinQueue' })} style={styles.button}>
          {t('queue.add')}
        </GhostButton>
        <PrimaryCta
          label={t('queue.call')}
          disabled={waiting.chosen === null}
          onPress={() => setOpen(true)}
          style={styles.button}
        />
      </View>
      <Sheet open={isOpen} onClose={() => setOpen(false)} label={t('queue.call')}>
        <View style={{ height: Math.min(height * 0.85, 640), flexShrink: 1 }}>
          <CallPane waiting={waiting} onOpen={(entry, person) => openQueueTicket(outletId, entry, person)} />
        </View>
      </Sheet>
    </Tray>
  );
}

const styles = StyleSheet.create({
  foot: { position: 'absolute', left: 12, right: 12, bottom: 8, flexDirection: 'row', gap: 8 },
  button: { flex: 1 },
});
