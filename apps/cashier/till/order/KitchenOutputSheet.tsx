/*
 * Explains how orders reach the kitchen and offers a way to change it. The status from
 * useKitchenOutput picks one of two sheets: one about a missing display, the other about a
 * printer. Each button closes the sheet and then either goes to a settings panel or records the
 * choice of no printer.
 */
import { StyleSheet } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { I } from '../../kit/icons/I';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { SubText, Text } from '../../kit/text/Text';
import { useCan } from '../../session/permissions/useCan';
import { requestSettingsPanel } from '../../shell/settingsPanel';
import { closeSheet } from '../sheets';
import { useKitchenOutput } from './kitchenOutput';

/** A printer for the kitchen, or none on purpose; or the display that it waits for. */
export function KitchenOutputSheet() {
  const t = useT();
  const { status, chooseNoPrinter } = useKitchenOutput();
  // Without this permission the display sheet has no button and shows a second text in its place.
  const mayConnect = useCan('settings.outlet.manage');
  // Builds a press handler, so calling it during render does nothing yet. On a press the sheet is
  // closed first, and only then does the next step run.
  const leave = (next: () => void) => () => {
    closeSheet();
    next();
  };
  if (status === 'noDisplay')
    return (
      <ModalSheet
        title={t('kdsSettings.panel')}
        icon={I.Coffee}
        width={480}
        onClose={closeSheet}
        footer={
          mayConnect && (
            <PrimaryCta
              label={t('kdsSettings.connect')}
              onPress={leave(() => requestSettingsPanel('kds'))}
              style={styles.main}
            />
          )
        }
      >
        <Text style={styles.body}>{t('kitchenOut.noDisplayBody')}</Text>
        {!mayConnect && <SubText style={styles.body}>{t('kitchenOut.noDisplayAsk')}</SubText>}
      </ModalSheet>
    );
  // Every status but noDisplay ends up here. Having chosen no printer changes only the second
  // text; both buttons remain, so the choice can still be replaced by a printer.
  return (
    <ButtonSheet
      title={t('kitchenOut.title')}
      icon={I.Print}
      width={480}
      onClose={closeSheet}
      beside={<GhostButton onPress={leave(chooseNoPrinter)}>{t('phone.cart.noKitchen.dismiss')}</GhostButton>}
      label={t('phone.cart.noKitchen.setup')}
      onPress={leave(() => requestSettingsPanel('printer'))}
    >
      <Text style={styles.body}>{t('phone.cart.noKitchen.body')}</Text>
      <SubText style={styles.body}>
        {t(status === 'chosen' ? 'kitchenOut.chosenBody' : 'kitchenOut.hint')}
      </SubText>
    </ButtonSheet>
  );
}

const styles = StyleSheet.create({
  body: { paddingBottom: 8, fontSize: 15, lineHeight: 21 },
  main: { flex: 1 },
});
