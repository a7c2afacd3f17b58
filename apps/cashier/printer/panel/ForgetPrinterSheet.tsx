/*
 * Asks for confirmation before a printer is let go, and leaves the forgetting itself to the
 * parent. It keeps no state: the parent shows it through a prop and has to close it in both
 * callbacks, since nothing here does so.
 */
import { StyleSheet } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { I } from '../../kit/icons/I';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { SubText } from '../../kit/text/Text';

export function ForgetPrinterSheet(props: {
  open: boolean;
  name: string;
  /** It is the kitchen's, whose tickets come out with the receipts from then on. */
  kitchen: boolean;
  onConfirm: () => void;
  /**
   * Also runs when the sheet is closed without a choice, so it must leave the printer as it is.
   */
  onCancel: () => void;
}) {
  const t = useT();
  return (
    <ButtonSheet
      open={props.open}
      onClose={props.onCancel}
      title={t('printerCard.forget.confirmTitleTpl', { name: props.name })}
      icon={I.Trash}
      iconTone="rose"
      width={440}
      beside={
        <GhostButton onPress={props.onCancel} style={styles.button}>
          {t('common.cancel')}
        </GhostButton>
      }
      label={t('printerCard.forget.confirmCta')}
      tone="danger"
      onPress={props.onConfirm}
    >
      <SubText style={styles.body}>
        {t(`printerCard.forget.${props.kitchen ? 'confirmBody' : 'confirmBodyReceipt'}`)}
      </SubText>
    </ButtonSheet>
  );
}

const styles = StyleSheet.create({
  button: { flex: 1 },
  body: { fontSize: 15, lineHeight: 22 },
});
