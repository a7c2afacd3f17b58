/*
 * Asks the person at the till for their PIN again before a discard goes ahead. The staff session
 * is reshaped into the kind of person usePinEntry expects, and onConfirm is handed to that hook
 * rather than to a button. The keys of the column go straight to the hook.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { getStaffSession } from '../staffSession';
import { pinColumnMetrics } from './gateLayout';
import { PinColumn } from './PinColumn';
import { staffInitials } from './rosterStaff';
import { usePinEntry } from './usePinEntry';

/** Whoever throws refused sales away shows that it is they who do it. */
export function DiscardPin(props: { busy: boolean; onConfirm: () => void; onCancel: () => void }) {
  const t = useT();
  // Read at each render without subscribing. With no session the hook gets undefined instead of a
  // person.
  const session = getStaffSession();
  const entry = usePinEntry(
    session
      ? {
          id: session.staffId,
          userId: session.staffId,
          name: session.staffName,
          role: session.role,
          initials: staffInitials(session.staffName),
          tone: 'navy',
        }
      : undefined,
    props.onConfirm,
  );
  // Either the caller's work or the PIN entry locks the keys and the way back, so nobody can
  // cancel halfway through.
  const busy = props.busy || entry.busy;
  return (
    <View style={styles.column}>
      <PinColumn
        metrics={pinColumnMetrics(true)}
        keyHeight={56}
        label={t('signOutBlocked.pin')}
        pin={entry.pin}
        disabled={busy}
        wrong={entry.refusal?.wrong}
        message={entry.refusal?.message}
        shakeStyle={entry.shakeStyle}
        onDigit={entry.onDigit}
        onBackspace={entry.onBackspace}
        onClear={entry.onClear}
      />
      <GhostButton disabled={busy} onPress={props.onCancel}>
        {t('signOutBlocked.confirmBack')}
      </GhostButton>
    </View>
  );
}

const styles = StyleSheet.create({ column: { gap: 8 } });
