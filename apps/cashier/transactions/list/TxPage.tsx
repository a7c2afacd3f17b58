import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { RecentOrder } from '../../api/transactions/recentOrders';
import { useT } from '../../i18n/I18nProvider';
import { Icon } from '../../kit/icons/Icon';
import { AppModal } from '../../kit/modal/AppModal';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';

/** On a phone, a sale has the whole screen. */
export function TxPage(props: { order?: RecentOrder; onClose: () => void; children: ReactNode }) {
  const t = useT();
  const theme = useThemeOnly();
  const { top, bottom } = useSafeAreaInsets();
  const { order, onClose } = props;
  const title = t('tx.page.title');
  return (
    <AppModal visible={order !== undefined} onRequestClose={onClose} label={title}>
      <View
        style={[
          StyleSheet.absoluteFill,
          { backgroundColor: theme.surface, paddingTop: top, paddingBottom: bottom },
        ]}
      >
        <View style={styles.header}>
          <Press label={t('common.back')} onPress={onClose} style={styles.back}>
            <Icon name="back" />
          </Press>
          <Text role="heading" numberOfLines={1} style={styles.title}>
            {title}
          </Text>
        </View>
        {props.children}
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
