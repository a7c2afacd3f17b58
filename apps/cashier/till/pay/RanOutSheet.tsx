import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { I } from '../../kit/icons/I';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { useIsSeen } from '../../kit/modal/useIsSeen';
import { closeSheet } from '../sheets';

/** Nobody orders or pays for what can't be cooked any more, unless somebody knows that it can. */
export function RanOutSheet({
  names,
  isSent,
  goOn,
}: {
  names: string;
  isSent?: boolean | undefined;
  goOn: () => void;
}) {
  const t = useT();
  // On phones its button lies where the one was that led here.
  const isSeen = useIsSeen();
  return (
    <ModalSheet
      icon={I.AlertTri}
      iconTone="gold"
      title={t('till.soldOutTpl', { name: names })}
      subtitle={t(isSent ? 'pay.ranOutDraft' : 'pay.ranOut')}
      onClose={closeSheet}
      footer={
        <View style={styles.buttons}>
          <GhostButton style={styles.grow} onPress={closeSheet}>
            {t(isSent ? 'order.show' : 'pay.ranOutBack')}
          </GhostButton>
          <PrimaryCta
            style={styles.grow}
            label={t(isSent ? 'pay.ranOutSend' : 'pay.ranOutGoOn')}
            onPress={() => {
              if (!isSeen()) return;
              closeSheet();
              // The payment comes up once this sheet has left.
              setTimeout(goOn);
            }}
          />
        </View>
      }
    />
  );
}

const styles = StyleSheet.create({
  buttons: { flex: 1, flexDirection: 'row', gap: 8 },
  grow: { flex: 1 },
});
