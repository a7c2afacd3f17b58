/*
 * Shows a switch for a unit that can't be used and, while it is on, a field for the reason. Both
 * go through mark from the hook, which takes the reason, or null once the unit works again.
 * Whether the unit is broken comes from the props; only the typed reason is kept here.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { TextField } from '../kit/form/TextField';
import { Note } from '../kit/settings/Note';
import { ToggleRow } from '../kit/settings/ToggleRow';
import { useOutOfOrder } from './useOutOfOrder';

/** Whether a unit can be used, and what is wrong with it. Counts at once: guests are waiting for a table. */
export function OutOfOrder(props: { outletId: string; tableId: string; isBroken: boolean; reason: string }) {
  const t = useT();
  const { isBroken, reason } = props;
  // Seeded from the prop on the first render only, so a reason that arrives later doesn't
  // overwrite what is being typed. It is sent when the field is done, and only if its trimmed text
  // differs from the stored reason.
  const [text, setText] = useState(reason);
  const { busy, failure, mark } = useOutOfOrder(props.outletId, props.tableId);
  return (
    <View style={styles.body}>
      <ToggleRow
        label={t('rental.unit.broken')}
        desc={t('rental.unit.broken.sub')}
        value={isBroken}
        disabled={busy}
        onChange={(broken) => void mark(broken ? '' : null)}
        last
      />
      {isBroken && (
        <TextField
          value={text}
          maxLength={120}
          placeholder={t('rental.unit.broken.reason')}
          accessibilityLabel={t('rental.unit.broken.reason')}
          onChangeText={setText}
          onDone={() => text.trim() !== reason && void mark(text.trim())}
        />
      )}
      {failure && <Note tone="danger">{failure}</Note>}
    </View>
  );
}

const styles = StyleSheet.create({ body: { gap: 12 } });
