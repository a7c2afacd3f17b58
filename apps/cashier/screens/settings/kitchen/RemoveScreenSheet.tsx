import { StyleSheet } from 'react-native';
import { useT } from '../../../i18n/I18nProvider';
import { GhostButton } from '../../../kit/controls/GhostButton';
import { PrimaryCta } from '../../../kit/controls/PrimaryCta';
import { I } from '../../../kit/icons/I';
import { ModalSheet } from '../../../kit/modal/ModalSheet';
import { Text } from '../../../kit/text/Text';

/** In the middle of service, the cooks would stand before an empty display. */
export function RemoveScreenSheet(props: { onConfirm: () => void; onCancel: () => void }) {
  const t = useT();
  return (
    <ModalSheet
      open
      title={t('kdsSettings.removeTitle')}
      icon={I.Monitor}
      iconTone="rose"
      width={440}
      onClose={props.onCancel}
      footer={
        <>
          <GhostButton onPress={props.onCancel} style={styles.button}>
            {t('common.cancel')}
          </GhostButton>
          <PrimaryCta
            label={t('kdsSettings.removeSure')}
            tone="danger"
            onPress={props.onConfirm}
            style={styles.button}
          />
        </>
      }
    >
      <Text style={styles.words}>{t('kdsSettings.removeBody')}</Text>
    </ModalSheet>
  );
}

const styles = StyleSheet.create({ button: { flex: 1 }, words: { fontSize: 15, lineHeight: 22 } });
