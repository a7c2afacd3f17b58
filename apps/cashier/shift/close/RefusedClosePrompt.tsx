/*
 * Asks for an offline close to be finished after it landed in the outbox's quarantine. The prompt
 * follows the outbox lists and takes the first such entry that isn't held. Finishing passes
 * closeEarlierShift a shift put together from that entry and the device's pairing. Its opening
 * float is 0 and its opening time is when the close was queued, so neither may be read as a real
 * figure of the shift.
 */
import { formatIDR } from '@meradin/domain/money/formatIDR';
import { useState, useSyncExternalStore } from 'react';
import { StyleSheet } from 'react-native';
import { type DevicePairing, getPairing } from '../../api/device/pairing';
import { resolveOrderId } from '../../api/outbox/ids/serverIds';
import type { EntryOf } from '../../api/outbox/queue/entry';
import { isEntryHeld } from '../../api/outbox/queue/guard';
import { getLists, subscribe as subscribeLists } from '../../api/outbox/queue/lists';
import type { Shift } from '../../api/shift/shifts';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { I } from '../../kit/icons/I';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { SubText } from '../../kit/text/Text';
import { useMayClose } from '../useMayClose';
import { closeEarlierShift } from './isClosingShift';

/** A close that was made without a connection and that the server didn't take. */
const refusedClose = (): EntryOf<'closeShift'> | undefined =>
  getLists().quarantine.find(
    (entry): entry is EntryOf<'closeShift'> => entry.kind === 'closeShift' && !isEntryHeld(entry),
  );

/** Until its shift is closed, all that the next one sells waits on this device: nobody should find out days later. */
export function RefusedClosePrompt() {
  const t = useT();
  // React needs the same snapshot for as long as nothing has changed. refusedClose returns the
  // entry out of the list; building a new object there would render without end.
  const refused = useSyncExternalStore(subscribeLists, refusedClose);
  // Holds the id of the entry put off instead of a flag, so another refused close still gets its
  // prompt. After a remount the same entry is asked about again.
  const [later, setLater] = useState<string | null>(null);
  const canClose = useMayClose();
  const pairing = getPairing();
  if (!canClose || !refused || !pairing || later === refused.clientEventId) return null;
  const putOff = () => setLater(refused.clientEventId);
  // Changes the wording and nothing else: the button does the same in both cases, and an entry
  // without an error gets the plain text.
  const needsManager = /variance_requires_override|override_not_manager/.test(refused.lastError ?? '');
  return (
    <ButtonSheet
      onClose={putOff}
      title={t('closeShift.refused.title')}
      icon={I.History}
      iconTone="gold"
      width={480}
      beside={
        <GhostButton onPress={putOff} style={styles.share}>
          {t('closeShift.refused.later')}
        </GhostButton>
      }
      testID="finish-refused-close"
      label={t('closeShift.refused.finish')}
      onPress={() => closeEarlierShift(shiftOf(refused, pairing))}
    >
      <SubText style={styles.text}>
        {t(needsManager ? 'closeShift.refused.managerTpl' : 'closeShift.refused.bodyTpl', {
          amount: formatIDR(refused.countedCash),
        })}
      </SubText>
    </ButtonSheet>
  );
}

/** As far as closing it needs to know. */
const shiftOf = (refused: EntryOf<'closeShift'>, { outletId, deviceId }: DevicePairing): Shift => ({
  id: resolveOrderId(refused.shiftId),
  outlet_id: outletId,
  device_id: deviceId,
  cashier_user_id: refused.closedByUserId,
  opening_float: 0,
  opened_at: refused.enqueuedAt,
});

const styles = StyleSheet.create({
  share: { flex: 1 },
  text: { fontSize: 15, lineHeight: 22 },
});
