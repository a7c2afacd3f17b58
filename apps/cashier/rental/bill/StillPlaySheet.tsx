import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { I } from '../../kit/icons/I';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { useIsSeen } from '../../kit/modal/useIsSeen';

/** What was pressed would end the game of somebody who may play on. */
export function StillPlaySheet(props: {
  title: string;
  subtitle?: string;
  action: string;
  /** In place of leaving everything as it is. */
  second?: { label: string; onPress: () => void };
  testID: string;
  goOn: () => void;
  onClose: () => void;
}) {
  const { second } = props;
  const t = useT();
  // On phones its button lies where the one was that led here.
  const isSeen = useIsSeen();
  return (
    <ModalSheet
      icon={I.Clock}
      iconTone="gold"
      title={props.title}
      subtitle={props.subtitle}
      subtitleLines={3}
      onClose={props.onClose}
      footer={
        <View style={styles.buttons}>
          <GhostButton
            style={styles.grow}
            onPress={() => {
              if (second && !isSeen()) return;
              props.onClose();
              second?.onPress();
            }}
          >
            {second?.label ?? t('rental.long.playOn')}
          </GhostButton>
          <PrimaryCta
            testID={props.testID}
            style={styles.grow}
            label={props.action}
            onPress={() => {
              if (!isSeen()) return;
              props.onClose();
              // What follows comes up once this sheet has left.
              setTimeout(props.goOn);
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
