import { StyleSheet } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { I } from '../../kit/icons/I';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';

export function ForgetPrinterSheet(props: {
  open: boolean;
  name: string;
  /** It is the kitchen's, whose tickets come out with the receipts from then on. */
  kitchen: boolean;
  onConfirm: () => void;
  onCancel: () => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  return (
    <ModalSheet
      open={props.open}
      onClose={props.onCancel}
      title={t('printerCard.forget.confirmTitleTpl', { name: props.name })}
      icon={I.Trash}
      iconTone="rose"
      width={440}
      footer={
        <>
          <GhostButton onPress={props.onCancel} style={styles.button}>
            {t('common.cancel')}
          </GhostButton>
          <PrimaryCta
            label={t('printerCard.forget.confirmCta')}
            tone="danger"
            onPress={props.onConfirm}
            style={styles.button}
          />
        </>
      }
    >
      <Text style={[styles.body, { color: theme.textSub }]}>
        {t(`printerCard.forget.${props.kitchen ? 'confirmBody' : 'confirmBodyReceipt'}`)}
      </Text>
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  button: { flex: 1 },
  body: { fontSize: 15, lineHeight: 22 },
});
