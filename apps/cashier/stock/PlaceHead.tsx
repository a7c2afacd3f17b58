import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { I } from '../kit/icons/I';
import { Press } from '../kit/Press';
import { useIsPhone } from '../kit/phone/useIsPhone';
import { useWayBack } from '../kit/settings/subPage';
import { Text } from '../kit/text/Text';
import { getView, leaveView } from '../shell/currentView';
import { openStockPlace } from './stockPlace';

/** The list is one step back; a report leads back to where it was opened. */
const goBack = () => (getView() === 'stok' ? openStockPlace('shelf') : leaveView());

/** Names a place of the stock on a phone, and leads back from it; on the tablet the top bar does. */
export function PlaceHead({ title, style }: { title: string; style?: StyleProp<ViewStyle> }) {
  const t = useT();
  useWayBack(getView(), goBack);
  if (!useIsPhone()) return null;
  return (
    <View style={[styles.head, style]}>
      <Press label={t('common.back')} onPress={goBack} style={styles.back}>
        <I.ArrowL />
      </Press>
      <Text role="heading" style={styles.title}>
        {title}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  head: { height: 52, flexDirection: 'row', alignItems: 'center' },
  back: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  title: { fontSize: 18, lineHeight: 22, fontWeight: '700' },
});
