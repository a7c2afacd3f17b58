import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useT } from '../../i18n/I18nProvider';
import { Icon } from '../icons/Icon';
import { KeyboardFrame } from '../keyboard/KeyboardFrame';
import { AppModal } from '../modal/AppModal';
import { Press } from '../Press';
import { Text } from '../text/Text';
import { useThemeOnly } from '../theme/useTheme';

/** On a phone, what was chosen from a list has the whole screen. */
export function PhonePage(props: {
  open: boolean;
  title: string;
  onClose: () => void;
  /** What it shows has a head of its own, with the way back. */
  isBare?: boolean;
  children: ReactNode;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { top, bottom } = useSafeAreaInsets();
  const { open, title, onClose } = props;
  return (
    <AppModal visible={open} onRequestClose={onClose} label={title}>
      <View
        style={[
          StyleSheet.absoluteFill,
          { backgroundColor: theme.surface, paddingTop: top, paddingBottom: bottom },
        ]}
      >
        {!props.isBare && (
          <View style={styles.header}>
            <Press label={t('common.back')} onPress={onClose} style={styles.back}>
              <Icon name="back" />
            </Press>
            <Text role="heading" numberOfLines={1} style={styles.title}>
              {title}
            </Text>
          </View>
        )}
        <KeyboardFrame>{props.children}</KeyboardFrame>
      </View>
    </AppModal>
  );
}

const styles = StyleSheet.create({
  header: {
    height: 60,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 2,
    paddingLeft: 5,
    paddingRight: 16,
  },
  back: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  title: { flex: 1, fontSize: 18, lineHeight: 22, fontWeight: '700' },
});
