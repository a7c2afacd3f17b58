/*
 * Asks once more before a paired kitchen screen is removed. The sheet does nothing by itself: it
 * calls back to its owner, which closes it and does the removal.
 */
import { StyleSheet } from 'react-native';
import { useT } from '../../../i18n/I18nProvider';
import { GhostButton } from '../../../kit/controls/GhostButton';
import { I } from '../../../kit/icons/I';
import { ButtonSheet } from '../../../kit/modal/ButtonSheet';
import { Text } from '../../../kit/text/Text';

/** In the middle of service, the cooks would stand before an empty display. */
export function RemoveScreenSheet(props: { onConfirm: () => void; onCancel: () => void }) {
  const t = useT();
  // Closing the sheet and the cancel button both end in `onCancel`; only the button in the danger
  // tone leads to `onConfirm`.
  return (
    <ButtonSheet
      title={t('kdsSettings.removeTitle')}
      icon={I.Monitor}
      iconTone="rose"
      width={440}
      onClose={props.onCancel}
      beside={
        <GhostButton onPress={props.onCancel} style={styles.button}>
          {t('common.cancel')}
        </GhostButton>
      }
      label={t('kdsSettings.removeSure')}
      tone="danger"
      onPress={props.onConfirm}
    >
      <Text style={styles.words}>{t('kdsSettings.removeBody')}</Text>
    </ButtonSheet>
  );
}

const styles = StyleSheet.create({ button: { flex: 1 }, words: { fontSize: 15, lineHeight: 22 } });
