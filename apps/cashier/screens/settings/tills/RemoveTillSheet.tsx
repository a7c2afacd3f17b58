import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { translateApiError } from '../../../api/http/translateApiError';
import { useT } from '../../../i18n/I18nProvider';
import { GhostButton } from '../../../kit/controls/GhostButton';
import { PrimaryCta } from '../../../kit/controls/PrimaryCta';
import { I } from '../../../kit/icons/I';
import { useOneAtATime } from '../../../kit/load/oneAtATime';
import { ModalSheet } from '../../../kit/modal/ModalSheet';
import { Note } from '../../../kit/settings/Note';
import { Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';

/** What becomes of a till that is shut out, before it is. */
export function RemoveTillSheet(props: {
  name: string;
  onClose: () => void;
  /** Rejects when the till is still in. */
  onConfirm: () => Promise<void>;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const [busy, setBusy] = useState(false);
  const [error, setError] = useState<string | null>(null);
  const confirm = useOneAtATime(async () => {
    setBusy(true);
    setError(null);
    try {
      await props.onConfirm();
    } catch (failure) {
      setError(translateApiError(failure, t));
      setBusy(false);
    }
  });
  return (
    <ModalSheet
      open
      onClose={busy ? undefined : props.onClose}
      title={t('tills.removeTitle')}
      subtitle={props.name}
      icon={I.Lock}
      width={480}
      footer={
        <>
          <GhostButton disabled={busy} onPress={props.onClose} style={styles.half}>
            {t('common.cancel')}
          </GhostButton>
          <PrimaryCta
            tone="danger"
            label={t('tills.remove')}
            busy={busy}
            onPress={() => void confirm()}
            style={styles.half}
          />
        </>
      }
    >
      <View style={styles.texts}>
        {(['tills.removeNow', 'tills.removeSales', 'tills.removeBack'] as const).map((key) => (
          <Text key={key} style={[styles.body, { color: theme.textSub }]}>
            {t(key)}
          </Text>
        ))}
        {error && <Note tone="danger">{error}</Note>}
      </View>
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  half: { flex: 1 },
  texts: { gap: 10 },
  body: { fontSize: 15, lineHeight: 22 },
});
