import { StyleSheet } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { I } from '../../kit/icons/I';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { requestSettingsPanel } from '../../shell/settingsPanel';
import { closeSheet } from '../sheets';
import { useKitchenOutput } from './kitchenOutput';

/** A printer for the kitchen, or none on purpose. */
export function KitchenOutputSheet() {
  const t = useT();
  const { textSub } = useThemeOnly();
  const { status, chooseNoPrinter } = useKitchenOutput();
  const leave = (next: () => void) => () => {
    closeSheet();
    next();
  };
  return (
    <ModalSheet
      open
      title={t('kitchenOut.title')}
      icon={I.Print}
      width={480}
      onClose={closeSheet}
      footer={
        <>
          <GhostButton onPress={leave(chooseNoPrinter)}>{t('phone.cart.noKitchen.dismiss')}</GhostButton>
          <PrimaryCta
            label={t('phone.cart.noKitchen.setup')}
            onPress={leave(() => requestSettingsPanel('printer'))}
            style={styles.main}
          />
        </>
      }
    >
      <Text style={styles.body}>{t('phone.cart.noKitchen.body')}</Text>
      <Text style={[styles.body, { color: textSub }]}>
        {t(status === 'chosen' ? 'kitchenOut.chosenBody' : 'kitchenOut.hint')}
      </Text>
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  body: { paddingBottom: 8, fontSize: 15, lineHeight: 21 },
  main: { flex: 1 },
});
