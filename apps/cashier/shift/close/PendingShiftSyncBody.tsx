import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { drain } from '../../api/outbox/drain';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { I } from '../../kit/icons/I';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { NoteRow } from '../NoteRow';
import { CloseColumns } from './CloseColumns';
import type { CloseSize } from './closeSize';

/**
 * The shift was opened without a connection, and the server, which can be reached again, doesn't know it yet. Its
 * figures are worth a moment; should it not come through, the device's own must do.
 */
export function PendingShiftSyncBody(props: {
  size: CloseSize;
  outboxPending: number;
  onClose: () => void;
  onGaveUp: () => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const [isBusy, setBusy] = useState(true);
  const [tries, setTries] = useState(0);
  const { onGaveUp } = props;
  // Once the server knows the shift, this body is gone.
  useEffect(() => {
    void drain()
      .catch(() => undefined)
      .then(() => (tries > 0 ? onGaveUp() : setBusy(false)));
  }, [tries, onGaveUp]);
  return (
    <CloseColumns
      size={props.size}
      title={t('closeShift.title.preview')}
      subtitle={t('closeShift.subtitle.preview')}
      onClose={props.onClose}
      tray={null}
      intro={
        <View style={styles.notes}>
          <NoteRow
            tone={theme.tonesGold}
            icon={I.Cloud}
            text={[t('closeShift.pendingShiftSync.title'), t('closeShift.pendingShiftSync.body')].join(' ')}
          />
          {props.outboxPending > 0 && (
            <NoteRow
              tone={theme.tonesSteel}
              icon={I.Receipt}
              text={t('closeShift.outboxPendingTpl', { count: props.outboxPending })}
            />
          )}
        </View>
      }
      foot={
        <>
          <GhostButton onPress={props.onClose}>{t('common.close')}</GhostButton>
          <PrimaryCta
            label={t('closeShift.pendingShiftSync.cta')}
            busy={isBusy}
            onPress={() => {
              setBusy(true);
              setTries(tries + 1);
            }}
            style={styles.main}
          />
        </>
      }
    />
  );
}

const styles = StyleSheet.create({ notes: { gap: 12 }, main: { flex: 1 } });
