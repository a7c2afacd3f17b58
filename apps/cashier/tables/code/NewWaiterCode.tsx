/*
 * Takes the name of a waiter, asks the server for a code under it and hands the code to `onMade`.
 * The name and the event id in `event` belong together: each edit renews both, while a failed
 * request leaves both as they were for another press.
 */
import type { QrCode } from '@meradin/wire/tables/qrCodes';
import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { createWaiterQRCode } from '../../api/tables/qrCodes';
import { useT } from '../../i18n/I18nProvider';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { TextField } from '../../kit/form/TextField';
import { useAttempt } from '../../kit/load/useAttempt';
import { ProblemText } from '../../kit/text/ProblemText';
import { secureUuidV4 } from '../../platform/random';

/** A code for one more waiter. */
export function NewWaiterCode(props: { outletId: string; onMade: (code: QrCode) => void }) {
  const t = useT();
  const [name, setName] = useState('');
  const { busy, problem, setError, attempt } = useAttempt({ failedKey: 'qrTables.failed' });
  /** Of this name: pressing again after a lost answer makes no second code. */
  const event = useRef(secureUuidV4());
  // All changes of the name must go through here. After a lost answer for "Ana", typing "Anna" is
  // a different request and needs its own id; it also clears the old problem.
  const type = (typed: string) => {
    event.current = secureUuidV4();
    setError('');
    setName(typed);
  };
  // The trimmed name is what is sent and checked, so spaces alone count as empty.
  const label = name.trim();
  const create = async () => {
    // The keyboard's submit key does not pass through the disabled button, so an empty name has to
    // be stopped here too.
    if (!label) return;
    await attempt(async () => {
      // The field is emptied before `onMade`, since the parent may take this form off the screen
      // at that call.
      const code = await createWaiterQRCode(event.current, props.outletId, label);
      type('');
      props.onMade(code);
    });
  };
  return (
    <View style={styles.form}>
      <View style={styles.row}>
        <View style={styles.field}>
          <TextField
            size="lg"
            value={name}
            onChangeText={type}
            onSubmitEditing={() => void create()}
            maxLength={40}
            purpose="personName"
            placeholder={t('qrTables.waiterName')}
            accessibilityLabel={t('qrTables.waiterName')}
          />
        </View>
        <PrimaryCta
          label={t('qrTables.create')}
          busy={busy}
          disabled={!label}
          onPress={() => void create()}
        />
      </View>
      <ProblemText style={styles.failure}>{problem}</ProblemText>
    </View>
  );
}

const styles = StyleSheet.create({
  form: { gap: 8, paddingBottom: 12 },
  row: { flexDirection: 'row', gap: 8 },
  field: { flex: 1, minWidth: 0 },
  failure: { fontSize: 14, lineHeight: 20 },
});
